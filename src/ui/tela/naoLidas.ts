import { useEffect } from 'react';
import type { Banco } from '@/core/db/banco';
import type { EscopoNotificacoes } from '@/core/session/estado';
import { useCarga } from './useCarga';

/** The kinds of notification that come from the professionals' network. */
export const TIPOS_REDE = [
  'usuario_seguiu',
  'rede_comentario',
  'rede_resposta',
  'rede_reacao',
  'rede_mensagem',
  'rede_moderacao',
  'rede_seguidor_mutuo',
];

const ouvintes = new Set<() => void>();

/** Read marks changed on this phone: every bell counts again. */
export function emitirNotificacoesMudaram() {
  for (const ouvinte of [...ouvintes]) ouvinte();
}

/** Returns the function that unsubscribes. */
export function aoMudarNotificacoes(ouvinte: () => void) {
  ouvintes.add(ouvinte);
  return () => void ouvintes.delete(ouvinte);
}

export async function contarNaoLidas(bd: Banco, escopo: EscopoNotificacoes = 'todas') {
  const tipos = escopo === 'rede' ? TIPOS_REDE : [];
  const filtro = escopo === 'rede' ? ` AND tipo IN (${tipos.map(() => '?').join(',')})` : '';
  const linha = await bd.getFirstAsync<{ n: number }>(
    `SELECT COUNT(*) AS n FROM notificacoes WHERE COALESCE(lida,0)=0${filtro}`,
    tipos,
  );
  return linha?.n ?? 0;
}

/** The bell's number: 0 until it is counted, and when that fails. */
export function useNaoLidas(escopo: EscopoNotificacoes = 'todas') {
  const carga = useCarga(
    async (bd) => {
      await new Promise((pronto) => setTimeout(pronto)); // the screen's own records go first
      return contarNaoLidas(bd, escopo);
    },
    { assunto: [escopo] },
  );
  const { recarregar } = carga;
  useEffect(() => aoMudarNotificacoes(recarregar), [recarregar]);
  return carga.estado === 'pronto' ? carga.dados : 0;
}
