import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { type Central, NO_RESUMO, situacaoDe } from './regras';

type Props = {
  resumo: Central['resumo'];
  escolhida: string | undefined;
  aoEscolher: (situacao: string | undefined) => void;
};

/** How many warranties there are of each kind; a tap shows only those. */
export function Quadros({ resumo, escolhida, aoEscolher }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  return (
    <View style={estilos.quadros}>
      {NO_RESUMO.map((chave) => {
        const { rotulo, icone, cores } = situacaoDe(chave);
        const cor = cores[escuro ? 1 : 0];
        const total = resumo[chave] ?? 0;
        const ativa = chave === escolhida;
        return (
          <Pressable
            key={chave}
            role="button"
            aria-label={`${rotulo}: ${total}`}
            aria-pressed={ativa}
            onPress={() => aoEscolher(ativa ? undefined : chave)}
            style={({ pressed }) => [
              estilos.quadro,
              { backgroundColor: tema.bgCard, borderColor: tema.border },
              ativa && [estilos.escolhido, { borderColor: cor }],
              pressed && { opacity: 0.7 },
            ]}
          >
            <View style={estilos.linha}>
              <Text style={[estilos.total, { color: cor }]}>{total}</Text>
              <Ico name={icone} size={22} color={cor} />
            </View>
            <Text style={[estilos.rotulo, { color: tema.textSecond }]}>{rotulo}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const estilos = StyleSheet.create({
  quadros: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  quadro: { flexGrow: 1, flexBasis: '45%', padding: spacing.md, borderWidth: 1, borderRadius: radius.lg, gap: 2 },
  // The thicker border takes its width from the padding.
  escolhido: { borderWidth: 3, padding: spacing.md - 2 },
  linha: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  total: { fontSize: fontSize['3xl'], fontWeight: fontWeight.extrabold },
  rotulo: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold },
});
