import type { Banco } from '@/core/db/banco';
import { api } from '@/core/session/api';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';
import { contem } from '@/ui/textos/semAcento';
import type { Item } from '../itens';
import { acharEquivalente, aplicarPromocao, ouNulo, type Promovido, type TipoDeItem } from '../regras';

const COLUNAS = [
  'id',
  'descricao_longa',
  'detalhes',
  'preco',
  'unidade',
  'tipo',
  'imagem_url',
  'preco_promocional',
  'promocao_fim',
  'promocao_nome',
] as const;

const ONDE = ['descricao', 'descricao_longa', 'detalhes', 'termos_busca'];

type Linha = Pick<Item, (typeof COLUNAS)[number]> & { descricao: string };

/** A catalogue item as the picker hands it over: `preco` is what it costs today. */
export type ItemEscolhido = Promovido<Linha>;

/** Fewer letters find too much to be a search. */
export const MINIMO_DE_LETRAS = 2;

/** The first 20 active items by name that have each typed word. */
export async function buscarNoCatalogo(bd: Banco, texto: string, tipo?: TipoDeItem): Promise<ItemEscolhido[]> {
  const procurado = texto.trim().length >= MINIMO_DE_LETRAS ? texto : '';
  const { sql, params } = filtroSemAcento(ONDE, procurado);
  const linhas = await bd.getAllAsync<Linha>(
    `SELECT ${COLUNAS}, coalesce(descricao, '') AS descricao FROM catalogo c
     WHERE coalesce(_deleted, 0) = 0 AND ativo = 1${tipo ? ' AND tipo = ?' : ''}${sql} ORDER BY c.descricao LIMIT 20`,
    [...(tipo ? [tipo] : []), ...params],
  );
  return aplicarPromocao(linhas);
}

/** A name in use; a supplier has an id and a phone too. */
export type Nome = { id?: number; nome: string; telefone?: string | null };

export const listarMarcas = (bd: Banco) =>
  bd.getAllAsync<Nome>("SELECT DISTINCT marca AS nome FROM catalogo WHERE marca <> '' ORDER BY 1");

export const listarNomesDeCategorias = (bd: Banco) =>
  bd.getAllAsync<Nome>(
    `SELECT nome FROM catalogo_categorias WHERE ativo = 1 AND coalesce(_deleted, 0) = 0
     UNION SELECT categoria FROM catalogo WHERE categoria <> '' ORDER BY 1`,
  );

export type Fornecedor = Nome & { id: number };

export const listarFornecedores = (bd: Banco) =>
  bd.getAllAsync<Fornecedor>(
    "SELECT id, coalesce(nome, '') AS nome, telefone FROM fornecedores WHERE coalesce(_deleted, 0) = 0 ORDER BY 2",
  );

/** The listed names that contain the text, and the listed spelling of the text itself, if there is one. */
export function sugerir<T extends Nome>(lista: readonly T[], texto: string) {
  const digitado = texto.trim();
  const listado = lista.find(({ nome }) => nome === digitado);
  const equivalente = acharEquivalente(listado ? [listado] : lista, digitado, ({ nome }) => nome);
  return {
    sugestoes: lista.filter(({ nome }) => contem(nome, digitado)),
    equivalente: equivalente?.nome,
  };
}

/** Suppliers are made on the service, so this needs the network. Gives the supplier as the service keeps it. */
export async function criarFornecedor(bd: Banco, nome: string, telefone: string): Promise<Fornecedor> {
  const pedido = { nome: nome.trim(), telefone: ouNulo(telefone) };
  const { fornecedor } = (await api.post<{ fornecedor?: Fornecedor }>('/fornecedores', pedido)).data;
  if (!fornecedor) throw new Error('O servidor não cadastrou o fornecedor.');
  await bd.runAsync(
    `INSERT INTO fornecedores (id, server_id, nome, telefone)
     SELECT $id, $id, $nome, $telefone WHERE NOT EXISTS (SELECT 1 FROM fornecedores WHERE server_id = $id)`,
    { $id: fornecedor.id, $nome: fornecedor.nome, $telefone: fornecedor.telefone ?? null },
  );
  return fornecedor;
}
