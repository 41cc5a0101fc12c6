import type { Banco } from '@/core/db/banco';
import { api } from '@/core/session/api';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';
import type { Item } from '../itens';

// Links between products live on the service and name both by its ids; a pull keeps a copy to read without signal.

export type TipoDeRelacao = 'alternativa' | 'complemento';

export type Relacionado = {
  id_relacionado: number;
  tipo: string;
  id_item: number;
  nome: string;
  marca: string | null;
  preco_venda: number | null;
};

const endereco = (serverId: number) => `/catalogo/${serverId}/relacionados`;

export async function carregarRelacionados(bd: Banco, serverId: number): Promise<Relacionado[]> {
  try {
    return (await api.get<{ data?: Relacionado[] }>(endereco(serverId))).data.data ?? [];
  } catch {
    const copia = bd.getAllAsync<Relacionado>(
      `SELECT r.id AS id_relacionado, r.tipo, c.server_id AS id_item, c.descricao AS nome, c.marca, c.preco AS preco_venda
       FROM catalogo_relacionados r JOIN catalogo c ON c.server_id = r.item_relacionado_id
       WHERE r.item_id = ? ORDER BY r.tipo, r.ordem`,
      [serverId],
    );
    return copia.catch(() => []);
  }
}

export type Candidato = Pick<Item, 'id' | 'server_id' | 'descricao' | 'preco' | 'marca' | 'imagem_url'>;

export function buscarProdutosRel(bd: Banco, itemId: number, texto: string): Promise<Candidato[]> {
  const { sql, params } = filtroSemAcento(['descricao', 'marca'], texto);
  return bd.getAllAsync<Candidato>(
    `SELECT id, server_id, descricao, preco, marca, imagem_url FROM catalogo
     WHERE ativo = 1 AND coalesce(_deleted, 0) = 0 AND id <> ?${sql} ORDER BY descricao LIMIT 60`,
    [itemId, ...params],
  );
}

export const vincularProduto = (serverId: number, outro: number, tipo: TipoDeRelacao) =>
  api.post(endereco(serverId), { id_item_relacionado: outro, tipo });

export const desvincular = (serverId: number, idRelacionado: number) =>
  api.delete(`${endereco(serverId)}/${idRelacionado}`);
