// Builds the app and runs it on a connected phone or an emulator, together with the local service.
import { spawnSync } from 'node:child_process';
import { desistir, garantirPacotes, rodar } from './comum.mjs';

await garantirPacotes();
const adb = spawnSync('adb', ['devices'], { encoding: 'utf8' });
if (adb.error || !process.env.ANDROID_HOME)
  desistir('This needs the Android tools: install Android Studio, set ANDROID_HOME and put adb on the PATH.');
if (!/\tdevice$/m.test(adb.stdout)) desistir('Connect a phone with USB debugging, or start an emulator.');

const proprio = !process.env.EXPO_PUBLIC_SERVER_URL;
// The phone reaches this machine's service through the cable.
if (proprio) spawnSync('adb', ['reverse', 'tcp:8080', 'tcp:8080']);
const servico = proprio && rodar(process.execPath, ['--import', 'tsx', 'service/iniciar.ts']);
const app = rodar('npx', ['expo', 'run:android'], {
  env: { EXPO_PUBLIC_SERVER_URL: process.env.EXPO_PUBLIC_SERVER_URL ?? 'http://localhost:8080' },
});
process.exit((await app) || (servico ? await servico : 0));
