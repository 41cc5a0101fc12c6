import { somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { agrupar } from '@/core/listas';
import { horaDaOs } from '@/negocio/ordens/regras';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { auxiliaresDaVisita } from '@/negocio/visitas/visita';
import { SQL_DESFEITOS_NA_AGENDA } from '@/registros/status/agenda';
import { SQL_PERDIDOS } from '@/registros/status/orcamentos';
import { SQL_ENCERRADAS } from '@/registros/status/ordens';
import type { Jornada } from './expediente';
import { type ItemDaAgenda, reservaHorario } from './reserva';

// Who works, who is off and what is booked. Estimates are made with what can be read: a source that fails is empty.

export const tentarLer = <Linha>(bd: Banco, sql: string, params: Parameters<Banco['getAllAsync']>[1] = []) =>
  bd.getAllAsync<Linha>(sql, params).catch((): Linha[] => []);

export type Tecnico = Jornada & { id: number; nome: string; equipe_id: number | null };

export const COLUNAS_DO_TECNICO = 'id, nome, equipe_id, jornada_inicio, jornada_fim, dias_semana';

/** The active ones, by name. */
export const lerTecnicos = (bd: Banco) =>
  tentarLer<Tecnico>(
    bd,
    `SELECT ${COLUNAS_DO_TECNICO} FROM tecnicos WHERE ativo = 1 AND coalesce(_deleted, 0) = 0 ORDER BY nome`,
  );

/** For "`coluna` lies within these days". A time may follow a stored day, and the index still serves. */
export const nosDias = (coluna: string) => `${coluna} >= $de AND ${coluna} < $depois`;
export const dias = (de: string, ate = de) => ({ $de: de.slice(0, 10), $depois: somarDias(ate, 1) });

function porDia<Linha extends { dia: string }>(linhas: readonly Linha[]) {
  const grupos = agrupar(linhas, ({ dia }) => dia);
  return (dia: string) => grupos.get(dia.slice(0, 10)) ?? [];
}

/** `quem` is a technician, or 0 for the whole company. */
export type Folga = { dia: string; quem: number; descricao: string | null };

/**
 * Reads the days off of a range, and gives the function that tells one day's. They are kept for technicians and for
 * members of the team. Half a day off names no half, so it blocks nothing.
 */
export const lerFolgas = async (bd: Banco, de: string, ate = de) =>
  porDia(
    await tentarLer<Folga>(
      bd,
      `SELECT substr(data, 1, 10) AS dia, coalesce(tecnico_id, 0) AS quem, descricao FROM agenda_dias_nao_uteis
       WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0
       UNION ALL
       SELECT substr(f.data, 1, 10), m.tecnico_id, NULL
       FROM equipe_disponibilidade f JOIN equipe_membros m ON m.id = f.membro_id
       WHERE ${nosDias('f.data')} AND f.tipo IS NOT 'meio_periodo' AND m.tecnico_id > 0
         AND coalesce(f._deleted, 0) = 0 AND coalesce(m._deleted, 0) = 0`,
      dias(de, ate),
    ),
  );

/** Why somebody is off: the company's day off is everybody's. Without a technician, only that one counts. */
export const folgaDe = (folgas: readonly Folga[], tecnicoId?: number | null) =>
  folgas.find(({ quem }) => !quem || quem === tecnicoId);

export const deFolga = (folgas: readonly Folga[], tecnicoId?: number | null) => Boolean(folgaDe(folgas, tecnicoId));

/** Off while the company works: somebody else can go in his place. */
export const estaAusente = (folgas: readonly Folga[], tecnicoId: number | null | undefined) =>
  folgas.some(({ quem }) => quem > 0 && quem === Number(tecnicoId));

export function textoDaFolga({ quem, descricao }: Folga, nome: string | null | undefined) {
  if (quem) return `${nome || 'O técnico'} está de folga neste dia.`;
  return `A empresa não trabalha neste dia${descricao ? ` (${descricao})` : ''}.`;
}

/** A visit, or a service order that has none on its day. */
export type Marcado = {
  dia: string;
  titulo: string | null;
  inicio: string | null;
  duracao: number | null;
  tecnico_id: number | null;
  /** What follows, only visits have. */
  visita?: number;
  fim?: string | null;
  auxiliares_json?: string | null;
  latitude?: number | null;
  longitude?: number | null;
};

/** For "the order `os` has this visit". */
export const VISITA_DA_OS = `SELECT 1 FROM agenda_visitas v
  WHERE v.origem_tipo = 'os' AND v.origem_id IN (os.server_id, os.id) AND ${sqlOsDaVisita('v')} = os.id
    AND coalesce(v._deleted, 0) = 0`;

/** For "the booking of the quote `o` stands": nobody keeps a day free for a client who has refused. */
export const SQL_RESERVA_VALE = `coalesce(o.status, '') NOT IN ${SQL_PERDIDOS}`;

export const OS_POR_FAZER = `os._deleted = 0 AND os.status NOT IN ${SQL_ENCERRADAS}`;

/** Reads what takes time within a range, and gives the function that tells one day's. */
export async function lerMarcados(bd: Banco, de: string, ate = de) {
  const visitas = await tentarLer<Marcado & ItemDaAgenda>(
    bd,
    `SELECT 1 AS visita, substr(data, 1, 10) AS dia, titulo, janela_inicio AS inicio, janela_fim AS fim,
       duracao_prevista_min AS duracao, tecnico_id, auxiliares_json, latitude, longitude, tipo, presencial
     FROM agenda_visitas WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0 AND origem_tipo <> 'orcamento'
       AND coalesce(status, '') NOT IN ${SQL_DESFEITOS_NA_AGENDA}`,
    dias(de, ate),
  );
  const ordens = await tentarLer<Marcado & { data_prevista: string; hora_prevista: string | null }>(
    bd,
    `SELECT substr(data_prevista, 1, 10) AS dia, coalesce(nullif(titulo, ''), 'OS ' || coalesce(numero, '')) AS titulo,
       data_prevista, hora_prevista, duracao_prevista_min AS duracao, tecnico_id
     FROM os WHERE ${nosDias('data_prevista')} AND ${OS_POR_FAZER}
       AND NOT EXISTS (${VISITA_DA_OS} AND substr(v.data, 1, 10) = substr(os.data_prevista, 1, 10))`,
    dias(de, ate),
  );
  return porDia<Marcado>([...visitas.filter(reservaHorario), ...ordens.map((os) => ({ ...os, inicio: horaDaOs(os) }))]);
}

/** Its lead, or 0 for nobody, and its auxiliaries; each one once. */
export const pessoasDe = (marcado: Marcado) => [...new Set([marcado.tecnico_id || 0, ...auxiliaresDaVisita(marcado)])];
