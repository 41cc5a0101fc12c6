/**
 * Builds the project editor: one HTML document, and the 3D library that enters it on demand. The app imports both as
 * "@editor/pagina"; Metro and Vitest call this script for it.
 *
 *   node scripts/editor-pagina.mjs      writes dist-editor/pagina.js for phones, and editor.txt for browsers
 */
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { motoresDaPagina } from './motores-pagina.mjs';

const RAIZ = fileURLToPath(new URL('..', import.meta.url));
const FONTES = path.join(RAIZ, 'editor');
const MARCADORES = ['FOTOS', 'ST', 'NOME', 'BLOQUEADO', 'PADROES'].map((nome) => `__EDITOR_${nome}__`);

/** The oldest web view that the page is made for; `compatibilidade.ts` adds the methods that it lacks. */
const NAVEGADOR = 'chrome84';

async function empacotar(opcoes) {
  const comum = { bundle: true, write: false, minify: true, format: 'iife', charset: 'utf8', legalComments: 'none' };
  const { outputFiles } = await build({ ...comum, target: NAVEGADOR, absWorkingDir: RAIZ, ...opcoes });
  return outputFiles[0].text;
}

/**
 * `three` itself is the global that the first of its scripts leaves, so that nothing bundles it again. The build fails
 * when a control needs a name that is not there.
 */
const threeDaPagina = (nomes) => ({
  name: 'three-da-pagina',
  setup(construtor) {
    const contents = `export const { ${nomes} } = window.THREE;`;
    construtor.onResolve({ filter: /^three$/ }, () => ({ path: 'three', namespace: 'global' }));
    construtor.onLoad({ filter: /./, namespace: 'global' }, () => ({ contents }));
  },
});

const USADO_DE_THREE = './editor/visao3d/three.ts';

async function nomesDeThree() {
  const opcoes = { entryPoints: [USADO_DE_THREE], packages: 'external', format: 'esm', outdir: '.' };
  const { metafile } = await build({ ...opcoes, bundle: true, write: false, metafile: true, absWorkingDir: RAIZ });
  return Object.values(metafile.outputs)[0].exports;
}

/** What a script element can hold: there, this would begin a comment. */
const paraElemento = (codigo) => codigo.replaceAll('<!--', '\\x3c!--');

export async function paginaDoEditor() {
  const entrada = (arquivo) => ({ entryPoints: [path.join(FONTES, arquivo)] });
  const [estilos, compatibilidade, motores, principal] = await Promise.all([
    empacotar(entrada('estilos/index.css')),
    empacotar(entrada('compatibilidade.ts')),
    motoresDaPagina(),
    empacotar({ ...entrada('principal.ts'), resolveExtensions: ['.pagina.ts', '.ts', '.js'] }),
  ]);
  const partes = {
    estilos: `<style>${estilos}</style>`,
    scripts: [compatibilidade, ...motores.map(({ codigo }) => codigo), principal]
      .map((codigo) => `<script>${paraElemento(codigo)}</script>`)
      .join('\n'),
  };
  const modelo = fs.readFileSync(path.join(FONTES, 'pagina.html'), 'utf8');
  const html = modelo.replace(/<!-- (estilos|scripts) -->/g, (_, parte) => partes[parte]);
  for (const marcador of MARCADORES) {
    if (html.split(marcador).length !== 2) throw new Error(`${marcador} must stand exactly once in the editor page.`);
  }
  return html;
}

/** The library, its orbit controls and its transform controls, as classic scripts. */
export async function biblioteca3D() {
  const classico = async (contents, plugins) =>
    paraElemento(await empacotar({ stdin: { contents, resolveDir: RAIZ }, plugins }));
  const plugins = [threeDaPagina(await nomesDeThree())];
  const controle = (nome) =>
    classico(`import { ${nome} } from 'three/addons/controls/${nome}.js'; window.THREE.${nome} = ${nome};`, plugins);
  return Promise.all([
    classico(`import * as THREE from '${USADO_DE_THREE}'; window.THREE = { ...THREE };`, []),
    controle('OrbitControls'),
    controle('TransformControls'),
  ]);
}

async function partesDoEditor() {
  const [EDITOR_HTML, BIBLIOTECA_3D] = await Promise.all([paginaDoEditor(), biblioteca3D()]);
  return { EDITOR_HTML, BIBLIOTECA_3D };
}

/** As a module both are part of the app: there is nothing to keep or to wait for. */
const comoModulo = (partes) =>
  [
    ...Object.entries(partes).map(([nome, valor]) => `export const ${nome} = ${JSON.stringify(valor)};`),
    'export async function carregarEditor() {}',
    'export async function guardarEditor() {}',
  ].join('\n');

export const moduloDoEditor = async () => comoModulo(await partesDoEditor());

if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const partes = await partesDoEditor();
  fs.mkdirSync(path.join(RAIZ, 'dist-editor'), { recursive: true });
  for (const [nome, texto] of Object.entries({
    'pagina.js': comoModulo(partes),
    'editor.txt': JSON.stringify(partes),
  })) {
    const destino = path.join(RAIZ, 'dist-editor', nome);
    // Through a side file: another build may be reading.
    fs.writeFileSync(`${destino}.${process.pid}`, texto);
    fs.renameSync(`${destino}.${process.pid}`, destino);
  }
}
