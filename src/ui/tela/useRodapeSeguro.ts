import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** What a footer leaves free below itself: the gesture area, or nothing while it sits on the keyboard. */
export function useRodapeSeguro() {
  const { bottom } = useSafeAreaInsets();
  const [teclado, setTeclado] = useState(false);
  useEffect(() => {
    const ouvintes = [
      Keyboard.addListener('keyboardDidShow', () => setTeclado(true)),
      Keyboard.addListener('keyboardDidHide', () => setTeclado(false)),
    ];
    return () => {
      for (const ouvinte of ouvintes) ouvinte.remove();
    };
  }, []);
  return teclado ? 0 : bottom;
}
