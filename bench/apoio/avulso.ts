import fs from 'node:fs';
import path from 'node:path';
import { AMBIENTE_EXPO, rodarPacote } from '../../scripts/comum.mjs';

/** Builds a page that starts with this file of ours: a project of one file, which borrows the app's packages and sources. */
export async function construirAvulsa(entrada: string): Promise<string> {
  const nome = path.basename(entrada);
  const projeto = path.resolve('dist-web', path.parse(entrada).name);
  const raiz = JSON.stringify(process.cwd());
  const arquivos = {
    'package.json': JSON.stringify({ ...JSON.parse(fs.readFileSync('package.json', 'utf8')), main: nome }),
    [nome]: fs.readFileSync(entrada, 'utf8'),
    'metro.config.js': `const config = require('expo/metro-config').getDefaultConfig(__dirname);
      config.resolver.assetExts.push('wasm');
      config.transformer.getTransformOptions = require(${raiz} + '/metro.config.js').transformer.getTransformOptions;
      config.watchFolders = [__dirname, ${raiz} + '/node_modules', ${raiz} + '/src', ${raiz} + '/editor'];
      config.resolver.nodeModulesPaths = [${raiz} + '/node_modules'];
      config.resolver.resolveRequest = (contexto, modulo, plataforma) =>
        contexto.resolveRequest(contexto, modulo.replace(/^@\\//, ${raiz} + '/src/'), plataforma);
      module.exports = config;`,
  };
  fs.mkdirSync(projeto, { recursive: true });
  for (const [arquivo, texto] of Object.entries(arquivos)) fs.writeFileSync(path.join(projeto, arquivo), texto);
  const opcoes = { env: AMBIENTE_EXPO, cwd: projeto, stdio: ['ignore', 'ignore', 'inherit'] };
  if ((await rodarPacote('expo', ['export', '--platform', 'web'], opcoes)) !== 0)
    throw new Error(`The page of ${nome} could not be built.`);
  return path.join(projeto, 'dist');
}
