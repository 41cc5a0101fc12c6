import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { ehIdDaqui } from '@/core/db/ids';
import { atualizar, citar, type Registro, recortar } from '@/core/db/linhas';
import { paiDe } from '@/core/sync/chegada/gravacao';
import { REGISTROS } from '@/registros/todos';
import { chaveDeDescartado, chaveDeSemNome } from './anotacoes';
import { nomearNaFila, nomearNosPayloads, reapontarPayloads } from './referencias';

/** Rows that the service confirmed while a pull's answer was on its way: that answer does not know the change yet. */
let confirmados = new Map<string, Set<number>>();

/** A pull begins: from here on, confirmed rows are remembered. */
export function acompanharConfirmacoes(): ReadonlyMap<string, ReadonlySet<number>> {
  confirmados = new Map();
  return confirmados;
}

// A stock movement also changes its item.
const MOVIMENTOS = `SELECT CAST(payload ->> 'catalogo_id' AS INTEGER) FROM sync_queue
  WHERE entidade = 'catalogo_movimentacoes' AND json_valid(payload)`;

/** The marks of these rows follow the queue: each stays while a change of its row waits there. */
export async function confirmarRegistrosEnviados(bd: Banco, tabela: string, ids: readonly number[]): Promise<void> {
  if (!/^[a-z_]+(2d)?$/.test(tabela)) throw new Error('Entidade invalida');
  if (!temColuna(tabela, '_dirty')) return;
  const chave = temColuna(tabela, 'id') ? 'id' : 'orcamento_id';
  const naFila = `SELECT entidade_id FROM sync_queue WHERE entidade = '${tabela}'`;
  await bd.runAsync(
    `UPDATE ${citar(tabela)} SET _dirty = ${chave} IN (${naFila}${tabela === 'catalogo' ? ` UNION ${MOVIMENTOS}` : ''})
     WHERE ${chave} IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(ids)],
  );
  for (const sql of REGISTROS[tabela]?.identidade?.aoConfirmar ?? [])
    for (const id of ids) await bd.runAsync(sql, { $local: id });
  const seus = confirmados.get(tabela) ?? new Set();
  for (const id of ids) seus.add(id);
  confirmados.set(tabela, seus);
  if (tabela !== 'catalogo_movimentacoes') return;
  const movimentos = await bd.getAllAsync<{ item: number }>(
    'SELECT DISTINCT catalogo_id AS item FROM catalogo_movimentacoes WHERE id IN (SELECT value FROM json_each(?))',
    [JSON.stringify(ids)],
  );
  const itens = movimentos.map(({ item }) => item);
  if (itens.length > 0) await confirmarRegistrosEnviados(bd, 'catalogo', itens);
}

export const confirmarRegistroEnviado = (bd: Banco, tabela: string, id: number) =>
  confirmarRegistrosEnviados(bd, tabela, [id]);

/** Points everything that names a record by its local id at another one: rows, queued changes and unsaved texts. */
async function reapontar(tx: Banco, alvo: string, de: number, para: number): Promise<void> {
  for (const [tabela, { identidade }] of Object.entries(REGISTROS))
    for (const [coluna, outra] of Object.entries(identidade?.refs ?? {})) {
      if (outra !== alvo) continue;
      // Where only one row may name the record, the one that is there already stays.
      await tx.runAsync(`UPDATE OR IGNORE ${citar(tabela)} SET ${citar(coluna)} = ? WHERE ${citar(coluna)} = ?`, [
        para,
        de,
      ]);
      await tx.runAsync(`DELETE FROM ${citar(tabela)} WHERE ${citar(coluna)} = ?`, [de]);
    }
  await tx.runAsync('UPDATE sync_queue SET entidade_id = ? WHERE entidade = ? AND entidade_id = ?', [para, alvo, de]);
  await reapontarPayloads(tx, alvo, de, para);
  for (const prefixo of REGISTROS[alvo]?.identidade?.rascunhos ?? [])
    await tx.runAsync(
      `UPDATE OR IGNORE app_config SET chave = substr(chave, 1, length(chave) - length($de)) || $para
       WHERE chave GLOB '${prefixo}*' AND chave GLOB '*:' || $de`,
      { $de: String(de), $para: String(para) },
    );
}

/** Gives a row another local id, and with it everything that names the row. */
export async function trocarIdLocal(tx: Banco, tabela: string, de: number, para: number): Promise<void> {
  await tx.runAsync(`UPDATE ${citar(tabela)} SET id = ? WHERE id = ?`, [para, de]);
  await reapontar(tx, tabela, de, para);
}

const FEITA_NA_COPIA = 'feita_na_copia:';

/**
 * SQL for the row in which the queued change `f` was made. For one that came from a copy, that is still the copy:
 * its `op_id` must not change, and it typed over nothing in the row that it has now.
 */
export const LINHA_DE_ORIGEM = `coalesce(
  (SELECT CAST(valor AS INTEGER) FROM app_config WHERE chave = '${FEITA_NA_COPIA}' || f.id), f.entidade_id)`;

/** These queued changes of a row are about to get another one. */
const lembrarOrigem = (tx: Banco, tabela: string, id: number, quais = 'true') =>
  tx.runAsync(
    `INSERT OR IGNORE INTO app_config (chave, valor)
     SELECT '${FEITA_NA_COPIA}' || id, entidade_id FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND ${quais}`,
    [tabela, id],
  );

/** The row made here takes over all that hangs on its copy. */
async function herdarDaCopia(tx: Banco, tabela: string, copia: number, id: number): Promise<void> {
  await lembrarOrigem(tx, tabela, copia);
  await reapontar(tx, tabela, copia, id);
}

/** Takes over what the service last sent of a record; what only this phone knows stays. */
async function assumirValores(tx: Banco, tabela: string, id: number, copia: Registro): Promise<void> {
  const { locais = [], seCheias = [], porUltimo = [] } = REGISTROS[tabela]?.identidade ?? {};
  const proprias = ['id', 'server_id', '_dirty', ...locais, ...seCheias.filter((coluna) => !copia[coluna])];
  const valores = Object.fromEntries(Object.entries(copia).filter(([coluna]) => !proprias.includes(coluna)));
  await atualizar(tx, tabela, id, valores);
  if (porUltimo.length > 0) await atualizar(tx, tabela, id, recortar(copia, porUltimo));
}

/** Both rows of a record have its lines. Those without names of their own would stand twice now, and count twice. */
async function largarLinhas(tx: Banco, tabela: string, de: number, outra: number): Promise<void> {
  for (const [partes, { identidade }] of Object.entries(REGISTROS)) {
    const [pai = '', alvo] = paiDe(partes) ?? [];
    if (alvo !== tabela || !identidade?.doPai || !temColuna(partes, 'id') || temColuna(partes, 'server_id')) continue;
    const linhasDe = `${citar(partes)} WHERE ${citar(pai)}`;
    await tx.runAsync(`DELETE FROM ${linhasDe} = ? AND EXISTS (SELECT 1 FROM ${linhasDe} = ?)`, [de, outra]);
  }
}

type Nomes = ReadonlyMap<number, number>;

/** What follows from these names, given by local id, besides the rows' own. */
async function seguirNomes(tx: Banco, tabela: string, nomes: Nomes): Promise<void> {
  await tx.runAsync('DELETE FROM app_config WHERE chave IN (SELECT value FROM json_each(?))', [
    JSON.stringify([...nomes.keys()].flatMap((id) => [chaveDeDescartado(tabela, id), chaveDeSemNome(tabela, id)])),
  ]);
  for (const sql of REGISTROS[tabela]?.identidade?.aoNomear ?? [])
    for (const [$local, $servico] of nomes) await tx.runAsync(sql, { $local, $servico });
}

/** The rows of a table with `server_id` take these names. */
async function gravarNomes(tx: Banco, tabela: string, nomes: Nomes): Promise<void> {
  const t = citar(tabela);
  await tx.runAsync(
    `UPDATE ${t} SET server_id = nome.value ->> 1 FROM json_each(?) AS nome WHERE ${t}.id = nome.value ->> 0`,
    [JSON.stringify([...nomes])],
  );
  await nomearNosPayloads(tx, tabela, nomes);
}

/**
 * The service has named a record made here; returns the record's local id from now on. After a lost answer, a pull may
 * have brought the same record as a copy: the row made here stays, and takes over what hangs on the copy; its values too,
 * unless a change of it still waits. Call it in a transaction, once the creation that has arrived is out of the queue.
 */
export async function nomear(tx: Banco, tabela: string, idLocal: number, idDoServico: number): Promise<number> {
  const t = citar(tabela);
  const comNome = temColuna(tabela, 'server_id');
  const linha = await tx.getFirstAsync(`SELECT 1 FROM ${t} WHERE id = ?`, [idLocal]);
  const copia = await tx.getFirstAsync<Registro & { id: number }>(
    `SELECT * FROM ${t} WHERE ${comNome ? 'server_id' : 'id'} = ? AND id <> ? LIMIT 1`,
    [idDoServico, idLocal],
  );
  if (copia) await tx.runAsync(`DELETE FROM ${t} WHERE id = ?`, [copia.id]);
  if (copia && linha) {
    const naFila = 'SELECT 1 FROM sync_queue WHERE entidade = ? AND entidade_id = ? LIMIT 1';
    const espera = await tx.getFirstAsync(naFila, [tabela, idLocal]);
    if (!espera) await assumirValores(tx, tabela, idLocal, copia);
    const [fica, sai] = espera ? [idLocal, copia.id] : [copia.id, idLocal];
    await largarLinhas(tx, tabela, sai, fica);
    if (comNome) await herdarDaCopia(tx, tabela, copia.id, idLocal);
  }
  if (!linha) await nomearNaFila(tx, tabela, idLocal, idDoServico);
  const nomes = new Map([[idLocal, idDoServico]]);
  await seguirNomes(tx, tabela, nomes);
  if (comNome) {
    await gravarNomes(tx, tabela, nomes);
    return idLocal;
  }
  if (idLocal === idDoServico) return idLocal;
  await lembrarOrigem(tx, tabela, idLocal, 'enviado = 1'); // the service may have them under their former `op_id`
  await trocarIdLocal(tx, tabela, idLocal, idDoServico);
  await configSet(tx, chaveDoNovoId(tabela, idLocal), String(idDoServico));
  return idDoServico;
}

/** Those of these names whose rows wait for one, and that no copy has brought already. */
async function semCopia(tx: Banco, tabela: string, nomes: Nomes): Promise<Nomes> {
  if (!temColuna(tabela, 'server_id') || new Set(nomes.values()).size < nomes.size) return new Map();
  const linhas = await tx.getAllAsync<{ id: number; server_id: number | null }>(
    `SELECT id, server_id FROM ${citar(tabela)}
     WHERE id IN (SELECT value FROM json_each(?)) OR server_id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify([...nomes.keys()]), JSON.stringify([...nomes.values()])],
  );
  const semNome = new Set(linhas.filter(({ server_id }) => server_id === null).map(({ id }) => id));
  const dados = new Set(linhas.map(({ server_id }) => server_id));
  return new Map([...nomes].filter(([id, nome]) => semNome.has(id) && !dados.has(nome)));
}

