import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { aoSincronizar } from '@/core/sync/eventos';
import { jaBaixou } from './jaBaixou';
import { type Leitura, type Pedido, useLeitura } from './useLeitura';

export type Carga<T> = Leitura<T> & {
  /** False for what was read before this phone's first download had ended: that it is empty means nothing. */
  baixou?: boolean;
};

/**
 * What a screen reads from the phone's database: loaded when the screen gains focus, after every synchronisation and
 * whenever the request changes. Only the newest answer counts.
 *
 *   const cliente = useCarga((bd) => buscarCliente(bd, id), { assunto: [id] });
 *   const lista = useCarga((bd) => listarClientes(bd, texto), { filtros: [texto] });
 *   return <Carga carga={lista}>{(clientes) => …}</Carga>;
 */
export function useCarga<T>(buscar: (bd: Banco) => Promise<T>, pedido: Pedido = {}): Carga<T> & { baixou: boolean } {
  const baixou = useRef(false);
  const { leitura } = useLeitura(async () => {
    const bd = await getDb();
    const antes = await jaBaixou(bd);
    const dados = await buscar(bd);
    baixou.current ||= antes;
    return dados;
  }, pedido);
  const { recarregar } = leitura;
  useFocusEffect(
    useCallback(() => {
      void recarregar();
      return aoSincronizar(recarregar);
    }, [recarregar]),
  );
  return { ...leitura, baixou: baixou.current };
}
