import { minutosEntre } from '@/core/distancias';
import { ultimaPosicao } from '@/platform/localizacao';

type Lugar = { latitude?: number | string | null; longitude?: number | string | null };

/** A place on the map; null where one is not known. */
export function pontoDe(lugar: Lugar) {
  const [latitude, longitude] = [Number(lugar.latitude), Number(lugar.longitude)];
  return latitude && longitude ? { latitude, longitude } : null;
}

/** The minutes that the way there takes, from where this phone was last seen. */
export async function minutosAte(lugar: Lugar) {
  const destino = pontoDe(lugar);
  const aqui = destino && (await ultimaPosicao());
  return aqui && minutosEntre(aqui.latitude, aqui.longitude, destino.latitude, destino.longitude);
}
