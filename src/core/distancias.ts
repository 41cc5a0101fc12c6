import { comVirgula } from './numeros';

// Road distance and driving time between two points, worked out without a map.

export type Coordenada = { lat: number; lng: number };
type Talvez<T> = T | null | undefined;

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

type Pontos = [lat1: number, lng1: number, lat2: number, lng2: number];

/** How much longer roads are than the straight line. */
const DESVIO = 1.35;
const KM_POR_HORA = 28;
const MINUTOS_MINIMOS = 5;

export const kmEntre = (...pontos: Pontos) => Math.round((linhaReta(...pontos) * DESVIO) / 10) / 100;

export const minutosEntre = (...pontos: Pontos) =>
  Math.max(MINUTOS_MINIMOS, Math.round((kmEntre(...pontos) / KM_POR_HORA) * 60));

/** "15,0 km · ~32 min". */
export const resumoTrajeto = (...pontos: Pontos) =>
  `${comVirgula(kmEntre(...pontos).toFixed(1))} km · ~${minutosEntre(...pontos)} min`;

/** What is left of a way, without the few minutes that even the shortest trip takes to begin. */
export function restanteEntre(de: Coordenada, para: Coordenada) {
  const km = kmEntre(de.lat, de.lng, para.lat, para.lng);
  return { metros: Math.round(km * 1000), segundos: Math.round((km / KM_POR_HORA) * 3600) };
}
