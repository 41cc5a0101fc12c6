import { useEffect } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import { useAppStore } from '@/core/session/estado';
import { lerAgendaConfig } from '@/negocio/agenda/configuracao';
import { useCarga } from '@/ui/tela/useCarga';
import { aoAlterarConfig, lerOperacaoAtual } from './acesso';
import { tecnicoDoUsuario } from './equipe';

const lerModo = async (bd: Banco, usuarioId: number) => ({
  tecnicoLocal: await tecnicoDoUsuario(bd, usuarioId),
  modo: (await lerAgendaConfig(bd)).modo_equipe,
});

/** A load that is also done after every saved setting, and begins anew for another account. */
export function useCargaDaOperacao<T>(buscar: (bd: Banco) => Promise<T>) {
  const conta = useAppStore(({ user }) => `${user?.empresa_id}:${user?.id}`);
  const carga = useCarga(buscar, { assunto: [conta] });
  const { recarregar } = carga;
  useEffect(() => aoAlterarConfig(recarregar), [recarregar]);
  return carga;
}

/** How the company's team works, this user's place in it, and what the service lets them see and do. */
export function useModoOperacao() {
  const usuarioId = useAppStore((estado) => estado.user?.id ?? 0);
  const { ehProprietario, veDeslocamentoDaEquipe } = useModuloAccess();
  const local = useCargaDaOperacao((bd) => lerModo(bd, usuarioId));
  const guardada = useCargaDaOperacao(() => lerOperacaoAtual(false));
  const fresca = useCargaDaOperacao(() => lerOperacaoAtual());

  const modo = local.erro === undefined ? local.dados?.modo : undefined;
  const { suporte, executor, visibilidade, rota, pode_alterar } = fresca.dados ?? guardada.dados ?? {};
  return {
    modo,
    sozinho: modo === 'sozinho',
    /** The service's view is known, or cannot be had now: what it may forbid is not offered before. */
    visaoLida: !!guardada.dados || fresca.estado !== 'carregando',
    loading: local.estado === 'carregando',
    tecnicoLocal: local.dados?.tecnicoLocal ?? null,
    suporte,
    executor,
    visibilidade,
    rota,
    // Until the stored view is read, it may still say no.
    podeAlterar: pode_alterar ?? (guardada.estado !== 'carregando' && (ehProprietario || veDeslocamentoDaEquipe)),
  };
}

export type Operacao = ReturnType<typeof useModoOperacao>;
