import type { Banco } from '@/core/db/banco';
import { lerLista, lerRegistro } from '@/core/json';
import type { agenda } from '@/registros/agenda';
import type { LinhaDe } from '@/registros/declaracao';
import { comOs } from '@/registros/numeros';
import { desfeitoNaAgenda, encerradoNaAgenda, type StatusDaAgenda } from '@/registros/status/agenda';
import { pendenciaResolvida } from '@/registros/status/pendencias';
import { doStatus } from '@/registros/status/tabela';
import { juntar } from '@/ui/textos/formatos';
import { sqlOsDaVisita } from './ordemDaVisita';

/** A row of `agenda_visitas`. */
export type Visita = LinhaDe<typeof agenda.agenda_visitas>;

/** The visits of an order, by day and start. The first condition only spares the other visits the costly one. */
export const visitasDaOs = (bd: Banco, osId: number) =>
  bd.getAllAsync<Visita>(
    `SELECT v.* FROM agenda_visitas v
     WHERE (v.origem_os_local_id = $os OR v.origem_id IN ($os, (SELECT server_id FROM os WHERE id = $os)))
       AND ${sqlOsDaVisita('v')} = $os AND coalesce(v._deleted, 0) = 0
     ORDER BY v.data, v.janela_inicio`,
    { $os: osId },
  );

/** Also one whose result was there before a colleague's late arrival set it to "under way". */
export const fechada = ({ status, resultado_visita_json }: Partial<Pick<Visita, 'status' | 'resultado_visita_json'>>) =>
  encerradoNaAgenda(status) || (status === 'em_execucao' && Boolean(resultado_visita_json));
/** Called off, or by now an order of its own. */
export const desfeita = ({ status }: { status?: string | null }) => desfeitoNaAgenda(status);

export const emExecucao = (visita: Partial<Pick<Visita, 'status' | 'check_in_em' | 'check_out_em'>>) =>
  !!visita.check_in_em && !visita.check_out_em && !fechada(visita);

/** HH:MM of a stored clock time. */
export const hm = (hora: string | null | undefined) => (hora ?? '').slice(0, 5);

const jaFoi = ({ check_in_em, data, janela_inicio }: Visita) =>
  Boolean(check_in_em) || Date.parse(`${data.slice(0, 10)}T${hm(janela_inicio) || '00:00'}`) <= Date.now();

/**
 * A visit left something open, and nobody has been there since: one that is booked is still to come until its hour.
 * `visitas` are in order of time.
 */
export const faltaVoltar = (
  visitas: readonly Visita[],
  pendencias: readonly { status: string | null; agenda_visita_id: number | null }[],
) =>
  pendencias.some(({ agenda_visita_id: deixou, status }) => {
    if (!deixou || pendenciaResolvida(status)) return false;
    const qual = visitas.findIndex(({ id, server_id }) => deixou === id || deixou === server_id);
    return !visitas.slice(qual + 1).some((depois) => !desfeita(depois) && jaFoi(depois));
  });

/** The technicians who go along with the responsible one. */
export const auxiliaresDaVisita = (visita: { auxiliares_json?: string | null }): number[] =>
  lerLista(visita.auxiliares_json).map(Number).filter(Boolean);

export function tituloDaOs({ titulo, numero }: { titulo: string | null; numero: string | null }): string {
  return titulo || comOs(numero);
}

export const RESULTADOS_VISITA = {
  realizado: 'Serviço realizado',
  parcial: 'Execução parcial',
  cliente_ausente: 'Cliente ausente',
  impedimento: 'Impedimento',
  retorno: 'Retorno necessário',
} as const;

export type ChaveDoResultado = keyof typeof RESULTADOS_VISITA;

export const MOTIVOS_NAO_REALIZADA: readonly unknown[] = ['cliente_ausente', 'impedimento'];

export type ResultadoVisita = {
  registro_id: string;
  resultado: ChaveDoResultado;
  observacao?: string;
  proxima_acao?: string;
  responsavel_nome?: string;
  /** A wish: it reserves no time. */
  retorno_data?: string | null;
  ocorrido_em: string;
};

/** How the visit ended; empty while it has no result, or an unreadable one. */
export const lerResultado = (visita: { resultado_visita_json?: string | null }) =>
  lerRegistro<ResultadoVisita>(visita.resultado_visita_json);

/** How the visit ended, in a line; empty without a readable result. */
export function textoDoResultado(visita: { resultado_visita_json?: string | null }): string {
  const { resultado, observacao, proxima_acao, responsavel_nome } = lerResultado(visita);
  if (!resultado) return '';
  return juntar([
    RESULTADOS_VISITA[resultado] ?? resultado,
    observacao,
    proxima_acao,
    proxima_acao && responsavel_nome && `Responsável: ${responsavel_nome}`,
  ]);
}

type Desfecho = Partial<Pick<Visita, 'status' | 'motivo_codigo' | 'resultado_visita_json'>>;

/** Somebody went, and the work could not be done: not the same as a visit that was called off. */
const naoRealizada = (visita: Desfecho) =>
  visita.status === 'cancelado' &&
  (MOTIVOS_NAO_REALIZADA.includes(visita.motivo_codigo) ||
    MOTIVOS_NAO_REALIZADA.includes(lerResultado(visita).resultado));

export const rotuloVisita = (visita: Desfecho, rotulos: Readonly<Partial<Record<StatusDaAgenda, string>>>) =>
  naoRealizada(visita) ? 'Não realizada' : (doStatus(rotulos, visita.status) ?? visita.status ?? '');
