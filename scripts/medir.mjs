// Runs the measurements of bench/, or those whose file name holds a word: npm run bench -- esquema
import fs from 'node:fs';
import path from 'node:path';
import { garantirPacotes } from './comum.mjs';

await garantirPacotes();
const { loadConfigFromFile, runnerImport } = await import('vite');
// With the stand-ins for the phone's services that the tests use.
const { config } = await loadConfigFromFile({ command: 'serve', mode: 'test' }, 'vitest.config.mts');
const reactNative = { find: /^react-native$/, replacement: path.resolve('bench/apoio/react-native.mjs') };
const resolve = { ...config.resolve, alias: [reactNative, ...config.resolve.alias] };
const filtros = process.argv.slice(2);
for (const nome of fs
  .readdirSync('bench')
  .filter((arquivo) => arquivo.endsWith('.ts'))
  .sort()) {
  if (filtros.length > 0 && !filtros.some((filtro) => nome.includes(filtro))) continue;
  console.log(`\n${nome.replace('.ts', '')}`);
  await runnerImport(`./bench/${nome}`, { resolve });
}
if (process.exitCode) console.error('\nA limit was missed.');
process.exit();
