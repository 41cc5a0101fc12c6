import { api, exigirLista } from '@/core/session/api';

type Interacao = {
  id: number;
  tipo: string;
  descricao: string;
  orcamento_numero: string | null;
  created_at: string;
};

/** The newest conversations with a client, by its id at the service. */
export async function buscarInteracoes(cliente: number): Promise<Interacao[]> {
  const { data } = await api.get<{ ok?: boolean; interacoes?: Interacao[] }>(`/pipeline/cliente/${cliente}/interacoes`);
  if (!data.ok) throw new Error('The service gave no conversations.'); // those on the screen stay
  return exigirLista(data.interacoes).slice(0, 5);
}
