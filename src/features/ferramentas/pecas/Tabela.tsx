/*
 * Lists label and value pairs inside a titled card, marking the recommended row with a tint, a
 * side strip and bold text, and muting the rows flagged as `apagada`. Which rows get which mark is
 * decided by the caller; nothing is computed here. `texto` is also the React key, so it must be
 * distinct within a table.
 */
import { StyleSheet, View } from 'react-native';
import { fontWeight, radius, spacing } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { useAcento } from './acento';
import { Cartao } from './Cartao';

type LinhaDaTabela = {
  texto: string;
  valor: string;
  /** The one that the result recommends. */
  escolhida: boolean;
  /** Too small for this case. */
  apagada: boolean;
  /**
   * Colours the value alone and takes precedence over the muted colour of an `apagada` row.
   */
  corValor?: string;
};

/** All that could be chosen, with the recommended one marked. */
export function Tabela({ titulo, linhas }: { titulo: string; linhas: LinhaDaTabela[] }) {
  const acento = useAcento();
  return (
    <Cartao titulo={titulo}>
      <View>
        {linhas.map(({ texto, valor, escolhida, apagada, corValor }) => (
          <View key={texto} style={[estilos.linha, escolhida && { backgroundColor: `${acento.cor}18` }]}>
            {escolhida && <View style={[estilos.faixa, { backgroundColor: acento.cor }]} />}
            <Texto
              tipo="destaque"
              cor={apagada ? 'apagado' : 'texto'}
              style={escolhida && { color: acento.texto, fontWeight: fontWeight.extrabold }}
            >
              {texto}
            </Texto>
            <Texto peso="semibold" cor={corValor ?? (apagada ? 'apagado' : 'texto')} style={estilos.valor}>
              {valor}
            </Texto>
          </View>
        ))}
      </View>
    </Cartao>
  );
}

/**
 * `faixa` is positioned absolutely so that it takes no part in the row's `space-between`, and the
 * row's `overflow` clips it to the rounded corners.
 */
const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 40,
    paddingHorizontal: 10,
    overflow: 'hidden',
    borderRadius: radius.sm,
  },
  faixa: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 3 },
  valor: { flexShrink: 1, textAlign: 'right' },
});
