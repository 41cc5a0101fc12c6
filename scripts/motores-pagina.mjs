/**
 * Builds the calculation engines as classic scripts for a web page, from the same sources as the app. Load them in
 * this order: each publishes its operations under its name on the page.
 *
 *   node scripts/motores-pagina.mjs [folder]      (default: dist/motores)
 */
import { mkdir, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { build } from 'esbuild';

const FONTES = fileURLToPath(new URL('../src/engenharia/motores/', import.meta.url));

const MOTORES = [
  { nome: 'PerfisDistribuidora', arquivo: 'perfisDistribuidora.ts' },
  { nome: 'MotorEletrico', arquivo: 'motorEletrico.ts' },
  { nome: 'SolarFV', arquivo: 'solarFV.ts' },
];

const PREPARACAO = '../../features/visitas/preparacao';
const REGRAS_DE_VISITA = [
  { nome: 'DiagnosticoRegras', arquivo: `${PREPARACAO}/diagnostico/regras.ts` },
  { nome: 'RoteiroRegras', arquivo: `${PREPARACAO}/roteiros/regras.ts` },
];

async function construir({ nome, arquivo }) {
  const { outputFiles } = await build({
    stdin: {
      contents: `import { ${nome} } from './${arquivo}'; globalThis.${nome} = ${nome};`,
      resolveDir: FONTES,
    },
    bundle: true,
    write: false,
    minify: true,
    format: 'iife',
    target: 'es2020',
    // A ".pagina.ts" twin takes its neighbour from the page instead of bundling it again.
    resolveExtensions: ['.pagina.ts', '.ts'],
  });
  return { nome, codigo: outputFiles[0].text };
}

/** The scripts in loading order: [{ nome, codigo }]. */
export const motoresDaPagina = () => Promise.all(MOTORES.map(construir));

/** The rules of diagnoses and of procedures, in loading order too. */
export const regrasDeVisitaDaPagina = () => Promise.all(REGRAS_DE_VISITA.map(construir));

if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const pasta = process.argv[2] ?? 'dist/motores';
  await mkdir(pasta, { recursive: true });
  for (const { nome, codigo } of [...(await motoresDaPagina()), ...(await regrasDeVisitaDaPagina())]) {
    const destino = path.join(pasta, `${nome}.js`);
    await writeFile(destino, codigo);
    console.log(`${destino}  ${(codigo.length / 1024).toFixed(1)} KB`);
  }
}
