/*
 * Loads the day's operation for the signed-in user through one useCarga call, which runs again
 * when the user's rights, the closure tab or the day change. Each load returns the central
 * together with its closure. For a user who may see orders but only in the 'own' scope, it also
 * starts conferirAutoria without waiting for it, and that check may later replace the closure in
 * the data already loaded. The counter in rodada ties such a late result to the load that began
 * it.
 */
import { useRef } from 'react';
import type { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import { useAppStore } from '@/core/session/estado';
import { useCarga } from '@/ui/tela/useCarga';
import { useHoje } from '@/ui/tela/useHoje';
import { renovarAutoria } from './autoria';
import { carregarCentral, type QuemOlha } from './central';
import { lerFechamento } from './fechamento';

/** Today's operation; null until it is known what this user may see. The closure reads every order: only its tab asks for it. */
export function useCentral(acesso: ReturnType<typeof useModuloAccess>, comFechamento: boolean) {
  const usuarioId = useAppStore((estado) => estado.user?.id ?? 0);
  const hoje = useHoje();
  const quem: QuemOlha = {
    usuarioId,
    escopoAgenda: acesso.escopoDe('agenda'),
    escopoOs: acesso.escopoDe('os'),
    podeOs: acesso.temAcesso('os'),
    gerenciaOs: acesso.temAcesso('os_gerenciar'),
    podeVerValores: acesso.podeVerValores,
  };
  // Holds the number of the newest load: a check begun by load 3 stops being valid as soon as load
  // 4 raises the counter.
  const rodada = useRef(0);

  async function conferirAutoria(bd: Banco, aindaVale: () => boolean) {
    if (!(await renovarAutoria(bd, usuarioId, aindaVale)) || !comFechamento) return;
    const fechamento = await lerFechamento(bd, quem);
    if (aindaVale()) carga.mudar((antes) => antes && { ...antes, fechamento });
  }

  const carga = useCarga(
    async (bd) => {
      const minha = ++rodada.current;
      if (acesso.loading) return null;
      const central = await carregarCentral(bd, quem);
      // Undefined means the closure was not asked for, while an empty list means it was asked for
      // by a user without access to orders.
      const fechamento = comFechamento ? (quem.podeOs ? await lerFechamento(bd, quem) : []) : undefined;
      if (quem.podeOs && quem.escopoOs === 'own')
        conferirAutoria(bd, () => minha === rodada.current).catch(() => undefined); // the last stored list stays
      return { ...central, fechamento };
    },
    { assunto: [acesso.loading, ...Object.values(quem)], filtros: [comFechamento, hoje] },
  );
  return { carga, quem };
}
