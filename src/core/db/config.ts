import type { Banco } from './banco';

/** SQL for the record's id in a key that is made of this prefix and the id. */
export const sqlIdNaChave = (prefixo: string) => `CAST(substr(chave, ${prefixo.length + 1}) AS INTEGER)`;

/** The text kept under the key, or null. */
export async function configGet(bd: Banco, chave: string): Promise<string | null> {
  const linha = await bd.getFirstAsync<{ valor: string | null }>('SELECT valor FROM app_config WHERE chave = ?', [
    chave,
  ]);
  return linha?.valor ?? null;
}

export async function configApagar(bd: Banco, chave: string): Promise<void> {
  await bd.runAsync('DELETE FROM app_config WHERE chave = ?', [chave]);
}

/** Writes only where the key is new: whoever came first wins. */
export async function configCriar(bd: Banco, chave: string, valor: string): Promise<void> {
  await bd.runAsync('INSERT INTO app_config (chave, valor) VALUES (?, ?) ON CONFLICT (chave) DO NOTHING', [
    chave,
    valor,
  ]);
}

export async function configSet(bd: Banco, chave: string, valor: string | null): Promise<void> {
  // A key that is written again keeps its place in the order of the entries.
  await bd.runAsync(
    'INSERT INTO app_config (chave, valor) VALUES (?, ?) ON CONFLICT (chave) DO UPDATE SET valor = excluded.valor',
    [chave, valor],
  );
}
