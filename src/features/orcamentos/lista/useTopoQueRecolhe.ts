import { useEffect, useRef, useState } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

const PERTO_DO_TOPO = 40;
const MENOR_MOVIMENTO = 6;
const ESPERA_MS = 220;

/** A header that lies over its list and folds while that scrolls downwards. `altura` is its height unfolded. */
export function useTopoQueRecolhe() {
  const [recolhido, setRecolhido] = useState(false);
  const [medida, setMedida] = useState<number>();
  const anterior = useRef(0);
  const espera = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(espera.current), []);

  const onListScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    const passo = y - anterior.current;
    anterior.current = y;
    if (y < PERTO_DO_TOPO) setRecolhido(false);
    else if (Math.abs(passo) >= MENOR_MOVIMENTO) setRecolhido(passo > 0);
  };

  // The list would jump with every frame of the fold.
  const onTopoLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { height } = nativeEvent.layout;
    clearTimeout(espera.current);
    if (height === 0) return; // another screen covers this one
    if (medida === undefined) setMedida(height);
    else if (!recolhido) espera.current = setTimeout(() => setMedida(height), ESPERA_MS);
  };

  return { recolhido, altura: medida ?? 150, onListScroll, onTopoLayout };
}
