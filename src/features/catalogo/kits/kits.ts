import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, recortar } from '@/core/db/linhas';
import { type Anexo, enviarArquivos } from '@/core/session/enviarArquivos';
import { enfileirarEdicao, enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { salvarFormulario } from '@/core/sync/envio/salvarFormulario';
import { ouNulo, type TipoDeItem } from '../regras';
import { calcularPrecosKit, type ModoDePreco, type PoliticaDoKit } from './precos';

export type Kit = Required<PoliticaDoKit> & {
  id: number;
  server_id: number | null;
  nome: string | null;
  descricao: string | null;
  /** The section of a quote that its components enter. */
  tipo: string;
  imagem_path: string | null;
  atualizado_em: string | null;
};

/** With the price and the cost that its catalogue item has today. */
export type Componente = {
  id: number;
  kit_id: number;
  catalogo_id: number | null;
  descricao: string;
  quantidade: number;
  preco_unit: number | null;
  unidade: string;
  tipo: string;
  modo_preco: ModoDePreco | null;
  desconto_percent: number | null;
  preco_catalogo: number | null;
  custo_catalogo: number | null;
};

const KITS = `SELECT id, server_id, nome, descricao, coalesce(tipo, 'servico') AS tipo, markup_percent, preco_fixo_total,
  imagem_path, atualizado_em FROM kits`;

const COMPONENTES = `
  SELECT k.id, k.kit_id, k.catalogo_id, coalesce(k.descricao, '') AS descricao, coalesce(k.quantidade, 1) AS quantidade,
    k.preco_unit, coalesce(k.unidade, 'un') AS unidade, coalesce(c.tipo, k.tipo, 'servico') AS tipo, k.modo_preco,
    k.desconto_percent, c.preco AS preco_catalogo, c.custo AS custo_catalogo
  FROM kit_itens k LEFT JOIN catalogo c ON c.id = k.catalogo_id`;

export const buscarKit = (bd: Banco, id: number) => bd.getFirstAsync<Kit>(`${KITS} WHERE id = ?`, [id]);

export const componentesDoKit = (bd: Banco, kitId: number) =>
  bd.getAllAsync<Componente>(`${COMPONENTES} WHERE k.kit_id = ? ORDER BY k.id`, [kitId]);

/** All kits by name, each with the number of its components and today's total. */
export async function listarKits(bd: Banco) {
  const kits = await bd.getAllAsync<Kit>(`${KITS} ORDER BY nome`);
  const porKit = new Map<number, Componente[]>(kits.map(({ id }) => [id, []]));
  for (const componente of await bd.getAllAsync<Componente>(`${COMPONENTES} ORDER BY k.id`))
    porKit.get(componente.kit_id)?.push(componente);
  return kits.map((kit) => {
    const componentes = porKit.get(kit.id) ?? [];
    const { total, politica } = calcularPrecosKit(kit, componentes);
    return { ...kit, itens: componentes.length, total, politica };
  });
}

export type KitDaLista = Awaited<ReturnType<typeof listarKits>>[number];

export type Cabecalho = { nome: string; descricao: string; tipo: TipoDeItem };

const paraGuardar = ({ nome, descricao, tipo }: Cabecalho) => ({
  nome: nome.trim(),
  descricao: ouNulo(descricao),
  tipo,
});

export const criarKit = (bd: Banco, cabecalho: Cabecalho, empresaId: number) =>
  bd.transacao(async (tx) => {
    const kit = paraGuardar(cabecalho);
    const id = await inserir(tx, 'kits', { ...kit, empresa_id: empresaId, atualizado_em: agoraISO(), _dirty: 1 });
    await enqueueSync(tx, 'kits', id, 'create', kit);
    return id;
  });

async function exigirKit(tx: Banco, id: number): Promise<Kit> {
  const kit = await buscarKit(tx, id);
  if (!kit) throw new Error('Kit não encontrado.');
  return kit;
}

/** Those who may not see values leave the prices out: the stored ones stay. */
export type CabecalhoComPrecos = Cabecalho & PoliticaDoKit;

const comPrecos = ({ markup_percent, preco_fixo_total, ...cabecalho }: CabecalhoComPrecos) => ({
  ...paraGuardar(cabecalho),
  ...(markup_percent !== undefined && { markup_percent }),
  ...(preco_fixo_total !== undefined && { preco_fixo_total }),
});

/** Prices that stay as they were are left out, too: a colleague may have set others since. */
export const salvarCabecalho = (bd: Banco, id: number, kit: CabecalhoComPrecos, aoAbrir: CabecalhoComPrecos) =>
  bd.transacao(async (tx) => {
    await exigirKit(tx, id);
    const antes = comPrecos(aoAbrir);
    const novos = { ...paraGuardar(kit), ...soMudados('kits', comPrecos(kit), antes) };
    if (await salvarFormulario(tx, 'kits', id, novos, antes))
      await atualizar(tx, 'kits', id, { atualizado_em: agoraISO() });
  });

type DoCatalogo = { id: number; descricao: string; preco: number | null; unidade: string | null; tipo: string | null };

/** Adds one of this item. The first component decides where the kit enters a quote: that is returned, else null. */
export const adicionarItem = (bd: Banco, kitId: number, item: DoCatalogo, podeVerValores: boolean) =>
  bd.transacao(async (tx): Promise<TipoDeItem | null> => {
    const kit = await exigirKit(tx, kitId);
    const tipo = item.tipo === 'produto' ? 'produto' : 'servico';
    const primeiro = !(await tx.getFirstAsync('SELECT 1 FROM kit_itens WHERE kit_id = ? LIMIT 1', [kitId]));
    if (primeiro) await salvarFormulario(tx, 'kits', kitId, { ...recortar(kit, ['nome', 'descricao']), tipo }, kit);
    const { descricao } = item;
    const preco_unit = item.preco ?? 0;
    const unidade = item.unidade || 'un';
    const componente = { kit_id: kitId, catalogo_id: item.id, descricao, quantidade: 1, preco_unit, unidade, tipo };
    const id = await inserir(tx, 'kit_itens', { ...componente, _dirty: 1 });
    const doCatalogo = await tx.getFirstAsync<{ server_id: number | null }>(
      'SELECT server_id FROM catalogo WHERE id = ?',
      [item.id],
    );
    await enqueueSync(tx, 'kit_itens', id, 'create', {
      ...(kit.server_id ? { kit_id: kit.server_id } : { kit_local_id: kitId }),
      ...(doCatalogo?.server_id ? { catalogo_id: doCatalogo.server_id } : { catalogo_local_id: item.id }),
      descricao,
      quantidade: 1,
      ...(podeVerValores && { preco_unit }),
      unidade,
    });
    return primeiro ? tipo : null;
  });

export type AjusteDoComponente = { modo_preco?: ModoDePreco } & Partial<
  Record<'quantidade' | 'desconto_percent' | 'preco_unit', number>
>;

/** Called at every digit: transactions run in the order of their calls, so the last one typed stays. */
export const alterarItem = (bd: Banco, id: number, ajuste: AjusteDoComponente) =>
  bd.transacao(async (tx) => {
    if (!(await tx.getFirstAsync('SELECT 1 FROM kit_itens WHERE id = ?', [id])))
      throw new Error('Este item não faz mais parte do kit.');
    await atualizar(tx, 'kit_itens', id, { ...ajuste, _dirty: 1 });
    await enfileirarEdicao(tx, 'kit_itens', id, ajuste);
  });

export const removerItem = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    await enfileirarExclusao(tx, 'kit_itens', id);
    await tx.runAsync('DELETE FROM kit_itens WHERE id = ?', [id]);
  });

