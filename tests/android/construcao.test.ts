import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';

/** A copy of the project, because the Android project is generated into it, and a machine's tools. */
const pasta = fs.realpathSync(fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-construcao-'))); // macOS gives a link
const nela = (...lugar: string[]) => path.join(pasta, ...lugar);
const ITENS = ['package.json', 'package-lock.json', 'tsconfig.json', 'app.json', 'react-native.config.js', 'index.ts'];

function instalar(programa: string, corpo: string) {
  fs.mkdirSync(path.dirname(nela(programa)), { recursive: true });
  fs.writeFileSync(nela(programa), `#!/bin/sh\n${corpo}\n`, { mode: 0o755 });
}

beforeAll(() => {
  for (const item of [...ITENS, 'plugins', 'assets', 'modules', 'scripts'])
    fs.cpSync(item, nela(item), { recursive: true });
  // The packages are borrowed: an old lock file keeps the script from installing them anew.
  fs.symlinkSync(path.resolve('node_modules'), nela('node_modules'));
  fs.utimesSync(nela('package-lock.json'), 0, 0);
  instalar('jdk17/bin/javac', 'echo javac 17.0.15');
  instalar('jdk21/bin/javac', 'echo javac 21.0.2');
  instalar('jdk17/bin/keytool', 'test "$ANDROID_KEYSTORE_PASSWORD" = certa');
  // Gradle: the package tells which key signed it.
  instalar(
    'jdk17/bin/java',
    'cd app; mkdir -p build/outputs/apk/release; echo $ANDROID_KEYSTORE >build/outputs/apk/release/app-release.apk',
  );
  instalar('sdk/platform-tools/adb', 'printf "List of devices attached\\n\\n"');
});
afterAll(() => fs.rmSync(pasta, { recursive: true }));

/** The tools are shell scripts, which Windows doesn't run. */
const comFerramentas = test.skipIf(process.platform === 'win32');

const COM_TUDO = {
  JAVA_HOME: nela('jdk17'),
  ANDROID_HOME: nela('sdk'),
  EXPO_PUBLIC_SERVER_URL: 'https://servico.invalid',
  ANDROID_KEYSTORE: 'chaves.jks',
  ANDROID_KEYSTORE_PASSWORD: 'certa',
};

function construir(env: Partial<typeof COM_TUDO>, ...argumentos: string[]) {
  const limpo = { PATH: process.env.PATH, NODE_ENV: 'production', CI: '1', EXPO_OFFLINE: '1' } as const;
  return spawnSync(process.execPath, ['scripts/android.mjs', ...argumentos], {
    cwd: pasta,
    env: { ...limpo, ...env },
    encoding: 'utf8',
  });
}

comFerramentas.each([
  ['needs JDK 17', { JAVA_HOME: nela('nenhum') }, ''],
  ['needs JDK 17', { JAVA_HOME: nela('jdk21') }, ''],
  ['install Android Studio', { ANDROID_HOME: nela('nenhum') }, ''],
  ['Connect a phone', {}, ''],
  ['set EXPO_PUBLIC_SERVER_URL', { EXPO_PUBLIC_SERVER_URL: 'http://localhost:8080' }, '--release'],
  ['set ANDROID_KEYSTORE', { ANDROID_KEYSTORE: '' }, '--release'],
  ['does not open with that password', { ANDROID_KEYSTORE_PASSWORD: 'errada' }, '--release'],
])('a build that cannot succeed says so first: %s', (frase, falta, argumento) => {
  const { status, stderr } = construir({ ...COM_TUDO, ...falta }, argumento);
  expect([status, stderr.trim().split('\n')]).toEqual([1, [expect.stringContaining(frase)]]);
});

const ler = (arquivo: string) => fs.readFileSync(nela('android', arquivo), 'utf8');
const permissoes = () =>
  [
    ...ler('app/src/main/AndroidManifest.xml').matchAll(
      /<uses-permission android:name="android.permission.(\w+)"(?! tools:node="remove")/g,
    ),
  ]
    .map(([, nome]) => nome)
    .sort();

comFerramentas('a release is signed with the own key, and its project generated anew for other settings', () => {
  const publicar = (env = {}) => {
    const { status, stdout, stderr } = construir({ ...COM_TUDO, ...env }, '--release');
    expect(status, stderr).toBe(0);
    return /The signed package: (.+)/.exec(stdout)?.[1] ?? '';
  };
  expect(fs.readFileSync(publicar(), 'utf8').trim()).toBe(nela('chaves.jks'));
  // Each is a question to the user, or to the store that sells the app.
  expect(permissoes()).toEqual([
    'ACCESS_BACKGROUND_LOCATION',
    'ACCESS_COARSE_LOCATION',
    'ACCESS_FINE_LOCATION',
    'FOREGROUND_SERVICE',
    'FOREGROUND_SERVICE_LOCATION',
    'INTERNET',
    'MODIFY_AUDIO_SETTINGS',
    'READ_CONTACTS',
    'READ_EXTERNAL_STORAGE',
    'RECORD_AUDIO',
    'REQUEST_INSTALL_PACKAGES',
    'SCHEDULE_EXACT_ALARM',
    'USE_EXACT_ALARM',
    'VIBRATE',
    'WRITE_CONTACTS',
    'WRITE_EXTERNAL_STORAGE',
  ]);
  const manifesto = ler('app/src/main/AndroidManifest.xml');
  expect(manifesto).toMatch(/name=".MainActivity"[^>]* android:screenOrientation="portrait"/);

  // The same settings keep the project, and with it what was compiled.
  fs.writeFileSync(nela('android/compilado'), '');
  publicar();
  expect(fs.existsSync(nela('android/compilado'))).toBe(true);

  const app = JSON.parse(fs.readFileSync(nela('app.json'), 'utf8'));
  app.expo.android.googleServicesFile = './push.json';
  fs.writeFileSync(nela('app.json'), JSON.stringify(app));
  fs.writeFileSync(nela('push.json'), '{}');
  publicar({ EXPO_PUBLIC_CHAVE_NAVEGACAO: 'chave-do-guia' });
  expect(fs.existsSync(nela('android/compilado'))).toBe(false);
  expect(ler('app/google-services.json')).toBe('{}');
  expect(ler('app/src/main/AndroidManifest.xml')).toContain(
    '"com.google.android.geo.API_KEY" android:value="chave-do-guia"',
  );
});
