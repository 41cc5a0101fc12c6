import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

export function useTecladoAberto() {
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
  return teclado;
}

/** What a footer leaves free below itself: the gesture area, or nothing while it sits on the keyboard. */
export function useRodapeSeguro() {
  const { bottom } = useSafeAreaInsets();
  return useTecladoAberto() ? 0 : bottom;
}
