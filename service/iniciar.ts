import fs from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';
import { mostrarEmails } from './correio';
import { SENHA_DEMO, semearDemo, USUARIOS_DEMO } from './demo';
import { criarServico } from './servidor';

const { values } = parseArgs({
  options: {
    dados: { type: 'string', default: '.dados' },
    web: { type: 'string' },
    porta: { type: 'string', default: '8080' },
    maquina: { type: 'string', default: '127.0.0.1' },
    novo: { type: 'boolean', default: false },
    teste: { type: 'boolean', default: false },
  },
});

if (values.novo) fs.rmSync(values.dados, { recursive: true, force: true });
fs.mkdirSync(values.dados, { recursive: true });
const porta = Number(values.porta);

async function iniciar() {
  mostrarEmails(({ para, assunto, texto }) => console.log(`  E-mail to ${para}: ${assunto}\n    ${texto}\n`));
  const { endereco } = await criarServico({
    arquivo: path.join(values.dados, 'servico.db'),
    semear: semearDemo,
    web: values.web,
    porta,
    maquina: values.maquina,
    emTeste: values.teste,
  });
  console.log(`\n  Brovela App: ${endereco}\n\n  Sign in to the demo company (password ${SENHA_DEMO}):`);
  for (const { nome, email, papel } of USUARIOS_DEMO) console.log(`    ${email.padEnd(22)} ${nome}, ${papel}`);
  console.log('\n  Ctrl+C stops it.\n');
}

iniciar().catch((erro: NodeJS.ErrnoException) => {
  console.error(
    erro.code === 'EADDRINUSE'
      ? `Port ${porta} is in use. Stop the other program, or choose another port: npm start -- --porta ${porta + 1}`
      : `The service could not start: ${erro.message}`,
  );
  process.exit(1);
});
