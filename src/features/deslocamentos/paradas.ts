import type { Banco } from '@/core/db/banco';
import { ehRegistro } from '@/core/db/linhas';
import { type Coordenada, temCoordenada } from '@/core/distancias';
import { desfeitoNaAgenda, encerradoNaAgenda } from '@/registros/status/agenda';
import { fechaAtendimento, osEncerrada } from '@/registros/status/ordens';

/** What the client was promised: any time of the day, a window, or a set time. */
export type Promessa = { tipo: 'qualquer' | 'janela' | 'exato'; inicio?: string | null; fim?: string | null };

/** A place where a technician is expected. Its ids are this phone's, or the service's in a route that came from there. */
export type ParadaRota = {
  /** "v:" or "os:" with the service's id; "pausa:almoco"; "fim:rota". */
  chave?: string;
  data?: string;
  promessa?: Promessa;
  status?: string | null;
  visita_id?: number | null;
  os_id: number | null;
  compromisso_id?: number | null;
  numero: string | null;
  titulo: string | null;
  cliente: string | null;
  hora: string | null;
  duracao_min: number;
  /** Nobody said how long it takes. */
  duracao_estimada?: boolean;
  realizado_min?: number | null;
  endereco: string;
  lat?: number;
  lng?: number;
  previsao_salva?: string | null;
};

export const DURACAO_PADRAO_MIN = 60;

export const chaveParada = ({ chave, visita_id, os_id }: ParadaRota) =>
  chave || (visita_id ? `v:${visita_id}` : `os:${os_id}`);

/** HH:MM of a stored time of day. */
export const horaCurta = (hora: string | null | undefined) => hora?.slice(0, 5) || null;

type Lugar = { latitude?: number | null; longitude?: number | null; duracao_prevista_min?: number | null };
export type OsDaParada = Lugar & { numero?: string | null; endereco?: string | null };
export type VisitaDaParada = Lugar & {
  id: number;
  data: string;
  os_local_id?: number | null;
  dia_inteiro?: number | boolean | null;
} & Partial<Record<'status' | 'titulo' | 'cliente_nome' | 'local' | 'janela_inicio' | 'chegada_ate', string | null>>;

export function promessaDaVisita({
  dia_inteiro,
  janela_inicio,
  chegada_ate,
}: Pick<VisitaDaParada, 'dia_inteiro' | 'janela_inicio' | 'chegada_ate'>): Promessa {
  if (dia_inteiro) return { tipo: 'qualquer', inicio: null, fim: null };
  const inicio = horaCurta(janela_inicio);
  return chegada_ate ? { tipo: 'janela', inicio, fim: horaCurta(chegada_ate) } : { tipo: 'exato', inicio, fim: inicio };
}

/** What the visit leaves open, its order says. */
export function paradaDaVisita(visita: VisitaDaParada, os: OsDaParada | null | undefined): ParadaRota {
  const duracao = visita.duracao_prevista_min || os?.duracao_prevista_min;
  const [lat, lng] = [visita.latitude ?? os?.latitude ?? null, visita.longitude ?? os?.longitude ?? null];
  return {
    data: visita.data,
    promessa: promessaDaVisita(visita),
    status: visita.status,
    visita_id: visita.id,
    os_id: visita.os_local_id ?? null,
    numero: os?.numero ?? null,
    titulo: visita.titulo ?? null,
    cliente: visita.cliente_nome ?? null,
    hora: horaCurta(visita.janela_inicio),
    duracao_min: duracao || DURACAO_PADRAO_MIN,
    duracao_estimada: !duracao,
    endereco: visita.local || os?.endereco || '',
    ...(lat !== null && lng !== null && { lat: Number(lat), lng: Number(lng) }),
  };
}

export type OsSemVisita = OsDaParada & { id: number } & Partial<
    Record<'status' | 'titulo' | 'cliente_nome' | 'hora_prevista', string | null>
  >;

/** An order that is planned for a day and has no visit. */
export function paradaDaOs(os: OsSemVisita, data: string): ParadaRota {
  const { id, titulo, status, cliente_nome, hora_prevista } = os;
  const comoVisita = {
    id,
    data,
    titulo,
    status,
    cliente_nome,
    janela_inicio: hora_prevista,
    dia_inteiro: !hora_prevista,
  };
  return { ...paradaDaVisita({ ...comoVisita, os_local_id: id }, os), visita_id: null };
}

