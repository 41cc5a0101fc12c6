import { createHash } from 'node:crypto';
import { emailsDe } from '@service/base/correio';
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

let servico: Servico;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  servico = await criarServico({ semear: semearDemo });
});
afterEach(async () => {
  vi.useRealTimers();
  await servico.fechar();
});

async function pedir(metodo: string, caminho: string, corpo?: unknown, token = '') {
  const resposta = await fetch(`${servico.endereco}/api${caminho}`, {
    method: metodo,
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
    body: corpo ? JSON.stringify(corpo) : null,
  });
  return { status: resposta.status, ...(await resposta.json()) };
}
const entrar = (login: string, senha = SENHA_DEMO) => pedir('POST', '/app/login', { login, senha });
const passar = (minutos: number) => vi.setSystemTime(Date.now() + minutos * 60_000);
const ultimo = (email: string) => emailsDe(servico.armazem, email).at(-1)?.texto ?? '';

const empresa = {
  tipo_pessoa: 'pj',
  documento: '11222333000181',
  logradouro: 'Rua Sete',
  numero: '12',
  bairro: 'Centro',
  cidade: 'Contagem',
  razao_social: 'Volt Certo Ltda',
  admin_nome: 'Davi Moreira',
  admin_email: 'davi@volt.com.br',
  admin_telefone: '(31) 98888-7777',
  senha: 'Volta2030',
  senha_confirmation: 'Volta2030',
};

it('lets a new company in only with the mailed code, while the code is good', async () => {
  await pedir('POST', '/register', empresa);
  expect(await entrar('davi@volt.com.br', 'Volta2030')).toMatchObject({ status: 403, precisa_codigo: true });
  const confirmar = (codigo?: string) =>
    pedir('POST', '/confirmar-email-publico', { email: 'davi@volt.com.br', codigo });
  const codigo = () => /\d{6}/.exec(ultimo('davi@volt.com.br'))?.[0];

  const antigo = codigo();
  passar(16);
  expect(await confirmar(antigo)).toMatchObject({ status: 422, message: expect.stringContaining('não vale mais') });
  await pedir('POST', '/reenviar-codigo-publico', { email: 'davi@volt.com.br' });
  for (let i = 0; i < 5; i++) expect((await confirmar('')).status).toBe(422);
  expect((await confirmar(codigo())).status).toBe(422);
  await pedir('POST', '/reenviar-codigo-publico', { email: 'davi@volt.com.br' });
  expect((await confirmar(codigo())).status).toBe(200);

  for (const login of ['davi@volt.com.br', '11.222.333/0001-81', '31988887777', '+55 31 98888-7777'])
    expect(await entrar(login, 'Volta2030')).toMatchObject({ status: 200, empresa: { nome: 'Volt Certo Ltda' } });
  expect(servico.armazem.lerAjuste(2, 'empresa')).toMatchObject({ endereco: 'Rua Sete, 12 - Centro, Contagem' });
});

it('names the field of each refusal of a company sign-up', async () => {
  const { errors } = await pedir('POST', '/register', {
    ...empresa,
    documento: '11222333000180',
    admin_email: 'marina@demo.com.br',
    senha_confirmation: 'outra',
  });
  expect(Object.keys(errors)).toEqual(['documento', 'admin_email', 'senha']);
});

it('closes an account for ten minutes after five wrong passwords', async () => {
  for (let i = 0; i < 5; i++) expect((await entrar('cicero@demo.com.br', 'errada')).status).toBe(401);
  expect((await entrar('cicero@demo.com.br')).status).toBe(429);
  const naPagina = new URLSearchParams({ login: 'cicero@demo.com.br', senha: SENHA_DEMO });
  const pagina = await fetch(`${servico.endereco}/orcamentos/1/pdf`, { method: 'POST', body: naPagina });
  expect(await pagina.text()).toContain('Muitas tentativas');
  expect((await entrar('rafael@demo.com.br')).status).toBe(200);
  passar(11);
  expect((await entrar('cicero@demo.com.br')).status).toBe(200);
});

it('ends the access of another user only for an administrator', async () => {
  const marina = await entrar('marina@demo.com.br');
  const rafael = await entrar('rafael@demo.com.br');
  const encerrar = (id: number, token: string) => pedir('POST', `/app/seguranca/encerrar/${id}`, undefined, token);
  expect((await encerrar(1, rafael.token)).status).toBe(403);
  expect((await encerrar(2, marina.token)).status).toBe(200);
  expect((await pedir('GET', '/app/perfil', undefined, rafael.token)).status).toBe(401);
  const { dispositivos } = await pedir('GET', '/app/seguranca', undefined, marina.token);
  expect(dispositivos.filter((d: { derrubado: boolean }) => d.derrubado)).toMatchObject([{ id_usuario: 2 }]);
});

it('changes a forgotten password through the mailed link, once, and signs everybody out', async () => {
  const { token } = await entrar('marina@demo.com.br');
  await pedir('POST', '/app/password/send', { login: 'marina@demo.com.br' });
  const [link = ''] = /http\S+/.exec(ultimo('marina@demo.com.br')) ?? [];
  const trocar = async (senha: string) =>
    (await fetch(link, { method: 'POST', body: new URLSearchParams({ senha }) })).text();
  expect(await trocar('curta')).toContain('pelo menos 8 caracteres');
  expect(await trocar('12345678')).toContain('letras e números');
  expect(await trocar('NovaSenha9')).toContain('Senha alterada');
  expect(await trocar('OutraSenha9')).toContain('não vale mais');
  expect((await pedir('GET', '/app/perfil', undefined, token)).status).toBe(401);
  expect((await entrar('marina@demo.com.br', 'NovaSenha9')).status).toBe(200);
});

it('accepts a Google code once, and only with the verifier behind its challenge', async () => {
  const desafio = createHash('sha256').update('segredo').digest('base64url');
  const autorizar = async () => {
    const campos = { desafio, nome: 'Lia Couto', email: 'lia@gmail.com' };
    const pagina = await fetch(`${servico.endereco}/auth/google`, {
      method: 'POST',
      body: new URLSearchParams(campos),
    });
    return /code=([\w-]+)/.exec(await pagina.text())?.[1];
  };
  const trocar = (code: string | undefined, verifier: string) =>
    pedir('POST', '/app/auth/google/exchange', { code, verifier });
  expect((await trocar(await autorizar(), 'outro')).status).toBe(422);
  const codigo = await autorizar();
  // The phone may never have heard the answer: a sign-in is the first one until a session was used.
  expect(await trocar(codigo, 'segredo')).toMatchObject({ primeiro_login: true, usuario: { nome: 'Lia Couto' } });
  expect((await trocar(codigo, 'segredo')).status).toBe(422);
  const { primeiro_login, token } = await trocar(await autorizar(), 'segredo');
  expect(primeiro_login).toBe(true);
  await pedir('GET', '/app/perfil', undefined, token);
  expect(await trocar(await autorizar(), 'segredo')).toMatchObject({ primeiro_login: false });
});
