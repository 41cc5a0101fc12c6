import { diaCivilISO, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { comoHora, horaMin } from '@/core/horas';
import type { SugestaoHorario } from '@/negocio/agenda/horariosLivres';
import { OS_POR_FAZER, tentarLer } from '@/negocio/agenda/ocupacao';
import { comCadastro } from '@/negocio/clientes/cadastro';
import { horaDaOs } from '@/negocio/ordens/regras';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';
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
  /** When the client wants that return. */
  retorno_data?: string | null;
  encaixe?: Encaixe;
};

export const minutosDoEncaixe = ({ hora, fim }: Encaixe) => horaMin(fim) - horaMin(hora);

/** A free time was found for its length; else the order says how long the work takes. */
export const duracaoDaOs = ({ duracao_prevista_min, encaixe }: OsParaAgendar) =>
  encaixe ? minutosDoEncaixe(encaixe) : duracao_prevista_min || 60;

const HORA_PADRAO = '09:00';
const PASSO_MIN = 30;

/** The time that booking an order begins with: found, wished, planned, or on the agenda's day; never one that has passed. */
export function horarioProposto(os: OsParaAgendar, diaDaAgenda: string, agora = new Date()) {
  const hoje = diaCivilISO(agora);
  const { encaixe, retorno_data, data_prevista = null, hora_prevista } = os;
  const opcoes: { data?: string | null; hora?: string | null }[] = [
    { data: encaixe?.data, hora: encaixe?.hora },
    { data: retorno_data },
    { data: data_prevista, hora: horaDaOs({ data_prevista, hora_prevista }) },
    { data: diaDaAgenda },
  ];
  const escolhida = opcoes.find(({ data }) => data && data.slice(0, 10) >= hoje);
  const data = escolhida?.data?.slice(0, 10) ?? hoje;
  const hora = escolhida?.hora?.slice(0, 5) || HORA_PADRAO;
  const minuto = agora.getHours() * 60 + agora.getMinutes();
  if (data > hoje || horaMin(hora) > minuto) return { data, hora };
  const proxima = (Math.floor(minuto / PASSO_MIN) + 1) * PASSO_MIN;
  const cabeHoje = proxima + duracaoDaOs(os) < 24 * 60;
  return cabeHoje ? { data, hora: comoHora(proxima) } : { data: somarDias(hoje, 1), hora: HORA_PADRAO };
}

const ORDENS = `SELECT id, numero, titulo, cliente_nome, tecnico_nome, tecnico_id, data_prevista, hora_prevista,
  duracao_prevista_min, latitude, longitude FROM ${comCadastro('os')}`;

export const lerOs = (bd: Banco, id: number) =>
  bd.getFirstAsync<OsParaAgendar>(`${ORDENS} WHERE id = ? AND _deleted = 0`, [id]);

/** The day for which the return to this visit was wished. */
export async function lerDataDoRetorno(bd: Banco, osId: number, visitaId: number | undefined) {
  if (!visitaId) return null;
  const pendencia = await bd.getFirstAsync<{ retorno_data: string | null }>(
    `SELECT retorno_data FROM os_pendencias
     WHERE os_id = ? AND agenda_visita_id = ? AND ${SQL_PENDENCIA_ABERTA}`,
    [osId, visitaId],
  );
  return pendencia?.retorno_data;
}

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
