import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { chaveDoUltimoId, PRIMEIRO_ID_DAQUI, sqlNovoId } from '@/core/db/ids';
import { atualizar, ehRegistro, type Registro, recortar } from '@/core/db/linhas';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { type Entrada, ITENS_EMBUTIDOS, SO_NESTE_APARELHO } from '@/core/sync/envio/payload';
import { apagarSenhaPendente } from '@/core/sync/envio/senhaPendente';
import { chaveDeDescartado } from '@/core/sync/nomes/anotacoes';
import { confirmarRegistroEnviado, temNome, trocarIdLocal } from '@/core/sync/nomes/identidade';
import { lerPayload, quemNomeia } from '@/core/sync/nomes/referencias';
import { REGISTROS } from '@/registros/todos';
import { desfazerApagamentoLocal, pedirTudo, soltar } from './falhas';

export const MAXIMO_A_RECONCILIAR = 200;

/**
 * Quotes (service ids) that the pull under way may not bring whole: something of theirs could not be stored, or was
 * given up here meanwhile. The next one asks for them.
 */
export const orcamentosIncompletos = new Set<number>();
aoEncerrarSessao(() => orcamentosIncompletos.clear());

const RECONCILIAR = 'orc_reconciliar';
const aReconciliar = async (bd: Banco) => ((await configGet(bd, RECONCILIAR)) ?? '').split(',').filter(Boolean);

/** The next pull that begins brings this quote (service id) whole. */
export async function pedirOrcamento(tx: Banco, servico: number): Promise<void> {
  const ids = new Set([...(await aReconciliar(tx)), String(servico)]);
  await configSet(tx, RECONCILIAR, [...ids].slice(0, MAXIMO_A_RECONCILIAR).join());
  orcamentosIncompletos.add(servico);
}

/** Whether a pull still has to bring this quote whole. */
export const esperaOrcamento = async (bd: Banco, servico: number) => (await aReconciliar(bd)).includes(String(servico));

/** The next pull brings this quote whole, over what was changed here. */
async function reconciliar(tx: Banco, orcamento: { id: number; server_id: number }) {
  await atualizar(tx, 'orcamentos', orcamento.id, { _dirty: 0, _deleted: 0 });
  await pedirOrcamento(tx, orcamento.server_id);
}

async function orcamentoDa(tx: Banco, { entidade, entidade_id }: Entrada, dados: Registro) {
  const id = entidade === 'orcamentos' ? entidade_id : Number(dados.orcamento_id ?? dados.id_orcamento);
  return tx.getFirstAsync<{ id: number; server_id: number | null }>(
    `SELECT id, server_id FROM orcamentos o WHERE (id = $id OR server_id = $id)
       AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'orcamentos')
     ORDER BY ${entidade === 'orcamentos' ? 'id' : 'server_id'} = $id DESC LIMIT 1`,
    { $id: id || 0 },
  );
}

/** Puts back the values that an edit started from, but for those that a later edit changed again. */
async function restaurar(tx: Banco, { id, entidade, entidade_id }: Entrada, dados: Registro) {
  const base = dados._os_base ?? dados._base;
  if (!ehRegistro(base)) return;
  const depois = await tx.getAllAsync<{ payload: string }>(
    'SELECT payload FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND id > ?',
    [entidade, entidade_id, id],
  );
  const mudadas = new Set(depois.flatMap(({ payload }) => Object.keys(lerPayload(payload))));
  const { refs = {} } = REGISTROS[entidade]?.identidade ?? {};
  // In references, the base of a conflict holds the service's ids, which only some tables have for their own.
  const deLa = (coluna: string) => temColuna(refs[coluna] ?? '', 'server_id');
  const colunas = Object.keys(base).filter((c) => temColuna(entidade, c) && !mudadas.has(c) && !deLa(c));
  if (colunas.length > 0) await atualizar(tx, entidade, entidade_id, recortar(base, colunas));
}

const marcarDescartado = (tx: Banco, tabela: string, id: number) => configSet(tx, chaveDeDescartado(tabela, id), '1');

/**
 * Where records name such a row, with the name beside it that goes too: nobody can be given what belongs to a colleague
 * whom the service does not take. What is for such a client keeps his name.
 */
const NOMEIAM: Readonly<Record<string, readonly (readonly [tabela: string, coluna: string, nome?: string])[]>> = {
  usuarios: [
    ['clientes', 'vendedor_id', 'vendedor_nome'],
    ['orcamentos', 'usuario_criador_id', 'usuario_criador_nome'],
  ],
  clientes: [
    ['orcamentos', 'cliente_id'],
    ['os', 'cliente_id'],
    ['recibos', 'cliente_id'],
    ['agenda_visitas', 'cliente_id'],
    ['agenda_compromissos', 'cliente_id'],
  ],
};

/** These records go without what the service does not take. */
async function soltarQuemNomeia(tx: Banco, entidade: string, id: number): Promise<void> {
  for (const [tabela, coluna, nome] of NOMEIAM[entidade] ?? []) {
    const semNome = nome ? `, ${nome} = NULL` : '';
    await tx.runAsync(`UPDATE ${tabela} SET ${coluna} = NULL${semNome} WHERE ${coluna} = ?`, [id]);
    await tx.runAsync(
      `UPDATE sync_queue SET payload = json_set(payload, '$.${coluna}', NULL)
       WHERE entidade = ? AND json_valid(payload) AND payload ->> '${coluna}' = ?`,
      [tabela, id],
    );
  }
}

