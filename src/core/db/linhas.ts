import type { SQLiteBindValue } from 'expo-sqlite';
import { REGISTROS } from '@/registros/todos';
import type { Banco } from './banco';
import { configSet } from './config';
import { temColuna } from './esquema';
import { chaveDoUltimoId, sqlNovoId } from './ids';

/** A record as a row holds it, or as it travels between the phone and the service. */
export type Registro = Readonly<Record<string, unknown>>;

export const ehRegistro = (valor: unknown): valor is Registro =>
  typeof valor === 'object' && valor !== null && !Array.isArray(valor);

/** The records of a list that came from outside; none where it is no list. */
export const registros = (lista: unknown): Registro[] => (Array.isArray(lista) ? lista.filter(ehRegistro) : []);

/** Quotes the name of a table or column. */
export const citar = (nome: string) => `"${nome.replaceAll('"', '""')}"`;

/** As columns keep the values of a record: lists and objects as JSON text, yes and no as 1 and 0, nothing as NULL. */
function paraColuna(valor: unknown): SQLiteBindValue {
  if (typeof valor === 'boolean') return valor ? 1 : 0;
  if (typeof valor === 'string' || typeof valor === 'number') return valor;
  return valor === null || valor === undefined ? null : JSON.stringify(valor);
}

/** These fields of the record. */
export const recortar = (registro: Registro, campos: readonly string[]): Registro =>
  Object.fromEntries(campos.map((campo) => [campo, registro[campo]]));

/** Inserts the record and gives the id of its row. Without an `id`, it gets one that the service never gives. */
export async function inserir(bd: Banco, tabela: string, registro: Registro): Promise<number> {
  const { id, ...campos } = registro;
  const novoId =
    id === undefined && REGISTROS[tabela]?.identidade && temColuna(tabela, 'id') ? { id: sqlNovoId(tabela) } : {};
  const colunas = Object.keys('id' in novoId ? campos : registro);
  const linha = await bd.getFirstAsync<{ novo: number }>(
    `INSERT INTO ${citar(tabela)} (${[...Object.keys(novoId), ...colunas.map(citar)]})
     VALUES (${[...Object.values(novoId), ...colunas.map(() => '?')]}) RETURNING rowid AS novo`,
    colunas.map((coluna) => paraColuna(registro[coluna])),
  );
  const novo = Number(linha?.novo);
  if ('id' in novoId) await configSet(bd, chaveDoUltimoId(tabela), String(novo));
  return novo;
}

/** An id for a row that is yet to be inserted: no other row will get it. */
export const reservarId = (bd: Banco, tabela: string) =>
  bd.transacao(async (tx) => {
    const id = Number((await tx.getFirstAsync<{ id: number }>(`SELECT ${sqlNovoId(tabela)} AS id`))?.id);
    await configSet(tx, chaveDoUltimoId(tabela), String(id));
    return id;
  });

/** Changes the given columns of one row. One that may not be empty gets what stands there then. */
export async function atualizar(bd: Banco, tabela: string, id: number, campos: Registro): Promise<void> {
  const { seVazias = {} } = REGISTROS[tabela]?.identidade ?? {};
  const colunas = Object.keys(campos).map((coluna) => `${citar(coluna)} = ?`);
  await bd.runAsync(`UPDATE ${citar(tabela)} SET ${colunas} WHERE id = ?`, [
    ...Object.entries(campos).map(([coluna, valor]) => paraColuna(valor ?? seVazias[coluna])),
    id,
  ]);
}
