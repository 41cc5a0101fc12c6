import { Pressable, StyleSheet } from 'react-native';
import { radius } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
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
      <Texto tipo="destaque" cor={texto}>
        {titulo}
      </Texto>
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
});
