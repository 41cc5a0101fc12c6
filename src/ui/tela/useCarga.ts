import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { aoSincronizar } from '@/core/sync/eventos';
import { jaBaixou } from './jaBaixou';
import { type Leitura, type Pedido, useLeitura } from './useLeitura';

export type Carga<T> = Leitura<T> & {
  /** False for what was read before this phone's first download had ended: that it is empty means nothing. */
  baixou?: boolean;
};

type PedidoDeCarga = Pedido & {
  /**
   * The answer depends on the database, the day and this request alone: not on the hour, and on nothing else that the
   * phone keeps. While they are the same, the last answer stands, and nothing is read again. It implies `soNovidades`.
   * Under a name, the answer also serves the same screen when it is made anew.
   */
  soDoBanco?: true | string;
};

type Lida = { origem: string; lido: unknown };

/** The answers that have a name, by name and request. */
const comNome = new Map<string, Lida>();
aoEncerrarSessao(() => comNome.clear());

/** Grows with each row that is written. */
const mudancas = async (bd: Banco) => (await bd.getFirstAsync<{ n: number }>('SELECT total_changes() AS n'))?.n;

/**
 * What a screen reads from the phone's database: loaded when the screen gains focus, after every synchronisation and
 * whenever the request changes. Only the newest answer counts.
 *
 *   const cliente = useCarga((bd) => buscarCliente(bd, id), { assunto: [id] });
 *   const lista = useCarga((bd) => listarClientes(bd, texto), { filtros: [texto] });
 *   return <Carga carga={lista}>{(clientes) => …}</Carga>;
 */
export function useCarga<T>(
  buscar: (bd: Banco) => Promise<T>,
  pedido: PedidoDeCarga = {},
): Carga<T> & { baixou: boolean } {
  const { soDoBanco } = pedido;
  const desta = useRef(new Map<string, Lida>()).current;
  async function ler(bd: Banco) {
    if (!soDoBanco) return buscar(bd);
    const [guardadas, qual] = soDoBanco === true ? [desta, ''] : [comNome, JSON.stringify(pedido)];
    const origem = JSON.stringify([await mudancas(bd), diaCivilISO(), pedido]);
    const guardada = guardadas.get(qual);
    if (guardada?.origem === origem) return guardada.lido as T;
    const lido = await buscar(bd);
    guardadas.set(qual, { origem, lido });
    return lido;
  }
  const { leitura } = useLeitura<{ lido: T; baixou: boolean }>(
    async () => {
      const bd = await getDb();
      const baixou = await jaBaixou(bd);
      return { lido: await ler(bd), baixou };
    },
    soDoBanco ? { ...pedido, soNovidades: true } : pedido,
  );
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
