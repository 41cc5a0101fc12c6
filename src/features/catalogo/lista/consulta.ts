import type { Banco } from '@/core/db/banco';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';
import type { Item } from '../itens';

const VIVO = 'coalesce(_deleted, 0) = 0';

/** The type tabs and the state chips are one choice. */
const RECORTES = {
  all: 'ativo = 1',
  produto: "ativo = 1 AND tipo = 'produto'",
  servico: "ativo = 1 AND tipo = 'servico'",
  baixo: "ativo = 1 AND tipo = 'produto' AND estoque_minimo > 0 AND estoque_atual <= estoque_minimo",
  inativo: 'ativo = 0',
};
export type Recorte = keyof typeof RECORTES;

export const ORDENS = [
  { chave: 'descricao', rotulo: 'Nome A→Z', sql: 'descricao' },
  { chave: '-descricao', rotulo: 'Nome Z→A', sql: 'descricao DESC' },
  { chave: '-preco', rotulo: 'Maior preço', sql: 'preco DESC' },
  { chave: 'preco', rotulo: 'Menor preço', sql: 'preco' },
  { chave: 'estoque_atual', rotulo: 'Menor estoque', sql: 'coalesce(estoque_atual, 0)' },
  { chave: '-estoque_atual', rotulo: 'Maior estoque', sql: 'coalesce(estoque_atual, 0) DESC' },
] as const;
export type Ordem = (typeof ORDENS)[number]['chave'];

const sortClause = (ordem: Ordem) => ORDENS.find(({ chave }) => chave === ordem)?.sql ?? 'descricao';

export type Filtros = { busca: string; recorte: Recorte; categoria: string; ordem: Ordem };
export const SEM_FILTROS: Filtros = { busca: '', recorte: 'all', categoria: '', ordem: 'descricao' };

/** How many choices of the filter panel are in force. */
export const contarFiltros = ({ recorte, categoria, ordem }: Filtros) =>
  [categoria, recorte === 'baixo' || recorte === 'inativo', ordem !== 'descricao'].filter(Boolean).length;

const COLUNAS = [
  'id',
  'tipo',
  'descricao',
  'marca',
  'fornecedor',
  'categoria',
  'unidade',
  'preco',
  'custo',
  'ativo',
  'imagem_url',
] as const;

export type ItemDaLista = Pick<Item, (typeof COLUNAS)[number]> & { estoque_atual: number; estoque_minimo: number };

function condicao({ busca, recorte, categoria }: Filtros) {
  const { sql, params } = filtroSemAcento(['descricao', 'codigo', 'marca', 'fornecedor'], busca);
  return {
    sql: `${VIVO} AND ${RECORTES[recorte]}${categoria ? ' AND categoria = ?' : ''}${sql}`,
    params: categoria ? [categoria, ...params] : params,
  };
}

/** The first rows of the list. Those who may not see values get them by name, whatever order was chosen. */
export function listarItens(bd: Banco, filtros: Filtros, podeVerValores: boolean, limite: number) {
  const { sql, params } = condicao(filtros);
  return bd.getAllAsync<ItemDaLista>(
    `SELECT ${COLUNAS}, coalesce(estoque_atual, 0) AS estoque_atual, coalesce(estoque_minimo, 0) AS estoque_minimo
     FROM catalogo WHERE ${sql} ORDER BY ${sortClause(podeVerValores ? filtros.ordem : 'descricao')} LIMIT ?`,
    [...params, limite],
  );
}

export const SEM_CONTAGEM = { total: 0, produtos: 0, servicos: 0, inativos: 0, baixo: 0, resultados: 0 };
export type Contagem = typeof SEM_CONTAGEM;

/** `resultados` follows the filters; the others cover the whole catalogue. */
export async function contarItens(bd: Banco, filtros: Filtros): Promise<Contagem> {
  const { sql, params } = condicao(filtros);
  const contagem = await bd.getFirstAsync<Contagem>(
    `SELECT count(*) FILTER (WHERE ativo) AS total, count(*) FILTER (WHERE ativo AND tipo = 'produto') AS produtos,
       count(*) FILTER (WHERE ativo AND tipo IS NOT 'produto') AS servicos,
       count(*) FILTER (WHERE NOT coalesce(ativo, 0)) AS inativos,
       count(*) FILTER (WHERE ativo AND tipo = 'produto' AND estoque_minimo > 0
         AND coalesce(estoque_atual, 0) <= estoque_minimo) AS baixo,
       count(*) FILTER (WHERE ${sql}) AS resultados
     FROM catalogo WHERE ${VIVO}`,
    params,
  );
  return contagem ?? SEM_CONTAGEM;
}

export async function categoriasEmUso(bd: Banco): Promise<string[]> {
  const linhas = await bd.getAllAsync<{ categoria: string }>(
    `SELECT DISTINCT categoria FROM catalogo WHERE ${VIVO} AND ativo = 1 AND categoria <> '' ORDER BY 1`,
  );
  return linhas.map(({ categoria }) => categoria);
}
