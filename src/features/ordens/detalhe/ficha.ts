import type { Banco } from '@/core/db/banco';
import { deslocamentosAbertos } from '@/features/deslocamentos/registros';
import type { Ordem } from '@/negocio/ordens/registros';
import { RECEBIDO_DA_OS } from '@/negocio/recibos/recebidos';
import { visitasDaOs } from '@/negocio/visitas/visita';
import { listarApontamentos } from '../apontamentos';
import { listarTarefas } from '../checklist/tarefas';
import { listarEquipamentos } from '../equipamentos/equipamentos';
import { lerCoresDosTecnicos, listarEquipe } from '../equipe/equipe';
import { lerFechamento, lerNovaPendencia, listarPendencias } from '../fechamento/fechamento';
import { listarFotos } from '../fotos/fotos';
import { listarItens } from '../itens/itens';
import { listarComentarios } from '../notas/comentarios';

async function listarVisitas(bd: Banco, osId: number) {
  const [visitas, tecnicos] = await Promise.all([
    visitasDaOs(bd, osId),
    bd.getAllAsync<{ id: number; nome: string }>('SELECT id, nome FROM tecnicos'),
  ]);
  return visitas.map((visita) => ({
    ...visita,
    tecnico_nome: tecnicos.find(({ id }) => id === visita.tecnico_id)?.nome,
  }));
}

/** The other orders and the appointments of the order's day. */
async function contarCompromissos(bd: Banco, { id, data_prevista }: Ordem) {
  if (!data_prevista) return 0;
  const linha = await bd.getFirstAsync<{ n: number }>(
    `SELECT (SELECT count(*) FROM os WHERE data_prevista >= $dia AND data_prevista < $dia || '~' AND id <> $id
               AND status IS NOT 'cancelada' AND coalesce(_deleted, 0) = 0)
          + (SELECT count(*) FROM agenda_compromissos WHERE data >= $dia AND data < $dia || '~'
               AND coalesce(_deleted, 0) = 0) AS n`,
    { $id: id, $dia: data_prevista.slice(0, 10) },
  );
  return linha?.n ?? 0;
}

const orcamentoDeOrigem = async (bd: Banco, { orcamento_id }: Ordem) =>
  orcamento_id
    ? bd.getFirstAsync<{ id: number }>('SELECT id FROM orcamentos WHERE id = $id OR server_id = $id LIMIT 1', {
        $id: orcamento_id,
      })
    : null;

async function lerRecebido(bd: Banco, osId: number) {
  const linha = await bd.getFirstAsync<{ recebido: number }>(
    `SELECT ${RECEBIDO_DA_OS} AS recebido FROM os WHERE id = ?`,
    [osId],
  );
  return linha?.recebido ?? 0;
}

/** All that the order's own screen shows. */
export async function lerFicha(bd: Banco, os: Ordem) {
  const [tarefas, equipe, itens, trechos, visitas, pendencias, comentarios, fotos, equipamentos] = await Promise.all([
    listarTarefas(bd, os.id),
    listarEquipe(bd, os.id),
    listarItens(bd, os.id),
    listarApontamentos(bd, os.id),
    listarVisitas(bd, os.id),
    listarPendencias(bd, os.id),
    listarComentarios(bd, os.id),
    listarFotos(bd, os.id),
    listarEquipamentos(bd, os.id),
  ]);
  const [orcamento, compromissos, recebido, cores, viagens, fechamento, pendencia] = await Promise.all([
    orcamentoDeOrigem(bd, os),
    contarCompromissos(bd, os),
    lerRecebido(bd, os.id),
    lerCoresDosTecnicos(bd),
    deslocamentosAbertos(bd),
    lerFechamento(bd, os.id),
    lerNovaPendencia(bd, os.id),
  ]);
  return {
    tarefas,
    equipe,
    itens,
    trechos,
    visitas,
    pendencias,
    comentarios,
    fotos,
    equipamentos,
    orcamento,
    compromissos,
    recebido,
    cores,
    fechamento,
    pendencia,
    /** The open travel to this order, when it is the user's own and not a colleague's. */
    minhaViagem: viagens.find(({ osLocalId }) => osLocalId === os.id),
  };
}

export type Ficha = { os: Ordem } & Awaited<ReturnType<typeof lerFicha>>;
export type VisitaDaOs = Ficha['visitas'][number];
