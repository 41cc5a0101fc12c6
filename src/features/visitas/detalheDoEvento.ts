import type { Banco } from '@/core/db/banco';
import { carregarOperacao, type VisitaDaOperacao } from '@/negocio/operacao/dia';
import { osDaVisita, SQL_FONE_DA_OS, sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';

export type Evento = { fonte: string; id: number; data: string };

/** Who asks for a day's operation. */
export type ContextoDaOperacao = {
  escopoAgenda: string;
  usuarioId: number | null | undefined;
  podeOs: boolean;
  escopoOs: string;
};

type Nomes = { cli_nome: string | null; cli_fone: string | null; equipe_nome: string | null };

/** What an appointment has beside the columns that it shares with a visit. */
type Compromisso = {
  hora: string | null;
  duracao_min: number | null;
  orcamento_id: number | null;
  os_id: number | null;
  tecnico_nome: string | null;
  notificacao_min: number | null;
  notif_id: string | null;
};

/** Without an `id`, the event is not on this phone. */
export type DetalheDoEvento<Ev = Evento> = { ev: Ev } & Partial<VisitaDaOperacao & Compromisso & Nomes>;

const FONE = "nullif(c.celular, ''), nullif(c.telefone, '')";
/** A visit that the office booked for an order names neither a phone nor its place on the map: the order does. */
const DA_VISITA = `SELECT v.*, coalesce(c.nome, v.cliente_nome) AS cli_nome, e.nome AS equipe_nome,
    coalesce(v.latitude, os.latitude) AS latitude, coalesce(v.longitude, os.longitude) AS longitude,
    coalesce(${FONE}, nullif(v.cliente_telefone, ''), ${SQL_FONE_DA_OS}) AS cli_fone
  FROM agenda_visitas v LEFT JOIN clientes c ON c.id = v.cliente_id LEFT JOIN equipes e ON e.id = v.equipe_id
    LEFT JOIN os ON os.id = ${sqlOsDaVisita('v')} AND os._deleted = 0 WHERE v.id = ?`;
const DO_COMPROMISSO = `SELECT a.*, coalesce(c.nome, a.cliente_nome) AS cli_nome, coalesce(${FONE}) AS cli_fone
  FROM agenda_compromissos a
  LEFT JOIN clientes c ON c.id = a.cliente_id WHERE a.id = ?`;

/** A visit or an appointment of the agenda, with its client; a visit also with its order and readiness. */
export async function carregarDetalheEvento<Ev extends Evento>(
  bd: Banco,
  ev: Ev,
  { escopoAgenda, usuarioId, podeOs, escopoOs }: ContextoDaOperacao,
): Promise<DetalheDoEvento<Ev>> {
  const ehVisita = ev.fonte === 'agenda_visita';
  const linha = await bd
    .getFirstAsync<Omit<DetalheDoEvento, 'ev'>>(ehVisita ? DA_VISITA : DO_COMPROMISSO, [ev.id])
    .catch(() => null); // the caller says that it is not available
  if (!linha || !ehVisita) return { ev, ...linha };
  const osId = await osDaVisita(bd, ev.id);
  const { hoje, atrasadas } = await carregarOperacao(bd, ev.data, escopoAgenda, usuarioId, podeOs, escopoOs);
  const noDia = [...hoje, ...atrasadas].find(({ id }) => id === ev.id);
  return {
    ev,
    ...linha,
    os_local_id: osId ?? undefined,
    prontidao: noDia?.prontidao,
    sincronizacao: noDia?.sincronizacao,
  };
}
