import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import type { GrupoDeStories } from './tipos';

export const buscarGrupos = async () => (await api.get<{ grupos?: GrupoDeStories[] }>('/stories')).data.grupos ?? [];

/** `aoProgredir` gets whole per cents. */
export const publicarVideo = (uri: string, aoProgredir: (porcento: number) => void) =>
  enviarArquivos(
    '/stories',
    { campo: 'midia', uri, nome: 'story.mp4', tipo: 'video/mp4' },
    { timeout: 60_000, aoProgredir: (fracao) => aoProgredir(Math.round(fracao * 100)) },
  );
