import { StyleSheet, View } from 'react-native';
import Svg, { Line } from 'react-native-svg';
import { Pagina } from '@/platform/pagina';
import { FAIXA_DOS_BOTOES, lerMensagem, paginaDaAssinaturaAmpla } from './paginaDeAssinatura';

const ORIGEM = { html: paginaDaAssinaturaAmpla() };

/** A pad that fills the room that is left, with guides. "Salvar" gives a PNG data address, or null for an empty pad. */
export function AssinaturaAmpla({ aoSalvar }: { aoSalvar: (imagem: string | null) => void }) {
  const receber = (texto: string) => {
    const recebida = lerMensagem(texto);
    if (recebida?.type === 'save') aoSalvar(recebida.data);
  };
  return (
    <View style={estilos.papel}>
      <Pagina origem={ORIGEM} rolagem={false} prendeToque aoReceber={receber} />
      <View style={estilos.guias}>
        {/* Android dashes a border only when it goes all the way round. */}
        <Svg width="100%" height={2}>
          <Line x1={0} x2="100%" y1={1} y2={1} stroke="#cbd5e1" strokeDasharray="6 4" />
        </Svg>
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  papel: { flex: 1, backgroundColor: 'white' },
  guias: {
    pointerEvents: 'none',
    position: 'absolute',
    top: 8,
    left: 8,
    right: 8,
    bottom: FAIXA_DOS_BOTOES + 8,
    justifyContent: 'center',
    paddingHorizontal: 31,
    borderWidth: 1,
    borderRadius: 8,
    borderStyle: 'dashed',
    borderColor: '#ef4444',
  },
});
