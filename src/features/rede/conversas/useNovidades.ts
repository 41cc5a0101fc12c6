import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { aoSincronizar } from '@/core/sync/eventos';
import { aoReceber } from '@/platform/notificacoes';
import { useEstavel } from '@/ui/tela/useEstavel';

/** Calls `ler` when others may have written while the screen has focus: after a synchronisation or a notification. */
export function useNovidades(ler: () => unknown) {
  const lerAgora = useEstavel(() => void ler());
  useFocusEffect(
    useCallback(() => {
      const soltarSync = aoSincronizar(lerAgora);
      const soltarAvisos = aoReceber(lerAgora);
      return () => {
        soltarSync();
        soltarAvisos();
      };
    }, [lerAgora]),
  );
}
