import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Pagina } from '@/platform/pagina';
import { useTheme } from '@/ui/tema/tema';
import { buildSignatureHtml, lerMensagem } from './paginaDeAssinatura';

type Props = {
  mensagem: string;
  /** Gets the drawing as a PNG data address after each stroke, and null when the pad is cleared. */
  aoMudar: (imagem: string | null) => void;
};

/** Where a client signs with a finger. */
export function Assinatura({ mensagem, aoMudar }: Props) {
  const tema = useTheme();
  const origem = useMemo(() => ({ html: buildSignatureHtml(mensagem) }), [mensagem]);
  const handleWebViewMessage = (texto: string) => {
    const recebida = lerMensagem(texto);
    if (recebida?.type === 'signature') aoMudar(recebida.data);
    if (recebida?.type === 'clear') aoMudar(null);
  };
  return (
    <View style={[estilos.moldura, { borderColor: tema.border }]}>
      <Pagina origem={origem} rolagem={false} prendeToque aoReceber={handleWebViewMessage} />
    </View>
  );
}

const estilos = StyleSheet.create({
  moldura: { height: 220, borderWidth: 1, borderRadius: 12, overflow: 'hidden', backgroundColor: 'white' },
});
