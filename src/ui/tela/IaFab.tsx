import { memo } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useBrovelaBook } from '@/ui/navegacao/useBrovelaBook';
import { shadow } from '@/ui/tema/tema';
import { IvrenaIcon } from '@/ui/widgets/IvrenaIcon';

/** Opens the conversations of the network, with the assistant's at their head. With `bottom` it places itself. */
export const IaFab = memo(({ bottom, right = 16 }: { bottom?: number; right?: number }) => {
  const navegacao = useNavegacao();
  const { liberado } = useBrovelaBook();
  if (!liberado) return null;
  return (
    <Pressable
      role="button"
      aria-label="Conversar com a Ivrena"
      onPress={() => navegacao.navigate('Feed', { screen: 'ChatList', initial: false })}
      style={({ pressed }) => [
        estilos.botao,
        bottom !== undefined && { position: 'absolute', bottom, right },
        pressed && { opacity: 0.85 },
      ]}
    >
      <IvrenaIcon size={30} />
    </Pressable>
  );
});

const estilos = StyleSheet.create({
  botao: {
    zIndex: 10,
    width: 52,
    height: 52,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#0a1420',
    ...shadow.md,
    elevation: 10,
  },
});
