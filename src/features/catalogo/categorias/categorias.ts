import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { CATEGORIA_NOMEADA } from '@/registros/catalogo';
import { ouNulo, slugNome } from '../regras';
import { resolverTipo } from './nichos';

const TABELA = 'catalogo_categorias';
const LISTADA = 'ativo = 1 AND coalesce(_deleted, 0) = 0';
const EM_ORDEM = 'ORDER BY coalesce(ordem, 0), nome';

/** A category made on this phone changes its id when the service names it, which may be while a screen shows it. */
export const idAtualDaCategoria = async (bd: Banco, id: number) =>
  Number(await configGet(bd, CATEGORIA_NOMEADA + id)) || id;

const paiAtual = (bd: Banco, id: number | null) => (id ? idAtualDaCategoria(bd, id) : null);

type Linha = { id: number; nome: string; id_pai: number | null; destaque_menu: number | null };
export type Ramo = Linha & { nivel: 0 | 1 };

/** Two levels; a category whose parent is not listed stands at the top. */
export async function arvoreDeCategorias(bd: Banco): Promise<Ramo[]> {
  const linhas = await bd.getAllAsync<Linha>(
    `SELECT id, nome, id_pai, destaque_menu FROM ${TABELA} WHERE ${LISTADA} ${EM_ORDEM}`,
  );
  const listadas = new Set<number | null>(linhas.map(({ id }) => id));
  return linhas
    .filter(({ id_pai }) => !listadas.has(id_pai))
    .flatMap((pai): Ramo[] => [
      { ...pai, nivel: 0 },
      ...linhas.filter(({ id_pai }) => id_pai === pai.id).map((filha): Ramo => ({ ...filha, nivel: 1 })),
    ]);
}

export type Secao = { id: number; caminho: string };

/** The categories as sections that an item can be put into. */
export const listarSecoes = (bd: Banco) =>
  bd.getAllAsync<Secao>(
    `SELECT id, coalesce((SELECT nome || ' › ' FROM ${TABELA} WHERE id = c.id_pai), '') || nome AS caminho
     FROM ${TABELA} c WHERE ${LISTADA} ORDER BY nome`,
  );

const comNome = (bd: Banco, nome: string) =>
  bd.getFirstAsync<{ id: number; _deleted: number | null }>(`SELECT id, _deleted FROM ${TABELA} WHERE nome = ?`, [
    nome,
  ]);

const AINDA_RESERVADO = 'Uma categoria com este nome foi removida há pouco. Sincronize para usar o nome de novo.';

/** False when the name is on the list already. */
export const adicionarCategoria = (bd: Banco, nome: string, pai: number | null) =>
  bd.transacao(async (tx) => {
    const igual = await comNome(tx, nome);
    if (igual?._deleted) throw new Error(AINDA_RESERVADO);
    if (igual) return false;
    const categoria = { nome, tipo: 'outros', id_pai: await paiAtual(tx, pai) };
    const id = await inserir(tx, TABELA, { ...categoria, ativo: 1, _dirty: 1 });
    await enqueueSync(tx, TABELA, id, 'create', categoria);
    return true;
  });

async function alterar(tx: Banco, id: number, valores: Registro) {
  if (Object.keys(valores).length === 0) return;
  await atualizar(tx, TABELA, id, { ...valores, _dirty: 1 });
  await enqueueSync(tx, TABELA, id, 'update', { id, ...valores });
}

/** All siblings are numbered anew: new ones have no order of their own yet. */
export const moverCategoria = (bd: Banco, categoria: number, passo: -1 | 1) =>
  bd.transacao(async (tx) => {
    const id = await idAtualDaCategoria(tx, categoria);
    const irmas = await tx.getAllAsync<{ id: number; ordem: number | null }>(
      `SELECT id, ordem FROM ${TABELA}
       WHERE ${LISTADA} AND coalesce(id_pai, 0) = (SELECT coalesce(id_pai, 0) FROM ${TABELA} WHERE id = ?) ${EM_ORDEM}`,
      [id],
    );
    const de = irmas.findIndex((irma) => irma.id === id);
    if (de < 0 || !irmas[de + passo]) return;
    irmas.splice(de + passo, 0, ...irmas.splice(de, 1));
    for (const [ordem, irma] of irmas.entries()) if ((irma.ordem ?? 0) !== ordem) await alterar(tx, irma.id, { ordem });
  });

