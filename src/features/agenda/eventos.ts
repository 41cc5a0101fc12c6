import type { Banco } from '@/core/db/banco';
import { agrupar, comparar } from '@/core/listas';
import { dias, nosDias, SQL_RESERVA_VALE, VISITA_DA_OS } from '@/negocio/agenda/ocupacao';
import { minutosDaReserva } from '@/negocio/agenda/reserva';
import { horaDaOs } from '@/negocio/ordens/regras';
import { auxiliaresDaVisita, type Visita } from '@/negocio/visitas/visita';
import type { agenda } from '@/registros/agenda';
import type { LinhaDe } from '@/registros/declaracao';
import { comOs, semOsRepetido } from '@/registros/numeros';
import { encerradoNaAgenda, SQL_DESFEITOS_NA_AGENDA } from '@/registros/status/agenda';
import { preventivaEncerrada } from '@/registros/status/contratos';
import { osEncerrada } from '@/registros/status/ordens';
import { juntar } from '@/ui/textos/formatos';
import { tecnicoDe } from './tecnicos';
import { CORES_TIPO_COMPROMISSO, tipoDe } from './tipos';

// One calendar over the five sources of scheduled work.

export const CORES_FONTE = {
  orcamento_agendamento: '#0891b2',
  contrato_visita: '#16a34a',
  compromisso: '#b45309',
  os: '#3b82f6',
  agenda_visita: '#00B7C2',
};

export type FonteDoEvento = keyof typeof CORES_FONTE;

export type EventoAgenda = {
  /** The source row's local id: the sources share their ids. */
  id: number;
  fonte: FonteDoEvento;
  data: string;
  hora: string | null;
  duracao_min: number;
  titulo: string;
  subtitulo: string;
  cor: string;
  status: string | null;
  tecnico_nome: string | null;
  tecnico_id: number | null;
  ref_id: number;
  ref_tela: 'OSDetail' | 'ContratoDetail' | 'OrcamentoDetail' | 'compromisso' | 'visita' | 'avaliacao';
  server_id?: number | null;
  auxiliares?: number[];
  origem_tipo?: string;
  cliente_id?: number | null;
  _tipo?: string | null;
  _presencial?: unknown;
  _notif_id?: string | null;
};

export const chaveDoEvento = ({ fonte, id }: EventoAgenda) => `${fonte}:${id}`;

const ENCERROU: Readonly<Record<FonteDoEvento, (status: string | null | undefined) => boolean>> = {
  os: osEncerrada,
  contrato_visita: preventivaEncerrada,
  orcamento_agendamento: encerradoNaAgenda,
  compromisso: encerradoNaAgenda,
  agenda_visita: encerradoNaAgenda,
};

/** What is closed neither moves nor rings. */
export const encerrado = ({ fonte, status }: Pick<EventoAgenda, 'fonte' | 'status'>) => ENCERROU[fonte](status);

type Linha = { id: number; status: string | null; tecnico_id: number | null; tecnico_nome?: string | null };
type Textos<Colunas extends string> = Record<Colunas, string | null>;

/** The service may write a time after a day, and seconds after a time. */
const base = (linha: Linha, fonte: FonteDoEvento, data: string, hora?: string | null) => ({
  id: linha.id,
  fonte,
  data: data.slice(0, 10),
  hora: hora?.slice(0, 5) || null,
  duracao_min: 60,
  cor: CORES_FONTE[fonte],
  status: linha.status,
  tecnico_id: linha.tecnico_id ?? null,
  tecnico_nome: linha.tecnico_nome ?? null,
  ref_id: linha.id,
});

type Os = Linha & Textos<'numero' | 'titulo' | 'cliente_nome' | 'cidade' | 'hora_prevista'> & { data_prevista: string };

const eventoDaOs = (os: Os): EventoAgenda => ({
  ...base(os, 'os', os.data_prevista, horaDaOs(os)),
  titulo: os.cliente_nome || os.titulo || comOs(os.numero),
  subtitulo: juntar([comOs(os.numero), os.cidade]),
  ref_tela: 'OSDetail',
});

