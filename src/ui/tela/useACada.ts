import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

/** Repeats a task while the screen has focus; another task starts the count anew. */
export function useACada(ms: number, tarefa: () => unknown) {
  useFocusEffect(
    useCallback(() => {
      const relogio = setInterval(() => tarefa(), ms);
      return () => clearInterval(relogio);
    }, [ms, tarefa]),
  );
}
