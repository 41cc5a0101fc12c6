import { type Coordenada, linhaReta } from './regras';

// Road distance and driving time between two points, worked out without a map.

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
  `${kmEntre(...pontos)
    .toFixed(1)
    .replace('.', ',')} km · ~${minutosEntre(...pontos)} min`;

/** What is left of a way, without the few minutes that even the shortest trip takes to begin. */
export function restanteEntre(de: Coordenada, para: Coordenada) {
  const km = kmEntre(de.lat, de.lng, para.lat, para.lng);
  return { metros: Math.round(km * 1000), segundos: Math.round((km / KM_POR_HORA) * 3600) };
}
