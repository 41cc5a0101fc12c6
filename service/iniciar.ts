import fs from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';
import { mostrarEmails } from './base/correio';
import { semControles } from './base/terminal';
import { SENHA_DEMO, semearDemo, USUARIOS_DEMO } from './demo';
import { adiantarDemo } from './demo/calendario';
import { criarServico } from './servidor';

const OPCOES = {
  /** Begins afresh. */
  novo: { type: 'boolean' },
  porta: { type: 'string', default: '8080' },
  maquina: { type: 'string' },
  /** Folder of the service's database. */
  dados: { type: 'string', default: '.dados' },
  /** Folder of the browser build, or the address where another program serves it. */
  web: { type: 'string' },
  pagina: { type: 'string' },
} as const;

process.env.TZ = 'America/Sao_Paulo'; // the company's day, wherever this machine stands

async function iniciar() {
  const { novo, porta, maquina, dados, web, pagina } = parseArgs({ options: OPCOES }).values;
  const arquivo = path.join(dados, 'servico.db');
  fs.mkdirSync(dados, { recursive: true });
  if (novo) for (const fim of ['', '-wal', '-shm']) fs.rmSync(arquivo + fim, { force: true });

  mostrarEmails(({ para, assunto, texto }) =>
    console.log(semControles(`  E-mail to ${para}: ${assunto}\n${texto}`).replaceAll('\n', '\n    '), '\n'),
  );
  const moldura = { senha: SENHA_DEMO, usuarios: USUARIOS_DEMO };
  const { endereco, armazem } = await criarServico({
    arquivo,
    semear: semearDemo,
    web,
    moldura,
    porta: Number(porta),
    maquina,
  });
  adiantarDemo(armazem);
  console.log(`\n  Brovela App: ${pagina ?? endereco}\n\n  Sign in to the demo company (password ${SENHA_DEMO}):`);
  for (const { nome, email, papel } of USUARIOS_DEMO) console.log(`    ${email.padEnd(22)} ${nome}, ${papel}`);
  console.log('\n  Ctrl+C stops it.\n');
}

iniciar().catch((erro: NodeJS.ErrnoException) => {
  console.error(
    erro.code === 'EADDRINUSE'
      ? 'That port is in use. Stop the other program, or choose another port: npm start -- --porta 8090'
      : `The service could not start: ${erro.message}`,
  );
  process.exit(1);
});
