import type { Banco } from '@/core/db/banco';
import { horaMin, type Intervalo, seCruzam } from '@/core/horas';
import { horaDaOs } from '@/negocio/ordens/regras';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { auxiliaresDaVisita } from '@/negocio/visitas/visita';
import { SQL_ENCERRADOS_NA_AGENDA } from '@/registros/status/agenda';
import { SQL_PREVENTIVAS_ENCERRADAS } from '@/registros/status/contratos';
import {
  dias,
  folgaDe,
  lerFolgas,
  nosDias,
  OS_POR_FAZER,
  SQL_RESERVA_VALE,
  tentarLer,
  textoDaFolga,
  VISITA_DA_OS,
} from './ocupacao';
import { type ItemDaAgenda, minutosDaReserva, reservaHorario } from './reserva';

// Whether a technician is off, or busy already by any of the five sources of scheduled work.

export type Fonte = 'os' | 'contrato_visita' | 'orcamento_agendamento' | 'agenda_compromisso' | 'agenda_visita';
export type ConflitoHorario = { fonte: Fonte | 'folga'; titulo: string; hora: string | null; motivo: string };
export type Quem = { id?: number | null; nome?: string | null };
/** The item that is being moved: it is not in its own way. */
export type Proprio = { fonte: ConflitoHorario['fonte']; id: number };

type Linha = ItemDaAgenda & { id: number; titulo: string; hora: string | null; minutos: number | null };
type Trabalho = Linha & { fonte: Fonte /** How the sentence calls it, if not by its title. */; nome?: string };

