// Runs all tests, or those whose file name holds a word: npm test -- clientes
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { construirWeb, garantirChromium, garantirPacotes, rodar } from './comum.mjs';

const filtros = process.argv.slice(2);
const pasta = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-testes-'));
const resultados = path.join('test-results', path.basename(pasta));
let passaram = 0;
let falharam = 0;

const ler = (arquivo) => JSON.parse(fs.readFileSync(path.join(pasta, arquivo), 'utf8'));
/** Adds a runner's own count; a run that broke before counting is one failure. */
function somar(codigo, contar) {
  try {
    const [bons, maus] = contar();
    passaram += bons;
    falharam += maus || (codigo === 0 ? 0 : 1);
  } catch {
    falharam += 1;
  }
}

await garantirPacotes();
if (filtros.length === 0) somar(await rodar('npm', ['run', '--silent', 'check']), () => [1, 0]);

const logica = path.join(pasta, 'logica.json');
const vitest = [
  'vitest',
  'run',
  '--passWithNoTests',
  '--reporter=default',
  '--reporter=json',
  `--outputFile=${logica}`,
];
somar(await rodar('npx', [...vitest, ...filtros]), () => {
  const { numPassedTests, numFailedTests } = ler('logica.json');
  return [numPassedTests, numFailedTests];
});

const jornadas = fs.readdirSync('e2e').filter((nome) => nome.endsWith('.spec.ts'));
if (jornadas.some((nome) => filtros.length === 0 || filtros.some((filtro) => nome.includes(filtro)))) {
  const env = {
    CHROMIUM: await garantirChromium(),
    PASTA_WEB: await construirWeb(),
    PLAYWRIGHT_JSON_OUTPUT_NAME: path.join(pasta, 'jornadas.json'),
  };
  const playwright = ['playwright', 'test', '--reporter=list,json', `--output=${resultados}`];
  const codigo = await rodar('npx', [...playwright, ...filtros], { env });
  somar(codigo, () => {
    const { expected, flaky, unexpected } = ler('jornadas.json').stats;
    return [expected + flaky, unexpected];
  });
  if (codigo !== 0) console.log(`\nScreenshots of what failed: ${resultados}`);
}
fs.rmSync(pasta, { recursive: true, force: true });

if (passaram + falharam === 0) {
  console.error(`No test file has "${filtros.join('" or "')}" in its name.`);
  process.exit(1);
}
console.log(`\n${passaram} passed, ${falharam} failed`);
process.exit(falharam > 0 ? 1 : 0);
