import { kmEntre, minutosEntre } from '@/core/distancias';
import { api } from '@/core/session/api';
import { ultimaPosicao } from '@/platform/localizacao';
import type { Ponto } from '@/platform/mapa.tipos';

type Passo = { txt: string; dist: string };
export type Rota = { pontos: Ponto[]; dist: string; tempo: string; passos: Passo[]; aproximada: boolean };

type Lugar = { latitude?: number | string | null; longitude?: number | string | null };

/** A place on the map; null where one is not known. */
export function pontoDe(lugar: Lugar): Ponto | null {
  const [latitude, longitude] = [Number(lugar.latitude), Number(lugar.longitude)];
  return latitude && longitude ? { latitude, longitude } : null;
}

/** The minutes that the way there takes, from where this phone was last seen. */
export async function minutosAte(lugar: Lugar) {
  const destino = pontoDe(lugar);
  const aqui = destino && (await ultimaPosicao());
  return aqui && minutosEntre(aqui.latitude, aqui.longitude, destino.latitude, destino.longitude);
}

/** The points of an encoded polyline, with five decimal places. */
export function decodePolyline(texto: string): Ponto[] {
  let lidos = 0;
  const proximo = () => {
    let valor = 0;
    let casa = 0;
    let grupo = 32;
    while (grupo >= 32) {
      grupo = texto.charCodeAt(lidos++) - 63;
      valor |= (grupo & 31) << casa;
      casa += 5;
    }
    return valor & 1 ? ~(valor >> 1) : valor >> 1;
  };
  const pontos: Ponto[] = [];
  let [latitude, longitude] = [0, 0];
  while (lidos < texto.length) {
    latitude += proximo();
    longitude += proximo();
    pontos.push({ latitude: latitude / 1e5, longitude: longitude / 1e5 });
  }
  return pontos;
}

export async function procurarEndereco(endereco: string): Promise<Ponto | null> {
  const q = endereco.trim();
  if (q.length < 4) return null;
  const { data } = await api.get<{ ok?: boolean; lat?: number; lng?: number }>('/geo/endereco', { params: { q } });
  return data.ok === true ? pontoDe({ latitude: data.lat, longitude: data.lng }) : null;
}

type Tracada = { polyline?: string; dist?: string; tempo?: string; passos?: Passo[] };

/** By road where the service traces it, else as the crow flies. */
export async function tracarRota(de: Ponto, ate: Ponto): Promise<Rota> {
  const params = { origem: `${de.latitude},${de.longitude}`, destino: `${ate.latitude},${ate.longitude}` };
  const resposta = await api.get<{ rota?: Tracada | null }>('/agenda/rota', { params }).catch(() => undefined);
  const { polyline, dist, tempo, passos } = resposta?.data?.rota ?? {};
  if (polyline)
    return {
      pontos: decodePolyline(polyline),
      dist: dist ?? '',
      tempo: tempo ?? '',
      passos: Array.isArray(passos) ? passos : [],
      aproximada: false,
    };
  const pontas = [de.latitude, de.longitude, ate.latitude, ate.longitude] as const;
  const km = kmEntre(...pontas)
    .toFixed(1)
    .replace('.', ',');
  return { pontos: [de, ate], dist: `${km} km`, tempo: `${minutosEntre(...pontas)} min`, passos: [], aproximada: true };
}
