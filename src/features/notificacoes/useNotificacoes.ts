/*
 * Loads the notifications of one scope through `useCarga` and passes its reload to
 * `aoMudarNotificacoes`, so that a mark set through `marcar` elsewhere also refreshes the list on
 * show.
 */
import { useEffect } from 'react';
import type { EscopoNotificacoes } from '@/core/session/estado';
import { aoMudarNotificacoes } from '@/ui/tela/naoLidas';
import { useCarga } from '@/ui/tela/useCarga';
import { listarNotificacoes } from './notificacoes';

/** The newest notifications, read again whenever a read mark changes. */
export function useNotificacoes(escopo: EscopoNotificacoes = 'todas') {
  const carga = useCarga((bd) => listarNotificacoes(bd, escopo), { assunto: [escopo] });
  const { recarregar } = carga;
  useEffect(() => aoMudarNotificacoes(recarregar), [recarregar]);
  return carga;
}