/** One stop for each visit, in their order and without a key. */
export async function paradasAgendaLocais(bd: Banco, visitas: readonly VisitaDaParada[]): Promise<ParadaRota[]> {
  const ordens = await bd.getAllAsync<OsDaParada & { id: number }>(
    `SELECT id, numero, endereco, latitude, longitude, duracao_prevista_min FROM os
     WHERE id IN (SELECT value FROM json_each(?)) AND coalesce(_deleted, 0) = 0`,
    [JSON.stringify(visitas.map(({ os_local_id }) => os_local_id ?? null))],
  );
  const porId = new Map(ordens.map((os) => [os.id, os]));
  return visitas.map((visita) => paradaDaVisita(visita, porId.get(visita.os_local_id ?? 0)));
}

/** A stop has the state of its visit, or of the order that has none. */
export const paradaFeita = ({ status }: ParadaRota) =>
  (encerradoNaAgenda(status) && !desfeitoNaAgenda(status)) || fechaAtendimento(status);
export const paradaAberta = ({ status }: ParadaRota) => !encerradoNaAgenda(status) && !osEncerrada(status);

export const paradasNavegaveis = <P extends ParadaRota>(paradas: readonly P[]) =>
  paradas.filter(paradaAberta).filter((parada): parada is P & Coordenada => temCoordenada(parada));

/** A stop's place in the order that was last applied to a technician's day. */
export type PosicaoSalva = { chave: string; ordem?: number | null; previsao_chegada?: string | null };

export const lerOrdemDoDia = (bd: Banco, dia: string, tecnicoId: number) =>
  bd.getAllAsync<PosicaoSalva>(
    'SELECT chave, ordem, previsao_chegada FROM rota_ordem_dia WHERE data = ? AND tecnico_id = ? ORDER BY ordem',
    [dia, tecnicoId],
  );

const SEM_POSICAO = 100_000;

/** Stops with a saved place come first, in that order; the others follow as they came. */
export function ordenarParadas<P extends { chave?: string }>(paradas: readonly P[], ordem: readonly PosicaoSalva[]) {
  const salvas = new Map<string | undefined, PosicaoSalva>(ordem.map((posicao) => [posicao.chave, posicao]));
  return paradas
    .map((parada, i) => ({ parada, i, salva: salvas.get(parada.chave) }))
    .sort((a, b) => (a.salva?.ordem ?? SEM_POSICAO + a.i) - (b.salva?.ordem ?? SEM_POSICAO + b.i) || a.i - b.i)
    .map(({ parada, salva }) => ({ ...parada, previsao_salva: salva?.previsao_chegada ?? null }));
}

/** Equal as long as a plan made for these stops still fits them. */
export const assinaturaParadas = (paradas: readonly ParadaRota[], origem: Coordenada | null | undefined) =>
  JSON.stringify({
    paradas: paradas.map(({ chave, status, data, hora, duracao_min: duracao, promessa, lat, lng }) => ({
      chave,
      status,
      data,
      hora,
      duracao,
      promessa,
      lat,
      lng,
    })),
    origem: origem ? { lat: origem.lat, lng: origem.lng } : null,
  });

const COLUNAS_DA_ORDEM = [
  'id',
  'data',
  'tecnico_id',
  'chave',
  'ordem',
  'previsao_chegada',
  'previsao_inicio',
  'aplicado_por',
  'atualizado_em',
];

/** Each pull brings all the saved orders there are. */
export function aplicarOrdemPull(bd: Banco, linhas: readonly unknown[]) {
  const validas = linhas
    .filter(ehRegistro)
    .filter(({ id, data }) => Number.isInteger(id) && /^\d{4}-\d\d-\d\d$/.test(String(data)))
    .filter(({ chave, ordem }) => chave && /^-?\d+$/.test(String(ordem)));
  return bd.transacao(async (tx) => {
    await tx.runAsync('DELETE FROM rota_ordem_dia');
    await tx.runAsync(
      `INSERT INTO rota_ordem_dia (${COLUNAS_DA_ORDEM})
       SELECT ${COLUNAS_DA_ORDEM.map((coluna) => `value ->> '${coluna}'`)} FROM json_each(?)`,
      [JSON.stringify(validas)],
    );
  });
}
