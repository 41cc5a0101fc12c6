import { Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '../../../ui/tema';
import { Veu } from '../../../ui/Veu';
import { ORDENS, type Ordem } from './consulta';

type Props = { visible: boolean; escolhida: Ordem; aoEscolher: (ordem: Ordem) => void; aoFechar: () => void };

export function Ordenacao({ visible, escolhida, aoEscolher, aoFechar }: Props) {
  const tema = useTheme();
  return (
    <Modal visible={visible} transparent animationType="fade" statusBarTranslucent onRequestClose={aoFechar}>
      <View style={[estilos.fundo, { backgroundColor: tema.bgOverlay }]}>
        <Veu onPress={aoFechar} />
        <View style={[estilos.caixa, shadow.lg, { backgroundColor: tema.bgCard }]}>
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
        </View>
      </View>
    </Modal>
  );
}

const estilos = StyleSheet.create({
  fundo: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xxl },
  caixa: { width: '100%', maxWidth: 320, paddingVertical: spacing.lg, borderRadius: radius.xl },
  titulo: {
    fontSize: fontSize.lg,
    fontWeight: fontWeight.bold,
    paddingHorizontal: spacing.xl,
    marginBottom: spacing.sm,
  },
  opcao: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.xl },
  rotulo: { fontSize: fontSize.md },
});
