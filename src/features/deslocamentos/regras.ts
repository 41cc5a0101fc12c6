// What a travel records, and for how long. Times are milliseconds, distances whole metres.

export type Coordenada = { lat: number; lng: number };
export type Posicao = Coordenada & { t: number };
type Talvez<T> = T | null | undefined;

export const LIMITE_MS = 21_600_000;
export const RAIO_CHEGADA_M = 150;
export const MOVEU_MIN_M = 40;
export const INTERVALO_MIN_MS = 45_000;

const DIAMETRO_DA_TERRA_M = 12_742_000;

const radianos = (graus: number) => (graus * Math.PI) / 180;

/** The straight line over the globe, in metres. */
export function linhaReta(lat1: number, lng1: number, lat2: number, lng2: number) {
  const a =
    Math.sin(radianos(lat2 - lat1) / 2) ** 2 +
    Math.cos(radianos(lat1)) * Math.cos(radianos(lat2)) * Math.sin(radianos(lng2 - lng1) / 2) ** 2;
  return DIAMETRO_DA_TERRA_M * Math.asin(Math.sqrt(Math.min(1, a)));
}

export const metrosEntre = (...pontos: Parameters<typeof linhaReta>) => Math.round(linhaReta(...pontos));

type NoMapa = { latitude: number; longitude: number };

/** Degrees clockwise from north; none between two points that are the same. */
export function rumoEntre(a: Talvez<NoMapa>, b: Talvez<NoMapa>): number | null {
  if (!a || !b) return null;
  if (Math.abs(a.latitude - b.latitude) < 1e-6 && Math.abs(a.longitude - b.longitude) < 1e-6) return null;
  const [de, para, leste] = [radianos(a.latitude), radianos(b.latitude), radianos(b.longitude - a.longitude)];
  const rumo = Math.atan2(
    Math.sin(leste) * Math.cos(para),
    Math.cos(de) * Math.sin(para) - Math.sin(de) * Math.cos(para) * Math.cos(leste),
  );
  return ((rumo * 180) / Math.PI + 360) % 360;
}

/** Where a vehicle points: as its position says, else the way it came, else as before. */
export const rumoDoVeiculo = (informado: Talvez<number>, agora: NoMapa, antes: Talvez<NoMapa & { rumo: number }>) =>
  typeof informado === 'number' && informado >= 0 ? informado : (rumoEntre(antes, agora) ?? antes?.rumo ?? 0);

/** Whether it is a place on the globe. A text is not a coordinate. */
export function temCoordenada<T extends { lat?: unknown; lng?: unknown }>(ponto: Talvez<T>): ponto is T & Coordenada {
  const ate = (valor: unknown, limite: number) => typeof valor === 'number' && Math.abs(valor) <= limite;
  return ate(ponto?.lat, 90) && ate(ponto?.lng, 180);
}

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
