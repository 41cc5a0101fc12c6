import { api } from '@/core/session/api';

/** From the signed-in user to somebody: a "seguidor" follows the user, who does not follow back. */
export type Relacao = 'nenhum' | 'seguidor' | 'seguindo' | 'mutuo';

export type Pessoa = {
  user_id: number;
  nome: string;
  foto_url?: string | null;
  selo?: string | null;
  cargo?: string | null;
  empresa_nome?: string | null;
  /** Only when the company has a public page. */
  empresa_slug?: string | null;
  /** Why the person is suggested. */
  motivo?: string | null;
  local?: string | null;
  status?: Relacao;
};

export const jaSegue = (relacao: Relacao | undefined) => relacao === 'seguindo' || relacao === 'mutuo';
export const convite = (relacao: Relacao | undefined) => (relacao === 'seguidor' ? 'Seguir de volta' : 'Seguir');

export const seguir = async (userId: number) =>
  (await api.post<{ status?: Relacao }>(`/seguir/${userId}`)).data.status ?? 'seguindo';

export const deixarDeSeguir = (userId: number) => api.delete(`/seguir/${userId}`);
export const bloquear = (userId: number) => api.post(`/rede/bloqueios/${userId}`);

export const buscarSugestoes = async (limite: number) =>
  (await api.get<{ sugestoes?: Pessoa[] }>('/rede/sugestoes', { params: { limite } })).data.sugestoes ?? [];
