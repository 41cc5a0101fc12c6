import { api } from '@/core/session/api';
import type { RespostaEstadoDeslocamento } from '../deslocamento';
import { lerCoordenada } from '../marcadores';

/** A travel as the service knows it. The path shows also without its state. */
export async function buscarTrajeto(id: number) {
  const [{ data }, estado] = await Promise.all([
    api.get<{ pontos?: { lat: unknown; lng: unknown; registrado_em?: string }[] }>(`/deslocamento/${id}/trajeto`),
    api.get<RespostaEstadoDeslocamento>(`/deslocamento/${id}/estado`).catch(() => undefined),
  ]);
  const pontos = Array.isArray(data.pontos) ? data.pontos : [];
  return {
    caminho: pontos.flatMap(({ lat, lng }) => lerCoordenada(lat, lng) ?? []),
    ultimoEm: pontos.at(-1)?.registrado_em,
    estado: estado?.data.ok ? estado.data : undefined,
  };
}

export type Trajeto = Awaited<ReturnType<typeof buscarTrajeto>>;
