import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';
import { useAcento } from './acento';
import { Cartao } from './Cartao';

type LinhaDaTabela = {
  texto: string;
  valor: string;
  /** The one that the result recommends. */
  escolhida: boolean;
  /** Too small for this case. */
  apagada: boolean;
  corValor?: string;
};

/** All that could be chosen, with the recommended one marked. */
export function Tabela({ titulo, linhas }: { titulo: string; linhas: LinhaDaTabela[] }) {
  const tema = useTheme();
  const acento = useAcento();
  return (
    <Cartao titulo={titulo}>
      <View>
        {linhas.map(({ texto, valor, escolhida, apagada, corValor }) => (
          <View
            key={texto}
            style={[
              estilos.linha,
              { borderLeftColor: escolhida ? acento.cor : 'transparent' },
              escolhida && { backgroundColor: `${acento.cor}18` },
            ]}
          >
            <Text
              style={[
                estilos.texto,
                { color: apagada ? tema.textMuted : tema.text },
                escolhida && { color: acento.texto, fontWeight: fontWeight.extrabold },
              ]}
            >
              {texto}
            </Text>
            <Text style={[estilos.valor, { color: corValor ?? (apagada ? tema.textMuted : tema.text) }]}>{valor}</Text>
          </View>
        ))}
      </View>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 40,
    paddingHorizontal: 10,
    borderLeftWidth: 3,
    borderRadius: radius.sm,
  },
  texto: { fontSize: fontSize.md, fontWeight: fontWeight.semibold },
  valor: { flexShrink: 1, fontSize: fontSize.base, fontWeight: fontWeight.semibold, textAlign: 'right' },
});
