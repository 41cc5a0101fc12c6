// Lets phones and the service live through random days on all cores, for so many minutes: npm run soak -- 30
// A second number says on how many cores: npm run soak -- 30 2
import { execFile } from 'node:child_process';
import { randomInt } from 'node:crypto';
import os from 'node:os';
import { promisify } from 'node:util';
import { desistir, garantirPacotes, programa } from './comum.mjs';

/** Each start of a phone loads a copy of the app that is never freed, so a process lives only so many days. */
const DIAS = 60;

const minutos = Number(process.argv[2] ?? 30);
if (!(minutos > 0)) desistir('Say how many minutes it should run: npm run soak -- 30');
await garantirPacotes();

const inicio = Date.now();
const passados = () => (Date.now() - inicio) / 60_000;
let bons = 0;
let falhas = 0;

async function insistir() {
  while (passados() < minutos) {
    const semente = randomInt(2, 2 ** 31);
    const env = { ...process.env, CONVERGENCIA: DIAS, SEMENTE: semente };
    try {
      const soOsDias = ['run', 'convergencia', '-t', 'whatever people do'];
      await promisify(execFile)(process.execPath, [programa('vitest'), ...soOsDias], { env, maxBuffer: 2 ** 26 });
      bons += DIAS;
    } catch ({ stdout, stderr }) {
      falhas += 1;
      console.error(`${stdout}${stderr}`);
      console.error(`To repeat it: CONVERGENCIA=${DIAS} SEMENTE=${semente} npx vitest run convergencia`);
    }
    console.log(`${passados().toFixed(1)} min: ${bons} good days, ${falhas} failed runs`);
  }
}

await Promise.all(Array.from({ length: Number(process.argv[3]) || os.availableParallelism() }, insistir));
process.exit(falhas > 0 ? 1 : 0);
