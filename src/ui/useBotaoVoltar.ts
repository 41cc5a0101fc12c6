import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { BackHandler } from 'react-native';

/** While the screen has focus, the phone's back key does this and nothing else. Pass a stable function. */
export function useBotaoVoltar(acao: () => void) {
  useFocusEffect(
    useCallback(() => {
      const ouvinte = BackHandler.addEventListener('hardwareBackPress', () => {
        acao();
        return true;
      });
      return () => ouvinte.remove();
    }, [acao]),
  );
}
