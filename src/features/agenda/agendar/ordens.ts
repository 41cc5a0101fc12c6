import type { Banco } from '@/core/db/banco';
import type { SugestaoHorario } from '@/negocio/agenda/horariosLivres';
import { OS_POR_FAZER, tentarLer } from '@/negocio/agenda/ocupacao';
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