/** Nobody signs in as such a user, and such an entry would still count in this phone's balance. */
const SEM_VALOR_AQUI = ['usuarios', 'lancamentos'];

/**
 * A record whose creation is given up stays on this phone alone: its later changes have nowhere to go, and the user
 * decides about what else names it. Its id must not pass for one of the service's.
 */
async function isolar(tx: Banco, entidade: string, id: number): Promise<number> {
  await tx.runAsync('DELETE FROM sync_queue WHERE entidade = ? AND entidade_id = ?', [entidade, id]);
  let local = id;
  if (id > 0 && id < PRIMEIRO_ID_DAQUI) {
    const novo = await tx.getFirstAsync<{ id: number }>(`SELECT ${sqlNovoId(entidade)} AS id`);
    local = novo?.id ?? id;
    await trocarIdLocal(tx, entidade, id, local);
    await configSet(tx, chaveDoUltimoId(entidade), String(local));
  }
  await marcarDescartado(tx, entidade, local);
  await soltarQuemNomeia(tx, entidade, local);
  if (SEM_VALOR_AQUI.includes(entidade)) await tx.runAsync(`DELETE FROM ${entidade} WHERE id = ?`, [local]);
  await tx.runAsync(
    'UPDATE sync_queue SET falha_permanente = 1, erro_msg = ? WHERE id IN (SELECT value FROM json_each(?))',
    [SO_NESTE_APARELHO, JSON.stringify(await quemNomeia(tx, entidade, local))],
  );
  return local;
}

const itensEmbutidos = async (tx: Banco) =>
  (await tx.getAllAsync<{ item: number }>(`${ITENS_EMBUTIDOS} AND item IS NOT NULL`)).map(({ item }) => item);

/** The service has not named the item: so its row says, or the deletion that took its row. */
const ITEM_SEM_NOME = `SELECT 1 FROM orcamento_itens WHERE id = $id AND server_id IS NULL UNION ALL
  SELECT 1 FROM sync_queue
  WHERE entidade = 'orcamento_itens' AND entidade_id = $id AND operacao = 'delete' AND payload ->> 'id' = $id`;

/** Of these items, those that no change of their quote carries any more are given up too: the next pull takes them away. */
async function soltarItens(tx: Banco, itens: readonly number[]): Promise<void> {
  const restam = new Set(await itensEmbutidos(tx));
  for (const id of new Set(itens)) {
    if (restam.has(id)) continue;
    if (await tx.getFirstAsync(ITEM_SEM_NOME, { $id: id })) await marcarDescartado(tx, 'orcamento_itens', id);
    await confirmarRegistroEnviado(tx, 'orcamento_itens', id);
  }
}

/** Gives up what follows from a queued change (`_segue`). */
export async function desfazerSeguidoras(tx: Banco, id: number): Promise<void> {
  const seguidoras = await tx.getAllAsync<{ id: number }>(
    "SELECT id FROM sync_queue WHERE json_valid(payload) AND payload ->> '_segue' = ? ORDER BY id DESC",
    [id],
  );
  for (const seguidora of seguidoras) await descartarFalhaPermanente(tx, seguidora.id);
}

/** These need not come along with a quote that is asked for whole. */
const FORA_DO_ORCAMENTO = ['orcamento_config', 'orcamento_agendamentos'];

/** Gives up one queued change for good. The service's state of the record comes back with the next pull. */
export async function descartarFalhaPermanente(bd: Banco, id: number): Promise<void> {
  const entrada = await bd.getFirstAsync<Entrada>(
    'SELECT id, entidade, entidade_id, operacao, payload FROM sync_queue WHERE id = ?',
    [id],
  );
  if (!entrada) return;
  const { entidade, entidade_id, operacao } = entrada;
  const dados = lerPayload(entrada.payload);
  await bd.transacao(async (tx) => {
    const embutidos = await itensEmbutidos(tx);
    await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
    await soltar(tx, id);
    let local = entidade_id;
    if (REGISTROS[entidade]?.identidade && temColuna(entidade, 'id')) {
      if (operacao === 'update') await restaurar(tx, entrada, dados);
      if (operacao === 'delete') await desfazerApagamentoLocal(tx, entidade, entidade_id);
      if (operacao === 'create' && !(await temNome(tx, entidade, entidade_id)))
        local = await isolar(tx, entidade, entidade_id);
    }
    await confirmarRegistroEnviado(tx, entidade, local);
    await desfazerSeguidoras(tx, id);
    await soltarItens(tx, embutidos);
    const orcamento = entidade.startsWith('orcamento') ? await orcamentoDa(tx, entrada, dados) : null;
    if (orcamento?.server_id) await reconciliar(tx, { id: orcamento.id, server_id: orcamento.server_id });
    if (!orcamento?.server_id || FORA_DO_ORCAMENTO.includes(entidade)) await pedirTudo(tx);
  });
  if (entidade === 'usuarios' && operacao === 'create') await apagarSenhaPendente(entidade_id);
}
