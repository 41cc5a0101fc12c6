import { execFile } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { promisify } from 'node:util';

/** Stands in the bundle for the address of each test's own service. */
const ENDERECO = 'http://servico.invalid';

/** Builds Metro's Android bundle, with React's and React Native's warnings in it, once for the whole run. */
export async function setup() {
  const pasta = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-android-'));
  const apagar = () => fs.rmSync(pasta, { recursive: true });
  const saidas = [`--bundle-output=${pasta}/js`, `--sourcemap-output=${pasta}/map`];
  const argumentos = ['expo', 'export:embed', '--platform=android', '--dev=true', '--entry-file=index.ts', ...saidas];
  const env = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', NODE_ENV: 'development' } as const;
  try {
    await promisify(execFile)('npx', argumentos, { env: { ...process.env, ...env, EXPO_PUBLIC_SERVER_URL: ENDERECO } });
  } catch (erro) {
    apagar();
    throw erro;
  }
  process.env.PACOTE_ANDROID = pasta;
  return apagar;
}

export function lerPacote(servico: string) {
  const ler = (arquivo: string) => fs.readFileSync(`${process.env.PACOTE_ANDROID}/${arquivo}`, 'utf8');
  return { codigo: ler('js').replaceAll(ENDERECO, servico), mapa: () => ler('map') };
}

export type Pacote = ReturnType<typeof lerPacote>;
