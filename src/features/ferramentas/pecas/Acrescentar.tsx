import { Pressable, StyleSheet, Text } from 'react-native';
import { fontSize, fontWeight, radius } from '@/ui/tema/tema';
import { useAcento } from './acento';

/** Adds one more to a list of inputs. */
export function Acrescentar({ titulo, onPress }: { titulo: string; onPress: () => void }) {
  const { cor, texto } = useAcento();
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [estilos.botao, { borderColor: cor, opacity: pressed ? 0.6 : 1 }]}
    >
      <Text style={[estilos.texto, { color: texto }]}>{titulo}</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  botao: {
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  texto: { fontSize: fontSize.md, fontWeight: fontWeight.bold },
});
