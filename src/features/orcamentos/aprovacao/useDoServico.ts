import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';

/** Shows each value as it learns of it. A failure leaves the last one. */
export type Busca<T> = (bd: Banco, serverId: number, mostrar: (valor: T | null) => void) => Promise<void>;

/** Something that the service knows of a quote: at once as the session remembers it, and asked again on every focus. */
export function useDoServico<T>(
  serverId: number | null | undefined,
  lembrados: ReadonlyMap<number, T | null>,
  buscar: Busca<T>,
) {
  const [lido, setLido] = useState<{ serverId: number; valor: T | null }>();

  useFocusEffect(
    useCallback(() => {
      if (!serverId) return;
      let emFoco = true;
      const mostrar = (valor: T | null) => emFoco && setLido({ serverId, valor });
      const terminar = () =>
        emFoco &&
        setLido((antes) =>
          antes?.serverId === serverId ? antes : { serverId, valor: lembrados.get(serverId) ?? null },
        );
      getDb()
        .then((bd) => buscar(bd, serverId, mostrar))
        .then(terminar, terminar);
      return () => {
        emFoco = false;
      };
    }, [serverId, lembrados, buscar]),
  );

  if (!serverId) return { valor: null, loading: false };
  if (lido?.serverId === serverId) return { valor: lido.valor, loading: false };
  return { valor: lembrados.get(serverId) ?? null, loading: !lembrados.has(serverId) };
}
