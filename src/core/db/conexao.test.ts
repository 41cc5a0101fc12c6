/*
 * Checks that the app shares one lasting database and that clearing removes a company's data from
 * tables, documents and cache. Each test loads the modules through `ligar` on a test phone;
 * handing over an earlier phone stands for a restart.
 */
import { ligarAparelho } from '@tests/node/aparelho';
import { afterEach, expect, test, vi } from 'vitest';
import { COLUNAS } from './esquema';

// Turns the real clock back on even when the test that faked it fails.
afterEach(() => vi.useRealTimers());

async function ligar(memoria?: ReturnType<typeof ligarAparelho>) {
  const guardado = ligarAparelho('http://servico', memoria);
  const { getDb, clearAllData, aoLimparDados } = await import('./conexao');
  const { configGet, configSet } = await import('./config');
  const { enqueueSync } = await import('./fila');
  const arquivos = await import('@/platform/arquivos');
  return { guardado, getDb, clearAllData, aoLimparDados, configGet, configSet, enqueueSync, arquivos };
}

test('everybody gets the one database, which outlives the app', async () => {
  const { guardado, getDb, configSet } = await ligar();
  // Two calls at once must share one opening instead of each getting a connection.
  const [bd, mesmo] = await Promise.all([getDb(), getDb()]);
  expect(mesmo).toBe(bd);
  await configSet(bd, 'tema', 'claro');
  await configSet(bd, 'tema', 'escuro');

  const outroDia = await ligar(guardado);
  const reaberto = await outroDia.getDb();
  expect(await outroDia.configGet(reaberto, 'tema')).toBe('escuro');
  expect(await outroDia.configGet(reaberto, 'outra')).toBeNull();
  // The handle from before the restart is closed and must refuse to write.
  await expect(configSet(bd, 'tema', 'claro')).rejects.toThrow('not open');
});

test('clearing leaves the schema, empty, and nothing of the company beside it', async () => {
  const { getDb, clearAllData, aoLimparDados, configSet, enqueueSync, arquivos } = await ligar();
  const bd = await getDb();
  await configSet(bd, 'dono_banco', '{}');
  // A table that the schema does not name must not keep its rows either.
  await bd.execAsync('CREATE TABLE de_outra_versao (x); INSERT INTO de_outra_versao VALUES (1)');
  for (let i = 0; i < 3; i++) await enqueueSync(bd, 'os', i, 'create', {});
  const nomes = ['empresa_logo.png', 'empresa_assinatura.webp', 'banco_foto_7.jpg', 'orcamento_foto_7.png', 'nota.png'];
  for (const nome of nomes) await arquivos.escreverTexto(arquivos.pastaDocumentos + nome, 'x');
  const noCache = ['Print/1.pdf', 'Garantia_Ana.pdf', 'ExponentAsset-1.ttf'].map((nome) => arquivos.pastaCache + nome);
  for (const uri of noCache) await arquivos.escreverTexto(uri, 'x');
  const naFila: unknown[] = [];
  // Finding all three rows shows that listeners run before the queue is emptied.
  aoLimparDados(async () => naFila.push(...(await bd.getAllAsync('SELECT id FROM sync_queue'))));

  await clearAllData();

  expect(naFila).toHaveLength(3);
  const tabelas = await bd.getAllAsync<{ name: string }>(
    "SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'",
  );
  expect(tabelas).toHaveLength(COLUNAS.size + 1);
  for (const { name } of tabelas) expect(await bd.getAllAsync(`SELECT * FROM ${name}`), name).toEqual([]);
  expect(await arquivos.listar(arquivos.pastaDocumentos)).toEqual([`${arquivos.pastaDocumentos}nota.png`]);
  // In the order of `noCache`: both PDFs are gone, while the font, which is no company data,
  // stays.
  expect(await Promise.all(noCache.map(arquivos.existe))).toEqual([false, false, true]);
  await enqueueSync(bd, 'os', 1, 'create', {});
  // Ids 1 to 3 were used before the clearing, and numbering goes on at 4, so no id comes back for
  // another entry.
  expect(await bd.getAllAsync('SELECT id FROM sync_queue')).toEqual([{ id: 4 }]);
});

test('clearing tries stubborn tables again and then names them', async () => {
  const { getDb, clearAllData } = await ligar();
  const bd = await getDb();
  // The trigger refuses deletes in `os`, while `kits` can be emptied.
  await bd.execAsync(`INSERT INTO os (id) VALUES (1); INSERT INTO kits (id) VALUES (1);
    CREATE TRIGGER presa BEFORE DELETE ON os BEGIN SELECT raise(ABORT, 'presa'); END`);
  // Only the timeouts are faked; whatever else the database waits for goes on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // The expectation is attached before the clock moves, so the rejection does not go unhandled.
  const limpeza = expect(clearAllData()).rejects.toThrow('Não foi possível limpar: os');
  // Takes the clock past the pauses between the attempts.
  await vi.advanceTimersByTimeAsync(800);
  await limpeza;
  expect(await bd.getAllAsync('SELECT id FROM kits')).toEqual([]);
});