type Preventiva = Linha & Textos<'cliente_nome' | 'observacoes'> & { data_prevista: string; contrato_id: number };

const eventoDoContrato = (visita: Preventiva): EventoAgenda => ({
  ...base(visita, 'contrato_visita', visita.data_prevista),
  titulo: juntar(['Visita preventiva', visita.cliente_nome], ' — '),
  subtitulo: juntar([`Contrato #${visita.contrato_id}`, visita.observacoes]),
  ref_id: visita.contrato_id,
  ref_tela: 'ContratoDetail',
});

type Reserva = Linha &
  Textos<'numero' | 'cliente_nome' | 'descricao' | 'hora_inicio' | 'hora_fim'> & {
    server_id: number | null;
    orcamento_id: number;
    data_execucao: string;
    dia_inteiro: number | null;
    duracao_horas: number | null;
  };

const eventoDoOrcamento = (reserva: Reserva): EventoAgenda => ({
  ...base(reserva, 'orcamento_agendamento', reserva.data_execucao, reserva.hora_inicio),
  duracao_min: minutosDaReserva(reserva),
  titulo: (reserva.cliente_nome ?? '—') || `Orçamento #${reserva.numero ?? ''}`,
  subtitulo: juntar([`Orç. #${reserva.numero ?? ''}`, reserva.descricao]),
  ref_id: reserva.orcamento_id,
  ref_tela: 'OrcamentoDetail',
  server_id: reserva.server_id,
});

/** A row of `agenda_compromissos`. */
export type Compromisso = LinhaDe<typeof agenda.agenda_compromissos>;

export const eventoDoCompromisso = (linha: Compromisso): EventoAgenda => ({
  ...base(linha, 'compromisso', linha.data, linha.hora),
  duracao_min: linha.duracao_min ?? 60,
  titulo: linha.titulo || tipoDe(linha.tipo).rotulo,
  subtitulo: juntar([tipoDe(linha.tipo).rotulo, linha.cliente_nome, linha.local]),
  cor: CORES_TIPO_COMPROMISSO[linha.tipo ?? ''] ?? CORES_FONTE.compromisso,
  ref_tela: 'compromisso',
  server_id: linha.server_id,
  _tipo: linha.tipo,
  _presencial: linha.presencial,
  _notif_id: linha.notif_id,
});

type Nomes = readonly { id: number; nome: string }[];

const NOMES_DA_VISITA: Readonly<Record<string, string>> = { os: 'Visita da OS', avaliacao: 'Visita de avaliação' };

export const eventoDaVisita = (visita: Visita, tecnicos: Nomes): EventoAgenda => ({
  ...base(visita, 'agenda_visita', visita.data, visita.janela_inicio),
  duracao_min: visita.duracao_prevista_min ?? 60,
  titulo: semOsRepetido(visita.titulo),
  subtitulo: juntar([NOMES_DA_VISITA[visita.origem_tipo] ?? 'Visita', visita.local, visita.descricao]),
  cor: visita.origem_tipo === 'os' ? CORES_FONTE.os : CORES_FONTE.agenda_visita,
  tecnico_nome: tecnicoDe(tecnicos, visita.tecnico_id)?.nome ?? null,
  ref_tela: visita.origem_tipo === 'avaliacao' ? 'avaliacao' : 'visita',
  server_id: visita.server_id,
  origem_tipo: visita.origem_tipo,
  cliente_id: visita.cliente_id,
  auxiliares: auxiliaresDaVisita(visita),
});

const emVigor = (coluna: string, todos: boolean) =>
  todos ? '' : `AND coalesce(${coluna}, '') NOT IN ${SQL_DESFEITOS_NA_AGENDA}`;

export const consultarVisitasAgenda = (bd: Banco, de: string, ate: string, comEncerradas = false) =>
  bd.getAllAsync<Visita>(
    `SELECT * FROM agenda_visitas WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0 ${emVigor('status', comEncerradas)}`,
    dias(de, ate),
  );

