// Starts the app in the browser with the local service and its demo company.
import { construirWeb, filhos, garantirPacotes, rodar, rodarPacote } from './comum.mjs';

const argumentos = process.argv.slice(2).filter((argumento) => argumento !== '--dev');

await garantirPacotes();
const servir = (...mais) => rodar(process.execPath, ['--import', 'tsx', 'service/iniciar.ts', ...mais, ...argumentos]);

process.on('exit', () => {
  for (const filho of filhos) filho.kill();
});
for (const sinal of ['SIGINT', 'SIGTERM']) process.on(sinal, () => process.exit());
// A signal sent to npm ends only npm and the shell that it had started this with.
const { ppid } = process;
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid === ppid || process.exit(), 500);

if (process.argv.includes('--dev')) {
  // The page comes from Expo, which shows each saved file at once; the service answers beside it.
  const porta = argumentos.includes('--porta') ? argumentos[argumentos.indexOf('--porta') + 1] : '8080';
  const env = {
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
    EXPO_PUBLIC_SERVER_URL: process.env.EXPO_PUBLIC_SERVER_URL ?? `http://127.0.0.1:${porta}`,
  };
  const expo = rodarPacote('expo', ['start', '--web', '--localhost', '--port', '8081'], { env });
  process.exit(await Promise.race([servir('--pagina', 'http://localhost:8081'), expo]));
}
process.exit(await servir('--web', await construirWeb()));
