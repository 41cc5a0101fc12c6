import type { Banco } from '@/core/db/banco';
import { horaMin } from '@/core/horas';
import type { SugestaoHorario } from '@/negocio/agenda/horariosLivres';
import { OS_POR_FAZER, tentarLer } from '@/negocio/agenda/ocupacao';
import { horaDaOs } from '@/negocio/ordens/regras';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';

// The orders that can be booked.

/** A free time that the user chose, with what he was looking for. */
export type Encaixe = SugestaoHorario & { osId: number | null; auxiliares: number[] };

export type OsParaAgendar = Partial<
  Record<'numero' | 'titulo' | 'cliente_nome' | 'tecnico_nome' | 'data_prevista' | 'hora_prevista', string | null> &
    Record<'tecnico_id' | 'duracao_prevista_min' | 'latitude' | 'longitude', number | null>
> & {
  id: number;
  /** Books one more visit instead of moving the open one. */
  nova_visita?: boolean;
  retorno_de_visita_id?: number | null;
  encaixe?: Encaixe;
};

export const minutosDoEncaixe = ({ hora, fim }: Encaixe) => horaMin(fim) - horaMin(hora);

/** A free time was found for its length; else the order says how long the work takes. */
export const duracaoDaOs = ({ duracao_prevista_min, encaixe }: OsParaAgendar) =>
  encaixe ? minutosDoEncaixe(encaixe) : duracao_prevista_min || 60;

/** Booking an order begins with the time that was found for it, else on the agenda's day: there, at the order's own hour. */
export function horarioProposto(os: OsParaAgendar, diaDaAgenda: string) {
  const { encaixe, data_prevista = null, hora_prevista } = os;
  if (encaixe) return { data: encaixe.data, hora: encaixe.hora };
  const noDia = data_prevista?.slice(0, 10) === diaDaAgenda;
  return { data: diaDaAgenda, hora: (noDia && horaDaOs({ data_prevista, hora_prevista })) || '09:00' };
}

const ORDENS = `SELECT id, numero, titulo, cliente_nome, tecnico_nome, tecnico_id, data_prevista, hora_prevista,
  duracao_prevista_min, latitude, longitude FROM os`;

export const lerOs = (bd: Banco, id: number) =>
  bd.getFirstAsync<OsParaAgendar>(`${ORDENS} WHERE id = ? AND _deleted = 0`, [id]);

/** The newest open orders whose client, number or id holds the text. */
export const buscarOsAbertas = (bd: Banco, texto: string, limite: number) =>
  tentarLer<OsParaAgendar>(
    bd,
    `${ORDENS} WHERE ${OS_POR_FAZER} AND (cliente_nome GLOB $texto OR numero GLOB $texto OR CAST(id AS TEXT) GLOB $texto)
     ORDER BY id DESC LIMIT ${limite}`,
    { $texto: padraoDeBusca(texto) },
  );

export const osSemData = (bd: Banco) =>
  tentarLer<OsParaAgendar>(
    bd,
    `${ORDENS} WHERE (data_prevista IS NULL OR data_prevista = '') AND ${OS_POR_FAZER} ORDER BY +id LIMIT 30`,
  );
