import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { AMBIENTE_EXPO, rodarPacote } from '../../scripts/comum.mjs';

/** Stands in the bundle for the address of each test's own service. */
const ENDERECO = 'http://servico.invalid';

/** Builds Metro's Android bundle, with React's and React Native's warnings in it, once for the whole run. */
export async function setup() {
  const pasta = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-android-'));
  const apagar = () => fs.rmSync(pasta, { recursive: true });
  const saidas = [`--bundle-output=${pasta}/js`, `--sourcemap-output=${pasta}/map`];
  const argumentos = ['export:embed', '--platform=android', '--dev=true', '--entry-file=index.ts', ...saidas];
  const env = { ...AMBIENTE_EXPO, NODE_ENV: 'development', EXPO_PUBLIC_SERVER_URL: ENDERECO };
  if ((await rodarPacote('expo', argumentos, { env, stdio: ['ignore', 'ignore', 'inherit'] })) !== 0) {
    apagar();
    throw new Error('The Android bundle could not be built; the reason stands above.');
  }
  process.env.PACOTE_ANDROID = pasta;
  return apagar;
}

export function lerPacote(servico: string) {
  const ler = (arquivo: string) => fs.readFileSync(`${process.env.PACOTE_ANDROID}/${arquivo}`, 'utf8');
  return { codigo: ler('js').replaceAll(ENDERECO, servico), mapa: () => ler('map') };
}

export type Pacote = ReturnType<typeof lerPacote>;
