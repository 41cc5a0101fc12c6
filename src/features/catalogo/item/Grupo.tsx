import { type ComponentProps, useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Dobra } from '@/ui/widgets/Dobra';

/** Of a form's groups one is open at most: `<Pagina ref={rolagem}>` holds each `<Grupo {...grupo('preco')} …>`. */
export function useGrupos<Chave extends string>(inicial: NoInfer<Chave>) {
  const [aberto, setAberto] = useState<Chave | null>(inicial);
  const rolagem = useRef<ScrollView | null>(null);
  const abrindo = useRef<Chave | null>(null);
  const grupo = (chave: Chave) => ({
    aberta: chave === aberto,
    aoAlternar(abre: boolean) {
      abrindo.current = abre ? chave : null;
      setAberto(abrindo.current);
    },
    // A long group that closes above it would pull it out of sight.
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      if (abrindo.current !== chave) return;
      abrindo.current = null;
      rolagem.current?.scrollTo({ y: nativeEvent.layout.y - spacing.md, animated: false });
    },
  });
  return { rolagem, grupo };
}

type Props = ComponentProps<typeof Dobra> & { onLayout: (evento: LayoutChangeEvent) => void };

export const Grupo = ({ onLayout, ...dobra }: Props) => (
  <View onLayout={onLayout}>
    <Dobra {...dobra} />
  </View>
);