/** Without a time it is the whole day. */
function intervalo(hora: string | null | undefined, minutos: number | null | undefined): Intervalo {
  if (!hora) return [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
  return [horaMin(hora), horaMin(hora) + Math.max(1, minutos ?? 60)];
}

type Visita = Linha & {
  janela_fim: string | null;
  dia_inteiro: number | null;
  tecnico_id: number | null;
  auxiliares_json: string | null;
  da_os: number | null;
};

async function visitasDe(bd: Banco, tecnicoId: number, dia: string, proprio: Proprio | null | undefined) {
  const osMovida = proprio?.fonte === 'os' ? proprio.id : undefined;
  const visitas = await tentarLer<Visita>(
    bd,
    `SELECT id, titulo, janela_inicio AS hora, janela_fim, dia_inteiro, duracao_prevista_min AS minutos, tipo, presencial,
       tecnico_id, auxiliares_json, ${sqlOsDaVisita('v')} AS da_os
     FROM agenda_visitas v WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0
       AND coalesce(status, '') NOT IN ${SQL_ENCERRADOS_NA_AGENDA}`,
    dias(dia),
  );
  return visitas.filter(
    (visita) => visita.da_os !== osMovida && [visita.tecnico_id, ...auxiliaresDaVisita(visita)].includes(tecnicoId),
  );
}

/** The technician's work of a day, source by source, each with the time that it takes. */
async function trabalhosDe(bd: Banco, { id, nome }: Quem, dia: string, proprio: Proprio | null | undefined) {
  const dele = (colunaDoId: string, colunaDoNome = `(SELECT nome FROM tecnicos WHERE id = ${colunaDoId})`) =>
    `${id ? colunaDoId : colunaDoNome} = $quem`;
  const ler = async <Mais>(fonte: Fonte, sql: string) =>
    (await tentarLer<Linha & Mais>(bd, sql, { ...dias(dia), $quem: id || nome || '' })).map((l) => ({ ...l, fonte }));

  // An order that the service has in its latest state stands in the agenda by its visit.
  const ordens = await ler<{ data_prevista: string; hora_prevista: string | null; nome: string }>(
    'os',
    `SELECT id, 'OS #' || coalesce(nullif(numero, ''), '?') AS nome, titulo, data_prevista, hora_prevista,
       duracao_prevista_min AS minutos
     FROM os WHERE ${nosDias('data_prevista')} AND ${OS_POR_FAZER} AND (server_id IS NULL OR _dirty = 1)
       AND ${dele('coalesce(id_tecnico, tecnico_id)', 'tecnico_nome')} AND NOT EXISTS (${VISITA_DA_OS})`,
  );
  const reservas = await ler<Record<string, unknown>>(
    'orcamento_agendamento',
    `SELECT a.*, 'Agendamento do orçamento #' || coalesce(nullif(o.numero, ''), '?') AS titulo, a.hora_inicio AS hora
     FROM orcamento_agendamentos a JOIN orcamentos o ON o.id = a.orcamento_id
     WHERE ${nosDias('a.data_execucao')} AND coalesce(a.status, '') NOT IN ${SQL_ENCERRADOS_NA_AGENDA}
       AND coalesce(a._deleted, 0) = 0 AND coalesce(o._deleted, 0) = 0 AND ${SQL_RESERVA_VALE}
       AND ${dele('a.tecnico_id')}`,
  );
  const trabalhos: Trabalho[] = [
    ...ordens.map((os) => ({ ...os, hora: horaDaOs(os), titulo: os.titulo ? `${os.nome} (${os.titulo})` : os.nome })),
    ...(await ler(
      'contrato_visita',
      `SELECT id, 'Visita do contrato #' || coalesce(contrato_id, '?') AS titulo, NULL AS hora FROM contrato_visitas c
       WHERE ${nosDias('data_prevista')} AND coalesce(status, '') NOT IN ${SQL_PREVENTIVAS_ENCERRADAS}
         AND coalesce(_deleted, 0) = 0 AND ${dele('c.tecnico_id')}`,
    )),
    ...reservas.map((reserva) => ({ ...reserva, minutos: minutosDaReserva(reserva) })),
    ...(await ler(
      'agenda_compromisso',
      `SELECT id, coalesce(nullif(titulo, ''), 'Compromisso') AS titulo, hora, duracao_min AS minutos, tipo, presencial
       FROM agenda_compromissos WHERE ${nosDias('data')} AND coalesce(status, '') NOT IN ${SQL_ENCERRADOS_NA_AGENDA}
         AND coalesce(_deleted, 0) = 0 AND ${dele('tecnico_id', 'tecnico_nome')}`,
    )),
  ];
  const visitas = (id ? await visitasDe(bd, id, dia, proprio) : []).map((visita) => {
    const { hora, janela_fim, dia_inteiro, minutos } = visita;
    const ocupa = intervalo(dia_inteiro ? null : hora, janela_fim ? horaMin(janela_fim) - horaMin(hora) : minutos);
    return { ...visita, fonte: 'agenda_visita' as const, ocupa };
  });
  const todos: (Trabalho & { ocupa: Intervalo })[] = [
    ...trabalhos.map((trabalho) => ({ ...trabalho, ocupa: intervalo(trabalho.hora, trabalho.minutos) })),
    ...visitas,
  ];
  return todos.filter((t) => reservaHorario(t) && !(t.fonte === proprio?.fonte && t.id === proprio.id));
}

/** Reads a technician's day once, and gives the function that checks a time against it. */
export async function lerConflitosDoDia(bd: Banco, tecnico: Quem, dia: string, proprio?: Proprio | null) {
  const quem = { id: tecnico.id, nome: tecnico.nome?.trim() };
  const folga = quem.id ? folgaDe((await lerFolgas(bd, dia))(dia), quem.id) : undefined;
  const trabalhos = quem.id || quem.nome ? await trabalhosDe(bd, quem, dia, proprio) : [];
  return (inicio: string | null | undefined, minutos: number | null | undefined): ConflitoHorario | null => {
    const outro = trabalhos.find(({ ocupa }) => seCruzam(ocupa, intervalo(inicio, minutos)));
    if (!outro)
      return folga ? { fonte: 'folga', titulo: 'Folga', hora: null, motivo: textoDaFolga(folga, quem.nome) } : null;
    const { fonte, titulo, nome = titulo } = outro;
    const hora = outro.hora || null;
    const quando = hora && fonte !== 'os' ? ` às ${hora}` : '';
    return { fonte, titulo, hora, motivo: `${nome} já ocupa ${quem.nome || 'o técnico'} nesse dia${quando}` };
  };
}

/** The first thing in the way of this work, or null. Without `hora` it takes the whole day. */
export async function checarConflitoAgenda(
  bd: Banco,
  tecnico: Quem,
  dia: string,
  hora?: string | null,
  minutos?: number | null,
  proprio?: Proprio | null,
  item?: ItemDaAgenda | null,
): Promise<ConflitoHorario | null> {
  if (item && !reservaHorario(item)) return null;
  return (await lerConflitosDoDia(bd, tecnico, dia, proprio))(hora, minutos);
}
