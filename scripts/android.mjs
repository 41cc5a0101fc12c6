// Builds the app and runs it on a connected phone or an emulator, together with the local service.
// With --release it makes the signed package that people install.
import { execFile, spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { construirWeb, desistir, garantirPacotes, resumir, rodar, rodarPacote } from './comum.mjs';

const { env } = process;
const paraPublicar = process.argv.includes('--release');
const doJava = (programa) => (env.JAVA_HOME ? path.join(env.JAVA_HOME, 'bin', programa) : programa);
const adb = path.join(env.ANDROID_HOME ?? '', 'platform-tools', 'adb');
const perguntar = (programa, ...argumentos) => spawnSync(programa, argumentos, { encoding: 'utf8' });
const aparelhos = (lista) => [...lista.matchAll(/^(\S+)\tdevice$/gm)].map(([, aparelho]) => aparelho);

function conferirFerramentas() {
  if (!/^javac 17\b/.test(perguntar(doJava('javac'), '-version').stdout))
    desistir('This needs JDK 17, neither older nor newer: install it, and set JAVA_HOME to its folder.');
  const { error, stdout } = perguntar(adb, 'devices');
  if (error)
    desistir("This needs the Android tools: install Android Studio, and set ANDROID_HOME to its SDK's folder.");
  if (!paraPublicar && aparelhos(stdout).length === 0)
    desistir('Connect a phone with USB debugging and allow this computer on its screen, or start an emulator.');
}

function conferirChave() {
  if (!/^https:/.test(env.EXPO_PUBLIC_SERVER_URL))
    desistir("A release needs the address of the company's service: set EXPO_PUBLIC_SERVER_URL=https://…");
  if (!env.ANDROID_KEYSTORE || !env.ANDROID_KEYSTORE_PASSWORD)
    desistir(
      'A release is signed with your own key: set ANDROID_KEYSTORE and ANDROID_KEYSTORE_PASSWORD (see README.md).',
    );
  env.ANDROID_KEYSTORE = path.resolve(env.ANDROID_KEYSTORE);
  env.ANDROID_KEY_ALIAS ??= 'brovela';
  const senha = ['-storepass:env', 'ANDROID_KEYSTORE_PASSWORD'];
  const chave = ['-keystore', env.ANDROID_KEYSTORE, '-alias', env.ANDROID_KEY_ALIAS];
  if (perguntar(doJava('keytool'), '-list', ...chave, ...senha).status !== 0)
    desistir(
      `${env.ANDROID_KEYSTORE} does not open with that password, or holds no key named ${env.ANDROID_KEY_ALIAS}.`,
    );
}

/** An Android project keeps the settings that it was generated with, so changed ones need a new project. */
async function gerarProjeto() {
  const marca = 'android/origem';
  const { googleServicesFile = '' } = JSON.parse(fs.readFileSync('app.json', 'utf8')).expo.android;
  const origem = resumir([
    'app.json',
    'package-lock.json',
    'react-native.config.js',
    'plugins',
    'assets',
    googleServicesFile,
  ]);
  if (fs.existsSync(marca) && fs.readFileSync(marca, 'utf8') === origem) return;
  try {
    fs.rmSync('android', { recursive: true, force: true });
  } catch {
    // On Windows, Gradle holds on to its files for hours.
    desistir('The folder "android" is in use: run "gradlew --stop" in it, and then this command again.');
  }
  if ((await rodarPacote('expo', ['prebuild', '--platform', 'android', '--no-install'])) !== 0)
    desistir('The Android project could not be generated; the reason stands above.');
  fs.writeFileSync(marca, origem);
}

async function publicar() {
  const gradle = ['-jar', 'gradle/wrapper/gradle-wrapper.jar', 'app:assembleRelease'];
  if ((await rodar(doJava('java'), gradle, { cwd: 'android' })) !== 0)
    desistir('The package could not be built; the reason stands above.');
  const { version, android } = JSON.parse(fs.readFileSync('app.json', 'utf8')).expo;
  const pacote = path.resolve('dist-android', `brovela-${version}-${android.versionCode}.apk`);
  fs.mkdirSync('dist-android', { recursive: true });
  fs.copyFileSync('android/app/build/outputs/apk/release/app-release.apk', pacote);
  console.log(`\nThe signed package: ${pacote}`);
}

/**
 * Phones reach the local service, and the app's code at each start, through the cable. They forget the way when it is
 * unplugged.
 */
function ligarCabos() {
  execFile(adb, ['devices'], (_, lista) => {
    for (const aparelho of aparelhos(lista))
      for (const porta of ['tcp:8080', 'tcp:8081']) execFile(adb, ['-s', aparelho, 'reverse', porta, porta], () => {});
  });
}

conferirFerramentas();
if (paraPublicar) conferirChave();
await garantirPacotes();
if (paraPublicar) {
  await gerarProjeto();
  await publicar();
  process.exit();
}

const proprio = !env.EXPO_PUBLIC_SERVER_URL;
// The phone's colleagues work in the browser.
const pagina = proprio && (await construirWeb());
env.EXPO_PUBLIC_SERVER_URL ??= 'http://localhost:8080';
await gerarProjeto();
const parar = new AbortController();
const servico =
  pagina &&
  rodar(process.execPath, ['--import', 'tsx', 'service/iniciar.ts', '--web', pagina], { signal: parar.signal }).catch(
    () => 0,
  );
ligarCabos();
setInterval(ligarCabos, 5000);
const falhou = await rodarPacote('expo', ['run:android']);
if (falhou) parar.abort();
process.exit((await servico) || falhou);
