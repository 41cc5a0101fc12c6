import type { Banco } from './banco';

/** The text kept under the key, or null. */
export async function configGet(bd: Banco, chave: string): Promise<string | null> {
  const linha = await bd.getFirstAsync<{ valor: string | null }>('SELECT valor FROM app_config WHERE chave = ?', [
    chave,
  ]);
  return linha?.valor ?? null;
}

export async function configSet(bd: Banco, chave: string, valor: string | null): Promise<void> {
  await bd.runAsync('INSERT OR REPLACE INTO app_config (chave, valor) VALUES (?, ?)', [chave, valor]);
}
