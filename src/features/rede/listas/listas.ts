/*
 * Fetches and changes who follows or is blocked; an answer without its list is read as an empty
 * one.
 */
import { api } from '@/core/session/api';
import type { Pessoa } from '../pessoas/pessoas';

/**
 * These words are also the last part of the request's path.
 */
export type ModoDaLista = 'seguidores' | 'seguindo';

export const buscarSeguidores = async (userId: number, modo: ModoDaLista) =>
  (await api.get<{ usuarios?: Pessoa[] }>(`/seguir/${userId}/${modo}`)).data.usuarios ?? [];

export const buscarBloqueados = async () =>
  (await api.get<{ bloqueados?: Pessoa[] }>('/rede/bloqueios')).data.bloqueados ?? [];

export const desbloquear = (userId: number) => api.delete(`/rede/bloqueios/${userId}`);
