import { api } from '@/core/session/api';
import { ler } from '../consultas';

export const TIPOS = { post: 'Post', comentario: 'Comentário', story: 'Story', perfil: 'Perfil' };

export type ItemDeModeracao = {
  tipo: keyof typeof TIPOS;
  /** Unique within its kind only. */
  id: number;
  autor: string;
  autor_id: number | null;
  resumo: string | null;
  denuncias: number;
  motivos: string[];
  oculto: boolean;
  revisao_pedida_em: string | null;
};

export type Decisao = 'ocultar' | 'restaurar' | 'dispensar';

export const chaveDoItem = ({ tipo, id }: ItemDeModeracao) => `${tipo}/${id}`;

export const buscarFila = async (estado: string) =>
  (await ler<{ itens?: ItemDeModeracao[] }>('/dev/moderacao', { estado })).itens ?? [];
export const decidir = (item: ItemDeModeracao, decisao: Decisao) =>
  api.post(`/dev/moderacao/${chaveDoItem(item)}/${decisao}`);
