// The stored lines. Those of a quote that the service does not know yet travel inside it, as a whole list.
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { api } from '@/core/session/api';
import { enfileirarEdicao, enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { linhaDoItem, payloadDoItem, salvarItensComMerge } from '@/negocio/orcamentos/itens';
import { seguir, seguirId } from '../estado/orcamento';
import type { Orcamento } from '../formulario';
import { conteudoDe, type Item, itemDaLinha, type LinhaGuardada } from './item';

const TABELA = 'orcamento_itens';

export const lerLinhas = (bd: Banco, orcamentoId: number) =>
  bd.getAllAsync<LinhaGuardada>(
    `SELECT * FROM ${TABELA} WHERE orcamento_id = ? AND coalesce(_deleted, 0) = 0 ORDER BY ordem, id`,
    [orcamentoId],
  );

/** As an offer has, also on an unsent quote. */
const CRIACAO_PROPRIA = `SELECT entidade_id FROM sync_queue WHERE entidade = '${TABELA}' AND operacao = 'create'`;

const viajaSozinha = async (tx: Banco, orcamento: Orcamento, id: number) =>
  Boolean(orcamento.server_id || (await tx.getFirstAsync(`${CRIACAO_PROPRIA} AND entidade_id = ?`, [id])));

/** What a queued change of this quote carries of its lines. */
export async function itensEmbutidos(tx: Banco, { id, server_id }: Orcamento) {
  if (server_id) return {};
  const linhas = await tx.getAllAsync<Registro>(
    `SELECT * FROM ${TABELA} WHERE orcamento_id = ? AND id NOT IN (${CRIACAO_PROPRIA}) ORDER BY ordem, id`,
    [id],
  );
  return { itens: linhas.map((linha) => ({ local_id: linha.id, ...payloadDoItem(linha) })) };
}

const linhaDe = async (tx: Banco, { db_id, server_id }: Item) =>
  db_id ? seguir<LinhaGuardada>(tx, TABELA, { id: db_id, server_id }) : null;

/** The line with the ids that hold now. A version that was deleted leaves its lines to all. */
async function emDia(tx: Banco, item: Item): Promise<Item> {
  const linha = await linhaDe(tx, item);
  const versao = item.pacote_id ? await seguir(tx, 'orcamento_pacotes', { id: item.pacote_id }) : null;
  const catalogo_id = await seguirId(tx, 'catalogo', item.catalogo_id);
  return { ...item, db_id: linha?.id, server_id: linha?.server_id, catalogo_id, pacote_id: versao?.id ?? null };
}

async function escrever(tx: Banco, orcamento: Orcamento, item: Item, ordem: number): Promise<Item> {
  const linha = linhaDoItem(item, ordem);
  const { db_id } = item;
  if (db_id) {
    await atualizar(tx, TABELA, db_id, linha);
    if (await viajaSozinha(tx, orcamento, db_id)) await enfileirarEdicao(tx, TABELA, db_id, payloadDoItem(linha));
    return item;
  }
  const id = await inserir(tx, TABELA, { ...linha, orcamento_id: orcamento.id });
  if (orcamento.server_id)
    await enqueueSync(tx, TABELA, id, 'create', { id_orcamento: orcamento.server_id, ...payloadDoItem(linha) });
  return { ...item, db_id: id, server_id: null };
}

async function apagar(tx: Banco, orcamento: Orcamento, id: number) {
  if (await viajaSozinha(tx, orcamento, id)) await enfileirarExclusao(tx, TABELA, id);
  await tx.runAsync(`DELETE FROM ${TABELA} WHERE id = ?`, [id]);
}

/** The places of these lines. Each keeps its own, and new ones come last, unless somebody moved one. */
function lugares(itens: readonly Item[], linhas: readonly LinhaGuardada[]): number[] {
  const antes = linhas.filter(({ id }) => itens.some(({ db_id }) => db_id === id));
  const naOrdem = antes.every(({ id }, i) => itens[i]?.db_id === id);
  const ultima = linhas.at(-1)?.ordem ?? -1;
  return itens.map((_, i) => (naOrdem ? (antes[i]?.ordem ?? ultima + 1 + i - antes.length) : i));
}

/** Makes these the quote's lines. Those that are stored like this already are left alone: a colleague may have changed them. */
export async function salvarLinhas(tx: Banco, orcamento: Orcamento, itens: readonly Item[]): Promise<Item[]> {
  const linhas = await lerLinhas(tx, orcamento.id);
  const atuais: Item[] = [];
  for (const item of itens) atuais.push(await emDia(tx, item));
  const ordens = lugares(atuais, linhas);
  const mudados = atuais.flatMap((item, i) => {
    const [linha, ordem = i] = [linhas.find(({ id }) => id === item.db_id), ordens[i]];
    const igual = linha?.ordem === ordem && conteudoDe(itemDaLinha(linha)) === conteudoDe(item);
    return igual ? [] : { ...item, ordem };
  });
  const removidos = linhas.flatMap(({ id }) => (atuais.some(({ db_id }) => db_id === id) ? [] : id));
  const salvos: Item[] = [];
  if (orcamento.server_id) salvos.push(...(await salvarItensComMerge(tx, orcamento.id, mudados, removidos)));
  else {
    for (const id of removidos) await apagar(tx, orcamento, id);
    for (const { ordem, ...item } of mudados) salvos.push(await escrever(tx, orcamento, item, ordem));
  }
  return atuais.map((item) => {
    const { db_id, server_id } = salvos.find(({ _key }) => _key === item._key) ?? item;
    return { ...item, db_id, server_id };
  });
}

/** Stores one line ahead of the quote's save. A new line of an unsent quote waits for that save. */
export async function gravarLinha(tx: Banco, orcamento: Orcamento, item: Item): Promise<Item> {
  const atual = await emDia(tx, item);
  if (!atual.db_id && !orcamento.server_id) return atual;
  const linhas = await lerLinhas(tx, orcamento.id);
  const ordem = linhas.find(({ id }) => id === atual.db_id)?.ordem ?? (linhas.at(-1)?.ordem ?? -1) + 1;
  return escrever(tx, orcamento, atual, ordem);
}

/** Takes back what was stored ahead of a save that never came. */
export async function reporLinhas(
  tx: Banco,
  orcamento: Orcamento,
  gravados: Iterable<Item>,
  antes: readonly LinhaGuardada[],
) {
  for (const item of gravados) {
    const linha = await linhaDe(tx, item);
    if (!linha) continue;
    const original = antes.find(({ id, server_id }) => id === linha.id || (server_id && server_id === linha.server_id));
    if (original) await escrever(tx, orcamento, await emDia(tx, itemDaLinha(original)), original.ordem);
    else await apagar(tx, orcamento, linha.id);
  }
}

/** Puts a stored line into a version, or into all of them. What else was typed into it stays unsaved. */
export async function moverLinha(tx: Banco, orcamento: Orcamento, item: Item, pacote_id: number | null) {
  const linha = await linhaDe(tx, item);
  if (!linha) return;
  await escrever(tx, orcamento, await emDia(tx, { ...itemDaLinha(linha), pacote_id }), linha.ordem);
}

/** Tells the service of a move at once, in place of the queued change, where it knows all three and nothing else waits. */
export async function adiantarMudanca(bd: Banco, id: number): Promise<void> {
  const mudanca = await bd.getFirstAsync<Record<'entrada' | 'orcamento' | 'item' | 'versao', number>>(
    `SELECT min(f.id) AS entrada, o.server_id AS orcamento, i.server_id AS item, coalesce(v.server_id, 0) AS versao
       FROM ${TABELA} i JOIN orcamentos o ON o.id = i.orcamento_id LEFT JOIN orcamento_pacotes v ON v.id = i.pacote_id
       JOIN sync_queue f ON f.entidade = '${TABELA}' AND f.entidade_id = i.id
      WHERE i.id = ? AND i.server_id AND o.server_id AND (i.pacote_id IS NULL OR v.server_id)
      GROUP BY i.id HAVING count(*) = 1`,
    [id],
  );
  if (!mudanca) return;
  await api.post(`/orcamentos/${mudanca.orcamento}/itens/${mudanca.item}/pacote`, { pacote_id: mudanca.versao });
  await bd.transacao(async (tx) => {
    await tx.runAsync('DELETE FROM sync_queue WHERE id = ? AND coalesce(enviado, 0) = 0', [mudanca.entrada]);
    await confirmarRegistroEnviado(tx, TABELA, id);
  });
}
