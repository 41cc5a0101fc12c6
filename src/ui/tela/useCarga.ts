import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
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
  const { leitura } = useLeitura<{ lido: T; baixou: boolean }>(async () => {
    const bd = await getDb();
    const baixou = await jaBaixou(bd);
    return { lido: await buscar(bd), baixou };
  }, pedido);
  const { recarregar, mudar: mudarResposta } = leitura;
  const mudar = useCallback(
    (mudanca: (antes: T) => T) => mudarResposta((antes) => ({ ...antes, lido: mudanca(antes.lido) })),
    [mudarResposta],
  );
  useFocusEffect(
    useCallback(() => {
      void recarregar();
      return aoSincronizar(recarregar);
    }, [recarregar]),
  );
  return leitura.estado === 'pronto'
    ? { ...leitura, mudar, dados: leitura.dados.lido, baixou: leitura.dados.baixou }
    : { ...leitura, mudar, baixou: false };
}
