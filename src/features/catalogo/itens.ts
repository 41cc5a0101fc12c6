import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir, type Registro, recortar } from '@/core/db/linhas';
import { quantidadeDigitada } from '@/core/numeros';
import type { catalogo } from '@/registros/catalogo';
import type { LinhaDe } from '@/registros/declaracao';
import { type DadosDoItem, valoresDoItem } from './formulario';
import { especificacoesDoItem } from './item/partes';

/** A product or a service. Its money is empty for those who may not see values. */
export type Item = LinhaDe<typeof catalogo.catalogo>;

/** Who changes the catalogue. */
export type Autor = { empresaId: number; podeVerValores: boolean };

export const buscarItem = (bd: Banco, id: number) =>
  bd.getFirstAsync<Item>('SELECT * FROM catalogo WHERE id = ?', [id]);

/** The active item of this type that has the name already. */
export async function acharHomonimo(bd: Banco, { tipo, descricao }: Pick<DadosDoItem, 'tipo' | 'descricao'>) {
  const item = await bd.getFirstAsync<{ id: number }>(
    'SELECT id FROM catalogo WHERE tipo = ? AND ativo = 1 AND LOWER(TRIM(descricao)) = LOWER(TRIM(?)) LIMIT 1',
    [tipo, descricao],
  );
  return item?.id ?? null;
}

const VALORES = new Set(['preco', 'custo', 'markup_percent', 'preco_promocional', 'preco_fixo_total']);

/** People who may not see prices must not overwrite them either. */
export const payloadValoresCatalogo = (payload: Registro, podeVerValores: boolean): Registro =>
  podeVerValores ? payload : Object.fromEntries(Object.entries(payload).filter(([campo]) => !VALORES.has(campo)));

/** Stores a new item with these columns and queues its creation. Gives its id. */
export const inserirItem = (bd: Banco, item: Registro, { empresaId, podeVerValores }: Autor) =>
  bd.transacao(async (tx) => {
    const id = await inserir(tx, 'catalogo', { ...item, empresa_id: empresaId, atualizado_em: agoraISO(), _dirty: 1 });
    const criacao = { sync_chave: novaSyncChave('catalogo'), ...item };
    await enqueueSync(tx, 'catalogo', id, 'create', payloadValoresCatalogo(criacao, podeVerValores));
    return id;
  });

/** What both a new item and a copy begin with. */
const BASICOS = [
  'tipo',
  'descricao_longa',
  'detalhes',
  'marca',
  'garantia_texto',
  'termos_busca',
  'unidade',
  'preco',
  'custo',
  'markup_percent',
  'categoria',
  'fornecedor',
];

export function criarItem(bd: Banco, dados: DadosDoItem, autor: Autor): Promise<number> {
  const valores = valoresDoItem(dados);
  const emEstoque = (texto: string) => (dados.tipo === 'produto' ? (quantidadeDigitada(texto) ?? 0) : 0);
  const item = {
    ...recortar(valores, [...BASICOS, 'descricao', 'codigo', 'ativo']),
    garantia_meses: Number.parseInt(dados.garantia_meses, 10) || null,
    estoque_atual: emEstoque(dados.estoque_atual),
    estoque_minimo: emEstoque(dados.estoque_minimo),
  };
  return inserirItem(bd, item, autor);
}

const FICHA = ['garantia_meses', 'video_url', 'peso_kg', 'largura_cm', 'altura_cm', 'profundidade_cm'];

/** An inactive copy with the prices and the specifications, without code, stock or photos. Gives its id. */
export const duplicarItemCatalogo = (bd: Banco, id: number, empresaId: number) =>
  bd.transacao(async (tx) => {
    const origem = await buscarItem(tx, id);
    if (!origem) throw new Error('Item não encontrado.');
    const item = {
      ...recortar(origem, [...BASICOS, ...FICHA]),
      descricao: `${origem.descricao?.trim() ?? ''} (cópia)`.slice(0, 200),
      codigo: null,
      controla_estoque: origem.controla_estoque ?? 1,
      ativo: 0,
      estoque_atual: 0,
      estoque_minimo: origem.estoque_minimo ?? 0,
    };
    const copia = await inserirItem(tx, item, { empresaId, podeVerValores: true });
    for (const { chave, valor, ordem } of await especificacoesDoItem(tx, id)) {
      const spec = { catalogo_id: copia, chave, valor, ordem };
      const nova = await inserir(tx, 'catalogo_specs', { ...spec, empresa_id: empresaId, _dirty: 1 });
      await enqueueSync(tx, 'catalogo_specs', nova, 'create', spec);
    }
    return copia;
  });

export const ativarItem = (bd: Banco, id: number, ligado: boolean) =>
  bd.transacao(async (tx) => {
    const ativo = Number(ligado);
    await atualizar(tx, 'catalogo', id, { ativo, atualizado_em: agoraISO(), _dirty: 1 });
    await enqueueSync(tx, 'catalogo', id, 'update', { ativo });
  });

/** The row stays, for the quotes and movements that name it. */
export const arquivarItem = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    await atualizar(tx, 'catalogo', id, { ativo: 0, _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, 'catalogo', id, 'delete', {});
  });

/** The service knows the cover already: nothing is queued. */
export const guardarCapa = (bd: Banco, id: number, url: string | null) =>
  atualizar(bd, 'catalogo', id, { imagem_url: url });
