import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { aoSincronizar } from '@/core/sync/eventos';

type Chave = string | number | boolean | null | undefined;

type Estado<T> = { estado: 'carregando' } | { estado: 'pronto'; dados: T } | { estado: 'falhou'; erro: unknown };

export type Carga<T> = Estado<T> & { recarregar: () => Promise<void> };

/**
 * What a screen reads: loaded when the screen gains focus, after every synchronisation and whenever the request
 * changes. Only the newest answer counts.
 *
 *   const cliente = useCarga((bd) => buscarCliente(bd, id), [id]);
 *   const lista = useCarga((bd) => listarClientes(bd, texto), [], [texto]);
 *   return <Carga carga={lista}>{(clientes) => …}</Carga>;
 *
 * @param assunto What the content is about. When it changes, the old content goes at once.
 * @param filtros What else the request depends on. The old content stays until the new answer comes.
 */
export function useCarga<T>(buscar: (bd: Banco) => Promise<T>, assunto: Chave[], filtros: Chave[] = []): Carga<T> {
  const doAssunto = JSON.stringify(assunto);
  const pedido = JSON.stringify([assunto, filtros]);
  const [resposta, setResposta] = useState<{ doAssunto: string; pedido: string; estado: Estado<T> }>();
  const rodada = useRef(0);
  const buscarAtual = useRef(buscar);
  useLayoutEffect(() => {
    buscarAtual.current = buscar;
  });

  const recarregar = useCallback(async () => {
    const minha = ++rodada.current;
    setResposta((antes) => (antes?.estado.estado === 'falhou' ? undefined : antes));
    let estado: Estado<T>;
    try {
      estado = { estado: 'pronto', dados: await buscarAtual.current(await getDb()) };
    } catch (erro) {
      estado = { estado: 'falhou', erro };
    }
    if (minha !== rodada.current) return;
    // Content that is already on the screen outlives a failed reload of the same request.
    setResposta((antes) =>
      estado.estado === 'falhou' && antes?.pedido === pedido ? antes : { doAssunto, pedido, estado },
    );
  }, [doAssunto, pedido]);

  useFocusEffect(
    useCallback(() => {
      void recarregar();
      return aoSincronizar(recarregar);
    }, [recarregar]),
  );

  const serve =
    resposta?.pedido === pedido || (resposta?.doAssunto === doAssunto && resposta.estado.estado === 'pronto');
  return { ...(resposta && serve ? resposta.estado : { estado: 'carregando' }), recarregar };
}
