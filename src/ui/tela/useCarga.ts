import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { aoSincronizar } from '@/core/sync/eventos';
import { type Leitura, type Pedido, useLeitura } from './useLeitura';

export type Carga<T> = Leitura<T>;

/**
 * What a screen reads from the phone's database: loaded when the screen gains focus, after every synchronisation and
 * whenever the request changes. Only the newest answer counts.
 *
 *   const cliente = useCarga((bd) => buscarCliente(bd, id), { assunto: [id] });
 *   const lista = useCarga((bd) => listarClientes(bd, texto), { filtros: [texto] });
 *   return <Carga carga={lista}>{(clientes) => …}</Carga>;
 */
export function useCarga<T>(buscar: (bd: Banco) => Promise<T>, pedido: Pedido = {}): Carga<T> {
  const { leitura } = useLeitura(async () => buscar(await getDb()), pedido);
  const { recarregar } = leitura;
  useFocusEffect(
    useCallback(() => {
      void recarregar();
      return aoSincronizar(recarregar);
    }, [recarregar]),
  );
  return leitura;
}