/** Its sub-categories and the items in it stay as they are. */
export const removerCategoria = (bd: Banco, categoria: number) =>
  bd.transacao(async (tx) => {
    const id = await idAtualDaCategoria(tx, categoria);
    await atualizar(tx, TABELA, id, { ativo: 0, _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, TABELA, id, 'delete', { id });
  });

type Textos = Record<'nome' | 'descricao' | 'seo_titulo' | 'seo_slug' | 'seo_descricao', string>;
export type DadosDaCategoria = Textos & { id_pai: number | null; destaque_menu: boolean };

const temFilhas = async (bd: Banco, id: number) =>
  (await bd.getFirstAsync(`SELECT 1 FROM ${TABELA} WHERE id_pai = ? AND coalesce(_deleted, 0) = 0 LIMIT 1`, [id])) !==
  null;

/** What the editor starts from; null when the category is gone. One with sub-categories has no `pais` to choose. */
export async function abrirCategoria(bd: Banco, categoria: number) {
  const id = await idAtualDaCategoria(bd, categoria);
  const textos = ['descricao', 'seo_titulo', 'seo_slug', 'seo_descricao'].map((c) => `coalesce(${c}, '') AS ${c}`);
  const linha = await bd.getFirstAsync<Textos & Pick<Linha, 'id_pai' | 'destaque_menu'>>(
    `SELECT nome, id_pai, destaque_menu, ${textos} FROM ${TABELA} WHERE id = ?`,
    [id],
  );
  if (!linha) return null;
  const dados: DadosDaCategoria = { ...linha, id_pai: linha.id_pai || null, destaque_menu: !!linha.destaque_menu };
  if (await temFilhas(bd, id)) return { dados, pais: null };
  const pais = await bd.getAllAsync<Pick<Linha, 'id' | 'nome'>>(
    `SELECT id, nome FROM ${TABELA} WHERE ${LISTADA} AND coalesce(id_pai, 0) = 0 AND id <> ? ORDER BY nome`,
    [id],
  );
  return { dados, pais };
}

/** The address of a page, from its name. */
export const slugificar = (texto: string | null | undefined) => slugNome(texto).replaceAll(' ', '-').slice(0, 160);

const paraGuardar = (dados: DadosDaCategoria) => ({
  nome: dados.nome.trim(),
  descricao: ouNulo(dados.descricao),
  id_pai: dados.id_pai,
  destaque_menu: dados.destaque_menu,
  seo_titulo: ouNulo(dados.seo_titulo),
  seo_slug: ouNulo(dados.seo_slug),
  seo_descricao: ouNulo(dados.seo_descricao),
});

export const salvarCategoria = (bd: Banco, categoria: number, dados: DadosDaCategoria, aoAbrir: DadosDaCategoria) =>
  bd.transacao(async (tx) => {
    const id = await idAtualDaCategoria(tx, categoria);
    const linha = await tx.getFirstAsync<Pick<Linha, 'id_pai'>>(`SELECT id_pai FROM ${TABELA} WHERE id = ?`, [id]);
    if (!linha) throw new Error('Esta categoria foi removida por outra pessoa.');
    const nome = dados.nome.trim();
    const igual = await comNome(tx, nome);
    if (igual && igual.id !== id) throw new Error(igual._deleted ? AINDA_RESERVADO : `"${nome}" já está na sua lista.`);
    const valores = paraGuardar(dados);
    const seo_slug = valores.seo_slug ?? ouNulo(slugificar(nome));
    // One with sub-categories stands at the top, whatever parent it had.
    const [id_pai, paiAntes] = (await temFilhas(tx, id))
      ? [null, linha.id_pai]
      : [await paiAtual(tx, dados.id_pai), await paiAtual(tx, aoAbrir.id_pai)];
    const novos = { ...valores, seo_slug, id_pai };
    await alterar(tx, id, soMudados(TABELA, novos, { ...paraGuardar(aoAbrir), id_pai: paiAntes }));
  });

/** The names of the listed categories, trimmed and in lower case. */
export async function areasCadastradas(bd: Banco): Promise<ReadonlySet<string>> {
  const linhas = await bd.getAllAsync<{ nome: string }>(`SELECT nome FROM ${TABELA} WHERE ${LISTADA}`);
  return new Set(linhas.map(({ nome }) => nome.trim().toLowerCase()));
}

/** Makes a category of each area of work, or brings back the one of that name. What precedes a failure stays. */
export async function salvarAreas(bd: Banco, nomes: readonly string[]): Promise<void> {
  for (const nome of nomes)
    await bd.transacao(async (tx) => {
      const area = { nome, tipo: resolverTipo(nome) };
      const id = (await comNome(tx, nome))?.id ?? (await inserir(tx, TABELA, area));
      await atualizar(tx, TABELA, id, { ativo: 1, _deleted: 0, _dirty: 1 });
      await enqueueSync(tx, TABELA, id, 'create', area);
    });
}
