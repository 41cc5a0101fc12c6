// Starts the app in the browser with the local service and its demo company.
import { construirWeb, garantirPacotes, rodar } from './comum.mjs';

const argumentos = process.argv.slice(2).filter((argumento) => argumento !== '--dev');
const emDesenvolvimento = process.argv.includes('--dev');

await garantirPacotes();
const servir = (...mais) => rodar(process.execPath, ['--import', 'tsx', 'service/iniciar.ts', ...mais, ...argumentos]);

for (const sinal of ['SIGINT', 'SIGTERM']) process.on(sinal, () => undefined); // the children end, then this does
if (emDesenvolvimento) {
  // The page comes from Expo, which shows each saved file at once; the service answers beside it.
  const porta = argumentos[argumentos.indexOf('--porta') + 1] ?? '8080';
  const endereco =
    process.env.EXPO_PUBLIC_SERVER_URL ?? `http://127.0.0.1:${argumentos.includes('--porta') ? porta : '8080'}`;
  const pagina = rodar('npx', ['expo', 'start', '--web'], {
    env: { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_PUBLIC_SERVER_URL: endereco },
  });
  process.exit(await Promise.race([servir(), pagina]));
}
process.exit(await servir('--web', await construirWeb()));
