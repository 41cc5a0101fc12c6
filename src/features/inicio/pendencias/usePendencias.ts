import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { aoSincronizar } from '@/core/sync/eventos';
import { carregarPendencias, type PendenciasResposta } from './pendencias';

type Estado = { resposta?: PendenciasResposta; carregando: boolean; erro?: unknown };

/** Loads at focus and after each synchronisation. A failure takes the rows away: they may be settled by now. */
export function usePendencias(sufixo = '') {
  const [estado, setEstado] = useState<Estado>({ carregando: true });
  const rodada = useRef(0);

  const recarregar = useCallback(async () => {
    const minha = ++rodada.current;
    setEstado(({ resposta }) => ({ resposta, carregando: true }));
    const fim = await carregarPendencias(sufixo).then(
      (resposta) => ({ resposta }),
      (erro: unknown) => ({ erro }),
    );
    if (minha === rodada.current) setEstado({ ...fim, carregando: false });
  }, [sufixo]);

  useFocusEffect(
    useCallback(() => {
      void recarregar();
      const soltar = aoSincronizar(recarregar);
      return () => {
        soltar();
        rodada.current += 1;
      };
    }, [recarregar]),
  );
  return { ...estado, recarregar };
}
