import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { scheduleAutoPush } from '@/core/db/fila';
import { ehIdDaqui } from '@/core/db/ids';
import { citar, ehRegistro, type Registro } from '@/core/db/linhas';
import { REGISTROS } from '@/registros/todos';
import { chaveDeSemNome, prefixoDeSemNome } from './anotacoes';
import { nomear } from './identidade';
import { lerPayload } from './referencias';

// The service may confirm a creation without telling the record's id. A pull then brings the record, and the row made
// here is recognised by the values with which it left: people may have edited or deleted it since.

/** Remembers a record that the service has now, under an id that this phone has yet to learn. */
export async function lembrarSemNome(bd: Banco, tabela: string, id: number, enviado: Registro): Promise<void> {
  const colunas = REGISTROS[tabela]?.identidade?.identifica ?? [];
  const valores = Object.entries(enviado).filter(([coluna]) => colunas.includes(coluna));
  await configSet(bd, chaveDeSemNome(tabela, id), JSON.stringify(Object.fromEntries(valores)));
}

/** The values as the service keeps them: a parent that was created in the same batch has its name by now. */
async function comoNoServico(tx: Banco, tabela: string, valores: Registro): Promise<Registro> {
  const saida: Record<string, unknown> = { ...valores };
  for (const [coluna, alvo] of Object.entries(REGISTROS[tabela]?.identidade?.refs ?? {})) {
    const id = Number(valores[coluna]);
    if (!ehIdDaqui(id) || !temColuna(alvo, 'server_id')) continue;
    const pai = await tx.getFirstAsync<Registro>(`SELECT server_id FROM ${citar(alvo)} WHERE id = ?`, [id]);
    saida[coluna] = pai?.server_id ?? id;
  }
  return saida;
}

const comparavel = (valor: unknown) =>
  String(valor || '')
    .trim()
    .replace(/^(\d{4}-\d\d-\d\d)[T ].*/, '$1') // a day may come back with a time
    .replace(/^https?:\/\/[^/]+/, '') // and a file's address without the service's
    .toLowerCase();

/** Of records that look alike, the oldest that no row stands for; else the newest, whose row an earlier pull made. */
async function escolher(tx: Banco, tabela: string, ids: readonly number[]): Promise<number | undefined> {
  const nome = temColuna(tabela, 'server_id') ? 'server_id' : 'id';
  const linhas = await tx.getAllAsync<{ id: number }>(
    `SELECT ${nome} AS id FROM ${citar(tabela)} WHERE ${nome} IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(ids)],
  );
  const emOrdem = [...ids].sort((a, b) => a - b);
  return emOrdem.find((id) => !linhas.some((linha) => linha.id === id)) ?? emOrdem.at(-1);
}

/**
 * Names the rows that wait for one of these records.
 *
 * @param recentes Rows confirmed since the request left: the answer may not hold their records yet.
 */
export async function reconhecerSemNome(
  bd: Banco,
  tabela: string,
  secao: readonly unknown[],
  recentes?: ReadonlySet<number>,
): Promise<void> {
  if (!REGISTROS[tabela]?.identidade?.identifica) return;
  const prefixo = prefixoDeSemNome(tabela);
  const esperam = await bd.getAllAsync<{ chave: string; valor: string }>(
    'SELECT chave, valor FROM app_config WHERE chave GLOB ? ORDER BY rowid',
    [`${prefixo}*`],
  );
  const tomados = new Set<number>();
  for (const { chave, valor } of esperam) {
    const local = Number(chave.slice(prefixo.length));
    if (recentes?.has(local)) continue;
    await bd.transacao(async (tx) => {
      const valores = Object.entries(await comoNoServico(tx, tabela, lerPayload(valor)));
      const iguais = secao
        .filter(ehRegistro)
        .filter((registro) =>
          valores.every(([coluna, enviado]) => comparavel(registro[coluna]) === comparavel(enviado)),
        )
        .map(({ id }) => Number(id))
        .filter((id) => id > 0 && !tomados.has(id));
      const nome = valores.length > 0 && (await escolher(tx, tabela, iguais));
      if (!nome) return;
      tomados.add(nome);
      await nomear(tx, tabela, local, nome);
    });
  }
  if (tomados.size > 0) scheduleAutoPush(); // for the changes that waited for these names
}