/** The service deletes the components with their kit, so what they still had to send has nowhere to go. */
export const excluirKit = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    await tx.runAsync(
      `DELETE FROM sync_queue
       WHERE entidade = 'kit_itens' AND entidade_id IN (SELECT id FROM kit_itens WHERE kit_id = ?)`,
      [id],
    );
    await enfileirarExclusao(tx, 'kits', id);
    await tx.runAsync('DELETE FROM kit_itens WHERE kit_id = ?', [id]);
    await tx.runAsync('DELETE FROM kits WHERE id = ?', [id]);
  });

const COPIADOS = ['catalogo_id', 'descricao', 'quantidade', 'preco_unit', 'unidade', 'desconto_percent'];

/** Copies the kit as it is stored, prices included. Gives the copy's id. */
export const duplicarKit = (bd: Banco, id: number, empresaId: number) =>
  bd.transacao(async (tx) => {
    const origem = await exigirKit(tx, id);
    const kit = {
      nome: `${origem.nome?.trim() ?? ''} (cópia)`.slice(0, 160),
      ...recortar(origem, ['descricao', 'tipo', 'markup_percent', 'preco_fixo_total']),
    };
    const daqui = { imagem_path: origem.imagem_path, empresa_id: empresaId, atualizado_em: agoraISO(), _dirty: 1 };
    const copia = await inserir(tx, 'kits', { ...kit, ...daqui });
    await enqueueSync(tx, 'kits', copia, 'create', kit);
    for (const original of await componentesDoKit(tx, id)) {
      const componente = { ...recortar(original, COPIADOS), modo_preco: original.modo_preco ?? 'catalogo' };
      const novo = await inserir(tx, 'kit_itens', { ...componente, kit_id: copia, tipo: original.tipo, _dirty: 1 });
      await enqueueSync(tx, 'kit_itens', novo, 'create', { kit_local_id: copia, ...componente });
    }
    return copia;
  });

/** Needs the network. The service knows the image then: nothing is queued. */
export async function enviarImagemDoKit(bd: Banco, id: number, serverId: number, imagem: Omit<Anexo, 'campo'>) {
  const anexo = { ...imagem, campo: 'foto', nome: imagem.nome || 'kit.jpg' };
  const { imagem_path } = await enviarArquivos<{ imagem_path?: string }>(`/kits/${serverId}/imagem`, anexo);
  if (imagem_path) await atualizar(bd, 'kits', id, { imagem_path });
}