/** As `nomear` for each of them, by a few statements for most. Returns the local ids from now on. */
export async function nomearJuntos(tx: Banco, tabela: string, nomes: Nomes): Promise<number[]> {
  const novos = await semCopia(tx, tabela, nomes);
  if (novos.size > 0) {
    await seguirNomes(tx, tabela, novos);
    await gravarNomes(tx, tabela, novos);
  }
  const ids = [...novos.keys()];
  for (const [id, nome] of nomes) if (!novos.has(id)) ids.push(await nomear(tx, tabela, id, nome));
  return ids;
}

const chaveDoNovoId = (tabela: string, id: number) => `novo_id:${tabela}:${id}`;

/** In a table without `server_id` a row takes the service's id: an open screen may still hold the one it had before. */
export const idAtual = async (bd: Banco, tabela: string, id: number) =>
  Number((await configGet(bd, chaveDoNovoId(tabela, id))) ?? id);

/** Whether the service has named this row. Its creation may have been queued twice, or bring back a deleted record. */
export async function temNome(bd: Banco, tabela: string, id: number): Promise<boolean> {
  if (!temColuna(tabela, 'server_id')) return !ehIdDaqui(id);
  const linha = await bd.getFirstAsync(`SELECT 1 FROM ${citar(tabela)} WHERE id = ? AND server_id IS NOT NULL`, [id]);
  return linha !== null;
}
