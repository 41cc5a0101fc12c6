import { type Coordenada, metrosEntre } from '@/core/distancias';

// What a travel records, and for how long. Times are milliseconds, distances whole metres.

export type Posicao = Coordenada & { t: number };
type Talvez<T> = T | null | undefined;

export const LIMITE_MS = 21_600_000;
export const RAIO_CHEGADA_M = 150;
export const MOVEU_MIN_M = 40;
export const INTERVALO_MIN_MS = 45_000;

/** Only a position that is both near and soon is dropped. */
export function deveGravarPonto({
  novo,
  ultimo,
  moveuMinM = MOVEU_MIN_M,
  intervaloMinMs = INTERVALO_MIN_MS,
}: {
  novo: Posicao;
  ultimo: Talvez<Posicao>;
  moveuMinM?: number;
  intervaloMinMs?: number;
}) {
  if (!ultimo) return true;
  return metrosEntre(ultimo.lat, ultimo.lng, novo.lat, novo.lng) >= moveuMinM || novo.t - ultimo.t >= intervaloMinMs;
}

type Aproximacao = { atual: Talvez<Coordenada>; destino: Talvez<Coordenada>; raioM?: number };

export const chegouNoRaio = ({ atual, destino, raioM = RAIO_CHEGADA_M }: Aproximacao) =>
  Boolean(atual && destino && metrosEntre(atual.lat, atual.lng, destino.lat, destino.lng) <= raioM);

type Prazo = { agoraMs: number; expiraEmMs: Talvez<number>; decorridoMs?: number; limiteMs?: number };

/** The elapsed time comes from a clock that nobody can set: it holds where the phone's date is wrong. */
export const deveEncerrarLocalmente = ({ agoraMs, expiraEmMs, decorridoMs, limiteMs = LIMITE_MS }: Prazo) =>
  agoraMs >= (expiraEmMs ?? Number.POSITIVE_INFINITY) || (decorridoMs !== undefined && decorridoMs >= limiteMs);

export const podeColetar = (ms: number, expiraEmMs: Talvez<number>) => ms <= (expiraEmMs ?? ms);

export const pontosEnviaveis = <P extends { ms?: number | null }>(pontos: readonly P[], expiraEmMs: Talvez<number>) =>
  pontos.filter(({ ms }) => typeof ms === 'number' && podeColetar(ms, expiraEmMs));

export const prazoProvisorio = (inicioMs: Talvez<number>, agoraMs = Date.now()) => (inicioMs ?? agoraMs) + LIMITE_MS;

export const conflitoDeDeslocamento = (ativo: Talvez<{ osLocalId: number }>, osLocalId: number) =>
  Boolean(ativo && ativo.osLocalId !== osLocalId);

export function reconciliar<Local extends string>(
  servico: Talvez<{ ativo?: boolean; expirado?: boolean }>,
  local: Local,
) {
  if (!servico) return local;
  return servico.expirado || !servico.ativo ? 'encerrado' : 'ativo';
}

export function deveAvisar({
  expiraEmMs,
  agoraMs,
  avisoAntesMs = 7_200_000,
}: Pick<Prazo, 'agoraMs' | 'expiraEmMs'> & { avisoAntesMs?: number }) {
  const falta = (expiraEmMs ?? agoraMs) - agoraMs;
  return falta > 0 && falta <= avisoAntesMs;
}
