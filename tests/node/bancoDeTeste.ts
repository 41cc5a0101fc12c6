import { deserializeDatabaseAsync, openDatabaseAsync } from 'expo-sqlite';
import { type Banco, criarBanco } from '@/core/db/banco';
import { initSchema } from '@/core/db/esquema';

async function prepararModelo(): Promise<Uint8Array> {
  const conexao = await openDatabaseAsync(':memory:');
  await initSchema(criarBanco(conexao));
  return conexao.serializeAsync();
}

let modelo: Promise<Uint8Array> | undefined;

/** An empty database with the whole schema, ready in well under a millisecond. */
export async function novoBanco(): Promise<Banco> {
  modelo ??= prepararModelo();
  return criarBanco(await deserializeDatabaseAsync(await modelo));
}
