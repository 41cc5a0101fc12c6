import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { salvarFormulario } from '@/core/sync/envio/salvarFormulario';
import { dias, nosDias, tentarLer } from '@/negocio/agenda/ocupacao';
import { SQL_ENCERRADOS_NA_AGENDA } from '@/registros/status/agenda';
import { SQL_PREVENTIVAS_ENCERRADAS } from '@/registros/status/contratos';
import { SQL_SEM_TRABALHO_DA_EQUIPE } from '@/registros/status/ordens';
import { excluirLinha } from '../excluirLinha';

// The company's people, their days off, and how much they work. Work is matched to a member by name.

export const CORES_DO_MEMBRO = [
  '#00B7C2',
  '#0891b2',
  '#16a34a',
  '#b45309',
  '#334155',
  '#be185d',
  '#dc2626',
  '#0369a1',
] as const;

export type DadosDoMembro = Record<'cargo' | 'email' | 'telefone' | 'status', string | null> & {
  nome: string;
  cor_agenda: string;
  tecnico_id: number | null;
};
export type Membro = DadosDoMembro & { id: number };

export const listarMembros = (bd: Banco) =>
  bd.getAllAsync<Membro>(
    `SELECT id, nome, cargo, email, telefone, coalesce(nullif(cor_agenda, ''), ?) AS cor_agenda, status, tecnico_id
     FROM equipe_membros WHERE coalesce(_deleted, 0) = 0 ORDER BY nome`,
    [CORES_DO_MEMBRO[0]],
  );

const paraGuardar = ({ nome, cargo, email, telefone, cor_agenda, status, tecnico_id }: DadosDoMembro) => ({
  nome: nome.trim(),
  cargo: cargo || null,
  email: email || null,
  telefone: telefone || null,
  cor_agenda,
  status,
  tecnico_id,
});

/** Gives the member's local id. Without `aoAbrir`, the member as the form opened, it is a new one. */
export const salvarMembro = (bd: Banco, aoAbrir: Membro | undefined, dados: DadosDoMembro) =>
  bd.transacao(async (tx) => {
    const campos = paraGuardar(dados);
    if (!aoAbrir) {
      const novo = await inserir(tx, 'equipe_membros', { ...campos, _dirty: 1 });
      await enqueueSync(tx, 'equipe_membros', novo, 'create', { id: novo, ...campos });
      return novo;
    }
    await salvarFormulario(tx, 'equipe_membros', aoAbrir.id, campos, paraGuardar(aoAbrir));
    return aoAbrir.id;
  });

const FALTAS = 'equipe_disponibilidade';

export type Falta = { id: number; membro_id: number; data: string; tipo: string };

export const lerFaltas = (bd: Banco, de: string, ate: string) =>
  tentarLer<Falta>(
    bd,
    `SELECT id, membro_id, substr(data, 1, 10) AS data, tipo FROM ${FALTAS} WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0`,
    dias(de, ate),
  );

/** A member has one row a day: a removed one is revived. The synchronisation gives `membro_id` the service's id. */
export const marcarDisponib = (bd: Banco, membro_id: number, data: string, tipo: string) =>
  bd.transacao(async (tx) => {
    const falta = { membro_id, data, tipo };
    const antes = await tx.getFirstAsync<{ id: number; server_id: number | null }>(
      `SELECT id, server_id FROM ${FALTAS} WHERE membro_id = ? AND data = ?`,
      [membro_id, data],
    );
    if (!antes) return enqueueSync(tx, FALTAS, await inserir(tx, FALTAS, { ...falta, _dirty: 1 }), 'create', falta);
    await atualizar(tx, FALTAS, antes.id, { tipo, _dirty: 1, _deleted: 0 });
    await enqueueSync(tx, FALTAS, antes.id, 'update', { id: antes.server_id ?? antes.id, ...falta });
  });

export const removerFalta = (bd: Banco, id: number) => excluirLinha(bd, FALTAS, id);

const NOME = '(SELECT nome FROM tecnicos WHERE id = tecnico_id)';
const abertos = (tabela: string, nome: string, data: string, encerrados: string) =>
  `SELECT ${nome} AS nome, substr(${data}, 1, 10) AS dia FROM ${tabela}
   WHERE ${nosDias(data)} AND coalesce(_deleted, 0) = 0 AND status <> '' AND status NOT IN ${encerrados}`;

const DO_DIA = [
  abertos('os', 'tecnico_nome', 'data_prevista', SQL_SEM_TRABALHO_DA_EQUIPE),
  abertos('agenda_compromissos', 'tecnico_nome', 'data', SQL_ENCERRADOS_NA_AGENDA),
];
const DA_SEMANA = [
  ...DO_DIA,
  abertos('orcamento_agendamentos', NOME, 'data_execucao', "('concluido')"),
  abertos('contrato_visitas', NOME, 'data_prevista', SQL_PREVENTIVAS_ENCERRADAS),
];

async function contar(bd: Banco, fontes: readonly string[], de: string, ate: string) {
  const linhas = await tentarLer<{ nome: string; dia: string; n: number }>(
    bd,
    `SELECT nome, dia, count(*) AS n FROM (${fontes.join(' UNION ALL ')}) GROUP BY nome, dia`,
    dias(de, ate),
  );
  return (nome: string, dia: string) => linhas.find((linha) => linha.nome === nome && linha.dia === dia)?.n ?? 0;
}

/** Each gives the function that tells somebody's jobs on a day. */
export const lerJobsDoDia = (bd: Banco, dia: string) => contar(bd, DO_DIA, dia, dia);
export const lerCarga = (bd: Banco, de: string, ate: string) => contar(bd, DA_SEMANA, de, ate);

/** The hours of work and travel that began in a month (YYYY-MM), by name. */
export async function lerHoras(bd: Banco, mes: string) {
  const linhas = await tentarLer<{ nome: string; horas: number }>(
    bd,
    "SELECT tecnico_nome AS nome, total(horas_calc) AS horas FROM os_apontamentos WHERE strftime('%Y-%m', inicio) = ? GROUP BY tecnico_nome",
    [mes],
  );
  return new Map(linhas.map(({ nome, horas }) => [nome, horas]));
}
