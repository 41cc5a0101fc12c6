/**
 * Builds the project editor: one HTML document, and the 3D library that enters it on demand. The app imports both as
 * "@editor/pagina"; Metro and Vitest call this script for it.
 *
 *   node scripts/editor-pagina.mjs      writes dist-editor/pagina.js
 */
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { motoresDaPagina } from './motores-pagina.mjs';

const RAIZ = fileURLToPath(new URL('..', import.meta.url));
const FONTES = path.join(RAIZ, 'src/features/projetos/editor');
const MARCADORES = ['FOTOS', 'ST', 'NOME', 'BLOQUEADO', 'PADROES'].map((nome) => `__EDITOR_${nome}__`);

/** The oldest web view that the page is made for; `compatibilidade.ts` adds the methods that it lacks. */
const NAVEGADOR = 'chrome84';

async function empacotar(opcoes) {
  const comum = { bundle: true, write: false, minify: true, format: 'iife', charset: 'utf8', legalComments: 'none' };
  const { outputFiles } = await build({ ...comum, target: NAVEGADOR, absWorkingDir: RAIZ, ...opcoes });
  return outputFiles[0].text;
}

/** `three` itself is the global that the first of its scripts leaves, so that nothing bundles it again. */
const threeDaPagina = {
  name: 'three-da-pagina',
  setup(construtor) {
    construtor.onResolve({ filter: /^three$/ }, () => ({ path: 'three', namespace: 'global' }));
    construtor.onLoad({ filter: /./, namespace: 'global' }, () => ({ contents: 'module.exports = window.THREE' }));
  },
};

const script = (codigo) => `<script>${codigo.replaceAll('<!--', '\\x3c!--')}</script>`;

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
    scripts: [compatibilidade, ...motores.map(({ codigo }) => codigo), principal].map(script).join('\n'),
  };
  const modelo = fs.readFileSync(path.join(FONTES, 'pagina.html'), 'utf8');
  const html = modelo.replace(/<!-- (estilos|scripts) -->/g, (_, parte) => partes[parte]);
  for (const marcador of MARCADORES) {
    if (html.split(marcador).length !== 2) throw new Error(`${marcador} must stand exactly once in the editor page.`);
  }
  return html;
}

/** The library, its orbit controls and its transform controls, as classic scripts in base64. */
export async function biblioteca3D() {
  // ASCII only: the page decodes them with atob.
  const classico = (contents, plugins) =>
    empacotar({ stdin: { contents, resolveDir: RAIZ }, charset: 'ascii', plugins });
  const controle = (nome) =>
    classico(`import { ${nome} } from 'three/addons/controls/${nome}.js'; window.THREE.${nome} = ${nome};`, [
      threeDaPagina,
    ]);
  const scripts = await Promise.all([
    classico(`import * as THREE from 'three'; window.THREE = { ...THREE };`, []),
    controle('OrbitControls'),
    controle('TransformControls'),
  ]);
  return scripts.map((codigo) => Buffer.from(codigo).toString('base64'));
}

export async function moduloDoEditor() {
  const [html, biblioteca] = await Promise.all([paginaDoEditor(), biblioteca3D()]);
  return `export const EDITOR_HTML = ${JSON.stringify(html)};\nexport const BIBLIOTECA_3D = ${JSON.stringify(biblioteca)};\n`;
}

if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const destino = path.join(RAIZ, 'dist-editor/pagina.js');
  fs.mkdirSync(path.dirname(destino), { recursive: true });
  // Through a side file: another build may be reading.
  fs.writeFileSync(`${destino}.${process.pid}`, await moduloDoEditor());
  fs.renameSync(`${destino}.${process.pid}`, destino);
}
