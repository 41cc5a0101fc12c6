// Runs the measurements of bench/, or those whose file name holds a word: npm run bench -- esquema
import fs from 'node:fs';
import path from 'node:path';
import { desistir, garantirPacotes, rodar } from './comum.mjs';

await garantirPacotes();
const filtros = process.argv.slice(2);
const escolhidas = fs
  .readdirSync('bench')
  .filter((arquivo) => arquivo.endsWith('.ts'))
  .filter((arquivo) => filtros.length === 0 || filtros.some((filtro) => arquivo.includes(filtro)))
  .sort();
if (escolhidas.length === 0) desistir('No measurement in bench/ has such a name.');

if (escolhidas.length !== 1) {
  // Each in a process of its own: what one sets up, such as the service's address, must not reach the next.
  for (const arquivo of escolhidas)
    if ((await rodar(process.execPath, [process.argv[1], arquivo])) !== 0) process.exitCode = 1;
  process.exit();
}

const [arquivo] = escolhidas;
const { loadConfigFromFile, runnerImport } = await import('vite');
// With the stand-ins for the phone's services that the tests use.
const { config } = await loadConfigFromFile({ command: 'serve', mode: 'test' }, 'vitest.config.mts');
const reactNative = { find: /^react-native$/, replacement: path.resolve('bench/apoio/react-native.mjs') };
console.log(`\n${arquivo.replace('.ts', '')}`);
await runnerImport(`./bench/${arquivo}`, {
  resolve: { ...config.resolve, alias: [reactNative, ...config.resolve.alias] },
});
if (process.exitCode) console.error('\nA limit was missed.');
process.exit();
