import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { ouvirVoltar } from '@/platform/historico';

/** While the screen has focus, the phone's back key does this and nothing else. Pass a stable function. */
export function useBotaoVoltar(acao: () => void) {
  useFocusEffect(useCallback(() => ouvirVoltar(acao), [acao]));
}
