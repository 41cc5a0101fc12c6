import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

/** Ends the command with one sentence that says what to do. */
export function desistir(frase) {
  console.error(`\n${frase}`);
  process.exit(1);
}

/** Every program that was run, for a signal to be passed on. */
export const filhos = [];

/** Runs a program in this folder and gives its exit code. Windows finds neither npm nor npx this way. */
export function rodar(comando, argumentos = [], { env = {}, ...opcoes } = {}) {
  return new Promise((resolve, reject) => {
    const filho = spawn(comando, argumentos, { stdio: 'inherit', env: { ...process.env, ...env }, ...opcoes });
    filhos.push(filho);
    filho.on('error', reject);
    filho.on('exit', (codigo) => resolve(codigo ?? 1));
  });
}

export const rodarNpm = (linha, opcoes) => rodar(`npm ${linha}`, [], { shell: true, ...opcoes });

/** The file behind an installed package's command, for Node to run. */
export function programa(pacote) {
  const pasta = path.resolve('node_modules', pacote);
  return path.join(pasta, JSON.parse(fs.readFileSync(path.join(pasta, 'package.json'), 'utf8')).bin[pacote]);
}

export const rodarPacote = (pacote, argumentos, opcoes) =>
  rodar(process.execPath, [programa(pacote), ...argumentos], opcoes);

const quando = (arquivo) => fs.statSync(arquivo, { throwIfNoEntry: false })?.mtimeMs ?? 0;

const MARCA = 'node_modules/.package-lock.json';

async function instalarPacotes() {
  const instalar = (opcoes) => rodarNpm('ci --no-audit --no-fund --loglevel=error', opcoes);
  // Where a package has to be compiled, a shell reads the folder's path without quotes.
  if (!/[()&;|<>'"`$#]/.test(process.cwd())) return instalar();
  const cwd = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-pacotes-'));
  for (const arquivo of ['package.json', 'package-lock.json']) fs.copyFileSync(arquivo, path.join(cwd, arquivo));
  const codigo = await instalar({ cwd });
  if (codigo === 0) {
    fs.rmSync('node_modules', { recursive: true, force: true });
    // npm's list comes last: whoever finds it takes the installation for complete.
    const filter = (item) => !item.endsWith('.package-lock.json');
    fs.cpSync(path.join(cwd, 'node_modules'), 'node_modules', { recursive: true, verbatimSymlinks: true, filter });
    fs.copyFileSync(path.join(cwd, MARCA), MARCA);
  }
  fs.rmSync(cwd, { recursive: true, force: true });
  return codigo;
}

/** Installs the packages when they are missing or older than the lock file. */
export async function garantirPacotes() {
  const [maior = 0, menor = 0] = process.versions.node.split('.').map(Number);
  if (maior < 20 || (maior === 20 && menor < 19)) desistir('This needs Node.js 20.19 or newer: https://nodejs.org');
  if (quando(MARCA) >= quando('package-lock.json')) return;
  console.log('Installing packages…');
  if ((await instalarPacotes()) !== 0)
    desistir('The packages could not be installed. Check the network connection and run the command again.');
  // Files unpacked from a checkout can be newer than the installation that has just ended.
  fs.utimesSync(MARCA, new Date(), new Date());
}

const FONTES = [
  'index.ts',
  'app.json',
  'metro.config.js',
  'tsconfig.json',
  'package-lock.json',
  'src',
  'editor',
  'assets',
  'scripts/editor-pagina.mjs',
  'scripts/motores-pagina.mjs',
];
export const AMBIENTE_EXPO = { CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };

/** A short name for what a build is made from: these files and folders, and the settings that builds read. */
export function resumir(fontes) {
  const ajustes = Object.entries(process.env).filter(([nome]) => nome.startsWith('EXPO_PUBLIC_'));
  const resumo = createHash('sha256').update(JSON.stringify(ajustes.sort()));
  const visitar = (item) => {
    if (fs.statSync(item).isDirectory()) for (const nome of fs.readdirSync(item).sort()) visitar(path.join(item, nome));
    else if (!/\.test\.tsx?$/.test(item)) resumo.update(item).update(fs.readFileSync(item));
  };
  for (const fonte of fontes) if (fs.existsSync(fonte)) visitar(fonte);
  return resumo.digest('hex').slice(0, 16);
}

/**
 * Builds the browser app and gives its folder. A build is named by what it was made from, so unchanged sources are
 * built once, and several commands can work in one checkout.
 */
export async function construirWeb() {
  const pasta = path.join('dist-web', resumir(FONTES));
  if (!fs.existsSync(pasta)) {
    console.log('Building the browser app…');
    const rascunho = `${pasta}.${process.pid}`;
    const argumentos = ['export', '--platform', 'web', '--output-dir', rascunho];
    const codigo = await rodarPacote('expo', argumentos, {
      env: AMBIENTE_EXPO,
      stdio: ['ignore', 'ignore', 'inherit'],
    });
    if (codigo !== 0) desistir('The browser app could not be built; the reason stands above.');
    try {
      fs.renameSync(rascunho, pasta);
    } catch {
      fs.rmSync(rascunho, { recursive: true, force: true }); // another command finished the same build first
    }
  }
  fs.utimesSync(pasta, new Date(), new Date());
  const umDia = 86_400_000;
  for (const nome of fs.readdirSync('dist-web')) {
    const outra = path.join('dist-web', nome);
    if (quando(outra) < Date.now() - umDia) fs.rmSync(outra, { recursive: true, force: true });
  }
  return pasta;
}

const existe = (programa) => spawnSync('sh', ['-c', `command -v ${programa}`], { encoding: 'utf8' }).stdout?.trim();

/** Finds a Chromium, or installs one: the system's package or, where there is none, Playwright's own. */
export async function garantirChromium() {
  const { chromium } = await import('@playwright/test');
  const achar = () =>
    process.env.CHROMIUM ||
    [...['chromium', 'chromium-browser', 'google-chrome'].map(existe), chromium.executablePath()].find(
      (caminho) => caminho && fs.existsSync(caminho),
    );
  const presente = achar();
  if (presente) return presente;
  console.log('Installing Chromium…');
  if (existe('apt-get')) {
    // A new machine updates itself in its first minutes. apt waits only for the installation's lock, not for the lists'.
    const apt = `${process.getuid?.() === 0 ? '' : 'sudo '}apt-get -o DPkg::Lock::Timeout=600`;
    const atualizar = `for vez in 1 2 3 4 5 6; do ${apt} update && break; sleep 10; done`;
    const silencio = { stdio: ['inherit', 'ignore', 'inherit'], env: { DEBIAN_FRONTEND: 'noninteractive' } };
    await rodar('sh', ['-c', `${atualizar}; ${apt} install -y chromium fonts-noto-color-emoji`], silencio);
  }
  if (!achar()) await rodarPacote('playwright', ['install', ...(existe('apt-get') ? ['--with-deps'] : []), 'chromium']);
  return achar() || desistir('The browser tests need Chromium. Install it, or set CHROMIUM to its full path.');
}
