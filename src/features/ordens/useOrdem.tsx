import { type ReactNode, useRef } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { motivoDaFalha } from '@/core/session/recusa';
import { osPorIdRemoto } from '@/core/sync/nomes/localizar';
import type { Autor, Ordem } from '@/negocio/ordens/registros';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useAcao } from '@/ui/tela/useAcao';
import { type Carga as Leitura, useCarga } from '@/ui/tela/useCarga';
import { buscarOs } from './linhas';

/**
 * An order with what a screen needs of it; null when it is not on this phone. When a synchronisation merges the row into
 * its original, that one takes its place: always write to `os.id`, not to the route's.
 */
export function useOrdem<T extends object>(id: number, lerMais: (bd: Banco, os: Ordem) => Promise<T>) {
  const noServico = useRef(new Map<number, number | null>()).current;
  return useCarga(
    async (bd) => {
      const os =
        (await buscarOs(bd, id)) ?? (await buscarOs(bd, (await osPorIdRemoto(bd, noServico.get(id)))?.id ?? id));
      if (!os) return null;
      noServico.set(id, os.server_id);
      return { os, ...(await lerMais(bd, os)) };
    },
    { assunto: [id] },
  );
}

export const ComOrdem = <T,>({ carga, children }: { carga: Leitura<T | null>; children: (dados: T) => ReactNode }) => (
  <Carga carga={carga}>
    {(dados) => (dados ? children(dados) : <EmptyState iconName="clipboard-off-outline" title="OS não encontrada." />)}
  </Carga>
);

export const falhaAoSalvar = (erro: unknown) => motivoDaFalha(erro, 'Não foi possível salvar.');

/** Writes, then reads the screen again. One write at a time for each `linha`; a failure is told. */
export function useGravar(recarregar: () => Promise<void>) {
  const acao = useAcao(
    async (_linha: number | string, gravar: (bd: Banco) => Promise<unknown>) => {
      await gravar(await getDb());
      await recarregar();
    },
    { mensagem: falhaAoSalvar, porLinha: (...[linha]) => linha },
  );
  return acao.executar;
}

/** Who is at the phone, and what they may do with orders. */
export function usePapeis() {
  const acesso = useModuloAccess();
  const user = useAppStore((estado) => estado.user);
  const autor: Autor = { id: user?.id ?? -1, nome: user?.nome };
  return {
    acesso,
    autor,
    /** Changes teams, tasks and items. */
    gerencia: acesso.ehProprietario || acesso.temAcesso('os_gerenciar'),
    /** Sees an order's money and its result. */
    administra: acesso.isAdmin || acesso.papel === 'administrador' || acesso.papel === 'gerente',
    finaliza: acesso.temAcesso('os_finalizar'),
  };
}