/** An order stands in the agenda by its visit; by itself only until the service has heard of its date. */
export const consultarOsSemVisita = (bd: Banco, de: string, ate: string) =>
  bd.getAllAsync<Os>(
    `SELECT * FROM os WHERE ${nosDias('data_prevista')} AND _deleted = 0 AND (server_id IS NULL OR _dirty = 1)
       AND NOT EXISTS (${VISITA_DA_OS}) ORDER BY data_prevista`,
    dias(de, ate),
  );

export type Modo = 'calendario' | 'ativos' | 'historico';
export type Filtros = { fonte: FonteDoEvento | 'todos'; tecnico: number | 'todos' };

function passa(evento: EventoAgenda, { fonte, tecnico }: Filtros, tecnicos: Nomes) {
  if (fonte !== 'todos' && evento.fonte !== fonte && !(fonte === 'os' && evento.origem_tipo === 'os')) return false;
  if (tecnico === 'todos' || evento.auxiliares?.includes(tecnico)) return true;
  return evento.tecnico_id
    ? Number(evento.tecnico_id) === tecnico
    : evento.tecnico_nome === tecnicoDe(tecnicos, tecnico)?.nome;
}

const quando = ({ data, hora }: EventoAgenda) => data + (hora ?? '99:99');

/** The events of these days in order of time; on each day, those without a time come last. */
export async function carregarEventos(
  bd: Banco,
  de: string,
  ate: string,
  modo: Modo = 'calendario',
  tecnicos: Nomes = [],
  filtros: Filtros = { fonte: 'todos', tecnico: 'todos' },
): Promise<EventoAgenda[]> {
  const [visitas, ordens, preventivas, reservas, compromissos] = await Promise.all([
    consultarVisitasAgenda(bd, de, ate, modo === 'historico'),
    consultarOsSemVisita(bd, de, ate),
    bd.getAllAsync<Preventiva>(
      `SELECT v.id, coalesce(v.contrato_id, 0) AS contrato_id, v.status, v.observacoes, v.data_prevista, v.tecnico_id,
         c.cliente_nome, t.nome AS tecnico_nome
       FROM contrato_visitas v LEFT JOIN contratos c ON c.id = v.contrato_id LEFT JOIN tecnicos t ON t.id = v.tecnico_id
       WHERE ${nosDias('v.data_prevista')} AND coalesce(v._deleted, 0) = 0 AND coalesce(c._deleted, 0) = 0`,
      dias(de, ate),
    ),
    bd.getAllAsync<Reserva>(
      `SELECT a.*, o.numero, o.cliente_nome, t.nome AS tecnico_nome
       FROM orcamento_agendamentos a JOIN orcamentos o ON o.id = a.orcamento_id LEFT JOIN tecnicos t ON t.id = a.tecnico_id
       WHERE ${nosDias('a.data_execucao')} AND o._deleted = 0 AND coalesce(a._deleted, 0) = 0
         ${modo === 'historico' ? '' : `AND ${SQL_RESERVA_VALE}`} ${emVigor('a.status', modo === 'historico')}`,
      dias(de, ate),
    ),
    bd.getAllAsync<Compromisso>(
      `SELECT * FROM agenda_compromissos WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0
         ${modo === 'ativos' ? "AND status IS NOT 'cancelado'" : ''}`,
      dias(de, ate),
    ),
  ]);
  return [
    ...ordens.map(eventoDaOs),
    ...preventivas.map(eventoDoContrato),
    ...reservas.map(eventoDoOrcamento),
    ...compromissos.map(eventoDoCompromisso),
    ...visitas.map((visita) => eventoDaVisita(visita, tecnicos)),
  ]
    .filter((evento) => passa(evento, filtros, tecnicos))
    .sort((um, outro) => comparar(quando(um), quando(outro)));
}

/** The sections of a list, of events in order of time: a day each. "desc" begins with the very last. */
export function agruparPorDia(eventos: readonly EventoAgenda[], ordem: 'asc' | 'desc') {
  const dias = agrupar(ordem === 'asc' ? eventos : [...eventos].reverse(), ({ data }) => data);
  return [...dias].map(([title, data]) => ({ title, data }));
}
