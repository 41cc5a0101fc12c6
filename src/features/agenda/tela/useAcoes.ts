import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { carregarDetalheEvento, type DetalheDoEvento } from '@/features/visitas/detalheDoEvento';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { type Encaixe, lerOs, minutosDoEncaixe, type OsParaAgendar } from '../agendar/ordens';
import { concluirCompromisso, lerCompromisso, removerCompromisso } from '../compromisso/compromissos';
import type { Abertura } from '../compromisso/NovoCompromissoModal';
import { chaveDoEvento, type EventoAgenda } from '../eventos';
import { perguntarConflito } from '../perguntarConflito';
import { type ARemarcar, conflitoAoArrastar, reagendarPorDrag } from '../remarcar/remarcar';
import type { Agenda } from './useAgenda';

/** The one sheet that is open. */
export type FolhaAberta =
  | { qual: 'visoes' | 'novo' | 'legenda' | 'encaixe' }
  | ({ qual: 'compromisso' } & Abertura)
  | { qual: 'os'; os: OsParaAgendar }
  | { qual: 'detalhe'; dados: DetalheDoEvento<EventoAgenda> }
  /** `retornarOs`: the order whose screen follows when the sheet closes. */
  | { qual: 'remarcar'; item: ARemarcar; retornarOs?: number };

export const FALHA_AO_ABRIR = { titulo: 'Não foi possível abrir', mensagem: 'Tente novamente.' };

/** What can be done with an event, and the sheets that it is done in. */
export function useAcoes({ acesso, recarregar, setDia }: Agenda) {
  const abrir = useAbrir();
  const usuarioId = useAppStore((estado) => estado.user?.id);
  const [folha, abrirFolha] = useState<FolhaAberta | null>(null);

  const lerDetalhe = async (evento: EventoAgenda): Promise<FolhaAberta> => {
    const quem = {
      usuarioId,
      escopoAgenda: acesso.escopoDe('agenda'),
      podeOs: acesso.temAcesso('os'),
      escopoOs: acesso.escopoDe('os'),
    };
    return { qual: 'detalhe', dados: await carregarDetalheEvento(await getDb(), evento, quem) };
  };
  const openEvent = useAcao(async (evento: EventoAgenda) => {
    const { ref_tela: tela, ref_id: id } = evento;
    if (tela === 'compromisso' || tela === 'visita' || tela === 'avaliacao') abrirFolha(await lerDetalhe(evento));
    else abrir(tela, { id });
  }, FALHA_AO_ABRIR);

  const editar = useAcao(async (id: number) => {
    const base = await lerCompromisso(await getDb(), id);
    abrirFolha(base && { qual: 'compromisso', base });
  }, FALHA_AO_ABRIR);

  const markDone = useAcao(
    async ({ id }: EventoAgenda) => {
      await concluirCompromisso(await getDb(), id);
      recarregar();
    },
    { mensagem: 'Não foi possível concluir.', porLinha: chaveDoEvento },
  );

  const deleteEvent = useAcao(
    async ({ id, titulo }: EventoAgenda) => {
      if (!(await confirmar('Remover compromisso', `Remover "${titulo}"?`, { sim: 'Remover', destrutivo: true })))
        return;
      await removerCompromisso(await getDb(), id);
      recarregar();
    },
    { mensagem: 'Não foi possível remover.' },
  );

  const arrastar = useAcao(
    async (evento: EventoAgenda, dia: string) => {
      const bd = await getDb();
      const decisao = await perguntarConflito(await conflitoAoArrastar(bd, evento, dia));
      // Also after a refusal: the card may show something that has been closed since.
      if (decisao) await reagendarPorDrag(bd, evento, dia, decisao.force).finally(recarregar);
    },
    { mensagem: 'Não foi possível reagendar.' },
  );

  const encaixar = useAcao(
    async (encaixe: Encaixe) => {
      setDia(encaixe.data);
      if (!encaixe.osId)
        return abrirFolha({
          qual: 'compromisso',
          horaInicial: encaixe.hora,
          tecnicoInicial: encaixe.tecnicoId,
          duracaoInicial: minutosDoEncaixe(encaixe),
        });
      const os = await lerOs(await getDb(), encaixe.osId);
      abrirFolha(os && { qual: 'os', os: { ...os, encaixe } });
    },
    { mensagem: 'Não foi possível carregar esta OS.' },
  );

  return {
    folha,
    abrirFolha,
    lerDetalhe,
    openEvent: openEvent.executar,
    editar: editar.executar,
    markDone: markDone.executar,
    deleteEvent: deleteEvent.executar,
    arrastar: arrastar.executar,
    encaixar: encaixar.executar,
  };
}

export type Acoes = ReturnType<typeof useAcoes>;
