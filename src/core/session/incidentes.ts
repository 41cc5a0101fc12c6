import { isAxiosError, isCancel } from 'axios';
import { SessaoEncerrada } from './sessao';

const TIPOS = [
  'sync_falha',
  'sync_pendente',
  'sync_lento',
  'app_js_erro',
  'app_render_erro',
  'app_crash_java',
  'app_crash_nativo',
  'app_anr',
] as const;

export type TipoDeIncidente = (typeof TIPOS)[number];
export type Contadores = Readonly<Partial<Record<TipoDeIncidente, number>>>;
type Evento = { tipo: TipoDeIncidente; quantidade: number };

const LIMITE = 1000;
const LIMITE_POR_ENVIO = 100;

export const adicionar = (contadores: Contadores, tipo: TipoDeIncidente): Contadores => ({
  ...contadores,
  [tipo]: Math.min(LIMITE, (contadores[tipo] ?? 0) + 1),
});

/** What one report carries. */
export const lote = (contadores: Contadores): Evento[] =>
  TIPOS.flatMap((tipo) => {
    const quantidade = Math.min(LIMITE_POR_ENVIO, contadores[tipo] ?? 0);
    return quantidade > 0 ? { tipo, quantidade } : [];
  });

/** What is left once a report has arrived. */
export function descontar(contadores: Contadores, enviados: readonly Evento[]): Contadores {
  const restantes = { ...contadores };
  for (const { tipo, quantidade } of enviados) restantes[tipo] = (restantes[tipo] ?? 0) - quantidade;
  return restantes;
}

const SEM_REDE = ['ERR_NETWORK', 'ECONNABORTED', 'ETIMEDOUT'];

/** Whether a failed synchronisation is an incident: a bad line, a lost right or an ended session is none. */
export function falhaSync(erro: unknown): boolean {
  if (!isAxiosError(erro)) return !(erro instanceof SessaoEncerrada);
  if (isCancel(erro) || SEM_REDE.includes(erro.code ?? '')) return false;
  return !erro.response || erro.response.status >= 500;
}
