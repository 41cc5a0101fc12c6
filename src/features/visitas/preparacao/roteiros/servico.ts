import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import type { RevisaoRoteiro } from '../tipos';

export type AcaoDoRoteiro = 'salvar' | 'publicar' | 'revisar' | 'suspender';

/** Gives the revision that results. */
export const postarRoteiro = async (osServidor: number, corpo: { acao: AcaoDoRoteiro }) =>
  (await api.post<{ roteiro: RevisaoRoteiro }>(`/os/${osServidor}/preparacao/roteiros`, corpo)).data.roteiro;

/** The service's own revision, where it refused because somebody else changed that first. */
export function conflitoDe(erro: unknown) {
  const { corpo } = lerRecusa<{ codigo?: string; atual?: RevisaoRoteiro }>(erro);
  return corpo?.codigo === 'roteiro_conflito' ? corpo.atual : undefined;
}
