import { Pressable, StyleSheet, Text } from 'react-native';
import { Caixa } from '@/ui/folhas/Caixa';
import { fontSize, fontWeight, spacing, useTheme } from '@/ui/tema/tema';
import { ORDENS, type Ordem } from './consulta';

type Props = { visible: boolean; escolhida: Ordem; aoEscolher: (ordem: Ordem) => void; aoFechar: () => void };

export function Ordenacao({ visible, escolhida, aoEscolher, aoFechar }: Props) {
  const tema = useTheme();
  return (
    <Caixa visible={visible} onClose={aoFechar} style={estilos.caixa}>
      <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
        Ordenar por
      </Text>
      {ORDENS.map(({ chave, rotulo }) => {
        const marcada = chave === escolhida;
        return (
          <Pressable
            key={chave}
            role="radio"
            aria-checked={marcada}
            aria-label={rotulo}
            onPress={() => aoEscolher(chave)}
            style={({ pressed }) => [estilos.opcao, pressed && { backgroundColor: tema.bgMuted }]}
          >
            <Text style={[estilos.rotulo, { color: tema.text }, marcada && { fontWeight: fontWeight.bold }]}>
              {`${marcada ? '✓  ' : '     '}${rotulo}`}
            </Text>
          </Pressable>
        );
      })}
    </Caixa>
  );
}

const estilos = StyleSheet.create({
  caixa: { paddingVertical: spacing.lg },
  titulo: {
    fontSize: fontSize.lg,
    fontWeight: fontWeight.bold,
    paddingHorizontal: spacing.xl,
    marginBottom: spacing.sm,
  },
  opcao: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.xl },
  rotulo: { fontSize: fontSize.md },
});
