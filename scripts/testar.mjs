// Runs all tests, or those whose file name holds a word: npm test -- clientes
// The Android side alone: npm test -- android; of one feature: npm test -- android:clientes
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { construirWeb, garantirChromium, garantirPacotes, rodarNpm, rodarPacote } from './comum.mjs';

const pedidos = process.argv.slice(2);
const tudo = pedidos.length === 0;
const noAndroid = pedidos.filter((pedido) => /^android(:|$)/.test(pedido));
const filtros = pedidos.filter((pedido) => !noAndroid.includes(pedido));
const pasta = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-testes-'));
const resultados = path.join('test-results', path.basename(pasta));
// A filtered run is made while other work goes on.
const poucos = (opcao) => (tudo ? [] : [`--${opcao}=2`]);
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
if (tudo) somar(await rodarNpm('run --silent check'), () => [1, 0]);

async function vitest(nome, argumentos, env) {
  const relatorio = ['--reporter=default', '--reporter=json', `--outputFile=${path.join(pasta, nome)}`];
  somar(await rodarPacote('vitest', ['run', '--passWithNoTests', ...relatorio, ...argumentos], { env }), () => {
    const { numPassedTests, numFailedTests } = ler(nome);
    return [numPassedTests, numFailedTests];
  });
}

if (tudo || filtros.length > 0) await vitest('logica.json', [...poucos('maxWorkers'), ...filtros]);
if (tudo || noAndroid.length > 0) {
  const funcionalidades = noAndroid.includes('android') ? [] : noAndroid.map((pedido) => pedido.split(':')[1]);
  const env = funcionalidades.length > 0 ? { FUNCIONALIDADES: funcionalidades.join() } : {};
  await vitest('android.json', ['--config=tests/android/vitest.config.mts'], env);
}

const jornadas = fs.readdirSync('e2e').filter((nome) => nome.endsWith('.spec.ts'));
if (jornadas.some((nome) => tudo || filtros.some((filtro) => nome.includes(filtro)))) {
  const env = {
    CHROMIUM: await garantirChromium(),
    PASTA_WEB: await construirWeb(),
    PLAYWRIGHT_JSON_OUTPUT_NAME: path.join(pasta, 'jornadas.json'),
  };
  const playwright = ['test', '--reporter=list,json', `--output=${resultados}`];
  const codigo = await rodarPacote('playwright', [...playwright, ...poucos('workers'), ...filtros], { env });
  somar(codigo, () => {
    const { expected, flaky, unexpected } = ler('jornadas.json').stats;
    return [expected + flaky, unexpected];
  });
  if (codigo !== 0) console.log(`\nScreenshots of what failed: ${resultados}`);
}
fs.rmSync(pasta, { recursive: true, force: true });

if (passaram + falharam === 0) {
  console.error(`No test answers to "${pedidos.join('" or "')}".`);
  process.exit(1);
}
console.log(`\n${passaram} passed, ${falharam} failed`);
process.exit(falharam > 0 ? 1 : 0);
