/*
 * Sends the viewer's requests about a story, each addressed by the story's id; apart from
 * `marcarVisto`, they hand their promise back, so a failure is the caller's to handle.
 */
import { api } from '@/core/session/api';

export type Visualizacao = {
  user_id: number;
  user_nome: string;
  foto_url: string | null;
  user_cargo?: string | null;
  visto_em: string;
};

/** A lost mark costs its author one view, and is not worth a word. */
export const marcarVisto = (id: number) => void api.post(`/stories/${id}/visto`).catch(() => undefined);

export const responderStory = (id: number, corpo: string) => api.post(`/stories/${id}/responder`, { corpo });
export const denunciarStory = (id: number, motivo: string) => api.post(`/stories/${id}/denunciar`, { motivo });
export const excluirStory = (id: number) => api.delete(`/stories/${id}`);

/**
 * An answer without the list counts as no views, so callers get an array in either case.
 */
export const buscarVisualizacoes = async (id: number) =>
  (await api.get<{ visualizacoes?: Visualizacao[] }>(`/stories/${id}/visualizacoes`)).data.visualizacoes ?? [];
