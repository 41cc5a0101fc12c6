// Road distance and driving time between two points, worked out without a map.

type Pontos = [lat1: number, lng1: number, lat2: number, lng2: number];

const DIAMETRO_DA_TERRA_KM = 12_742;
/** How much longer roads are than the straight line. */
const DESVIO = 1.35;
const KM_POR_HORA = 28;
const MINUTOS_MINIMOS = 5;

const radianos = (graus: number) => (graus * Math.PI) / 180;

export function kmEntre(...[lat1, lng1, lat2, lng2]: Pontos): number {
  const a =
    Math.sin(radianos(lat2 - lat1) / 2) ** 2 +
    Math.cos(radianos(lat1)) * Math.cos(radianos(lat2)) * Math.sin(radianos(lng2 - lng1) / 2) ** 2;
  return Math.round(DIAMETRO_DA_TERRA_KM * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a)) * DESVIO * 100) / 100;
}

export const minutosEntre = (...pontos: Pontos) =>
  Math.max(MINUTOS_MINIMOS, Math.round((kmEntre(...pontos) / KM_POR_HORA) * 60));

/** "15,0 km · ~32 min". */
export const resumoTrajeto = (...pontos: Pontos) =>
  `${kmEntre(...pontos)
    .toFixed(1)
    .replace('.', ',')} km · ~${minutosEntre(...pontos)} min`;
