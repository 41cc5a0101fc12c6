/** The links between a drawing and the catalogue. */
import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { ehRegistro } from '@/core/db/linhas';
import type { MensagemDaPagina, PadroesDeMaterial, ProdutoEncontrado } from '@/engenharia/protocolo';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';
import { equipamentosDoDesenho, type Vinculo, vinculosDoDesenho } from '../vinculos';

type Item = {
  id: number;
  server_id: number | null;
  descricao: string | null;
  detalhes: string | null;
  preco: number | null;
  unidade: string | null;
  tipo: string | null;
};

export const itemPor = (bd: Banco, coluna: 'id' | 'server_id', id: unknown) =>
  bd.getFirstAsync<Item>(
    `SELECT id, server_id, descricao, detalhes, preco, unidade, tipo FROM catalogo WHERE ${coluna} = ? LIMIT 1`,
    [Number(id)],
  );

const comparavel = (texto: unknown) =>
  String(texto ?? '')
    .trim()
    .toLowerCase();

/** Older drawings kept local ids under `id_item`: the product's name tells which of the two is meant. */
async function reconhecerIdLocal(bd: Banco, vinculo: Vinculo): Promise<void> {
  if (!vinculo.id_item || vinculo.id_item_local) return;
  const temONome = async (coluna: 'id' | 'server_id') => {
    const item = await itemPor(bd, coluna, vinculo.id_item);
    return item !== null && comparavel(item.descricao) === comparavel(vinculo.produto_nome);
  };
  if ((await temONome('server_id')) || !(await temONome('id'))) return;
  vinculo.id_item_local = Number(vinculo.id_item);
  delete vinculo.id_item;
}

/** Gives the drawing's products the service's ids, as far as they have them. Tells whether that changed anything. */
export async function normalizarRefsCatalogo(bd: Banco, documento: unknown): Promise<boolean> {
  if (!ehRegistro(documento)) return false;
  let mudou = documento.refCatalogo !== 2;
  if (mudou) {
    for (const equipamento of equipamentosDoDesenho(documento)) await reconhecerIdLocal(bd, equipamento);
    Object.assign(documento, { refCatalogo: 2 });
  }
  for (const vinculo of vinculosDoDesenho(documento)) {
    const item = vinculo.id_item_local ? await itemPor(bd, 'id', vinculo.id_item_local) : null;
    if (!item?.server_id) continue;
    vinculo.id_item = item.server_id;
    delete vinculo.id_item_local;
    mudou = true;
  }
  return mudou;
}

export function buscarProdutos(bd: Banco, texto: string) {
  const { sql, params } = filtroSemAcento(['descricao', 'codigo'], texto);
  return bd.getAllAsync<ProdutoEncontrado>(
    `SELECT server_id AS id, id AS id_local, descricao AS nome FROM catalogo
     WHERE ativo = 1 AND coalesce(tipo, 'produto') = 'produto'${sql} ORDER BY descricao LIMIT 12`,
    params,
  );
}

/** The company's default product for each material. */
export async function lerPadroes(bd: Banco): Promise<PadroesDeMaterial> {
  const linhas = await bd.getAllAsync<PadroesDeMaterial[string] & { chave: string }>(
    `SELECT p.id AS chave, c.server_id AS id_item, iif(c.server_id IS NULL, p.catalogo_id, NULL) AS id_item_local,
       coalesce(p.catalogo_nome, '') AS nome
     FROM padroes_catalogo_material p LEFT JOIN catalogo c ON c.id = p.catalogo_id
     WHERE p.catalogo_id <> 0 AND coalesce(p._deleted, 0) = 0`,
  );
  return Object.fromEntries(linhas.map(({ chave, ...padrao }) => [chave, padrao]));
}

type Escolha = Partial<Omit<Extract<MensagemDaPagina, { tipo: 'salvarPadraoMaterial' }>, 'tipo'>>;

export const salvarPadraoMaterial = (bd: Banco, escolha: Escolha) =>
  bd.transacao(async (tx) => {
    const { chave, materialNome = '', catalogoId = 0, catalogoIdLocal, catalogoNome = '' } = escolha;
    const catalogo_id = Number(catalogoIdLocal) || (await itemPor(tx, 'server_id', catalogoId))?.id;
    if (!chave || !catalogo_id) return;
    await tx.runAsync(
      `INSERT OR REPLACE INTO padroes_catalogo_material (id, material_nome, catalogo_id, catalogo_nome, atualizado_em, _dirty)
       VALUES (?, ?, ?, ?, ?, 1)`,
      [chave, materialNome, catalogo_id, catalogoNome, agoraISO()],
    );
    await enqueueSync(tx, 'padroes_catalogo_material', chave, 'create', {
      material_key: chave,
      material_nome: materialNome,
      catalogo_id,
      catalogo_nome: catalogoNome,
    });
  });
