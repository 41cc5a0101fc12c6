import { ligarAparelho } from '@tests/node/aparelho';
import type { Memoria } from '@tests/node/memoria';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { quemEntrou } from '@tests/node/usuario';
import Database from 'better-sqlite3';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { Botao } from '@/platform/alertas.tipos';
import { decidirEntrada, type Situacao } from './entrada';

const alertar = vi.hoisted(() => vi.fn<(titulo: string, texto: string, botoes: Botao[], sair: () => void) => void>());
vi.mock('@/platform/alertas', () => ({ alertar }));
beforeEach(() => void alertar.mockReset());

const MARINA = { usuarioId: 1, empresaId: 1, nome: 'Marina Duarte' };
const CHEIO: Situacao = { vazio: false, reconheceQuemEntra: false, pendentes: 0 };

test.each([
  ['the owner, with changes of their own', MARINA, { pendentes: 3 }, 'login', 'manter'],
  ['the same user in another company', { ...MARINA, empresaId: 2 }, {}, 'login', 'limpar'],
  ['somebody else', { ...MARINA, usuarioId: 2 }, {}, 'login', 'limpar'],
  ['somebody else, at the app’s start', { ...MARINA, usuarioId: 2 }, {}, 'abertura', 'limpar'],
  ['somebody else, over unsent changes', { ...MARINA, usuarioId: 2 }, { pendentes: 1 }, 'login', 'confirmar_descarte'],
  [
    'somebody else, over changes nobody can count',
    { ...MARINA, usuarioId: 2 },
    { pendentes: 'algumas' },
    'login',
    'confirmar_descarte',
  ],
  ['a new phone', null, { vazio: true }, 'login', 'adotar'],
  ['data without an owner that name the user', null, { reconheceQuemEntra: true, pendentes: 2 }, 'login', 'adotar'],
  ['a remembered session over data without an owner', null, { pendentes: 2 }, 'abertura', 'adotar'],
  ['a stranger over data without an owner', null, {}, 'login', 'limpar'],
  ['a stranger over unsent changes without an owner', null, { pendentes: 2 }, 'login', 'confirmar_descarte'],
] as const)('%s', (_caso, dono, situacao, modo, decisao) => {
  expect(decidirEntrada(dono, MARINA, { ...CHEIO, ...situacao }, modo)).toBe(decisao);
});

test.each([
  ['', []],
  [', with a change that both have yet to send', ['Carla']],
])('two phones that hold copies of the same data are two to the service%s', async (_, esperando) => {
  const { endereco } = await abrirServico();
  const velho = await ligarTelefone(endereco);
  await velho.fullSync();
  for (const nome of esperando) await velho.criar('clientes', { nome });
  const { bancos, arquivos, chaves } = velho.memoria;
  const copia: Memoria = {
    bancos: new Map([...bancos].map(([nome, banco]) => [nome, new Database(banco.serialize())])),
    arquivos: new Map(arquivos),
    chaves: new Map(chaves),
    segredos: new Map(), // Android lets nobody copy these: the user signs in again
  };
  await velho.criar('clientes', { nome: 'Ana' });
  await velho.push();
  const novo = await ligarTelefone(endereco, undefined, copia);
  if (esperando.length > 0) await novo.push();
  await novo.criar('clientes', { nome: 'Bruna' });
  await novo.push();
  const colega = await ligarTelefone(endereco, 'cicero@demo.com.br');
  await colega.fullSync();
  const novos = "SELECT nome FROM clientes WHERE nome IN ('Ana', 'Bruna', 'Carla') ORDER BY nome";
  expect(await colega.ler(novos)).toEqual(['Ana', 'Bruna', ...esperando].map((nome) => ({ nome })));
});

test('changes that cannot be counted are not none', async () => {
  ligarAparelho('http://servico.invalid');
  const [{ getDb }, { contarNaoEnviadas }] = await Promise.all([import('@/core/db/conexao'), import('./entrada')]);
  const bd = await getDb();
  expect(await contarNaoEnviadas()).toBe(0);
  await bd.runAsync('DROP TABLE sync_queue');
  expect(await contarNaoEnviadas()).toBe('algumas');
});

describe('another account’s unsent changes', () => {
  async function comAlteracaoDeMarina(recusada = 0) {
    ligarAparelho('http://servico.invalid');
    const [{ getDb }, { enqueueSync }, entrada, { lerDonoBanco }] = await Promise.all([
      import('@/core/db/conexao'),
      import('@/core/db/fila'),
      import('./entrada'),
      import('@/core/db/dono'),
    ]);
    const bd = await getDb();
    await entrada.prepararBancoParaEntrada(quemEntrou(1, 'Marina Duarte'));
    await bd.runAsync("INSERT INTO clientes (id, nome, _dirty) VALUES (1, 'Ana', 1)");
    await enqueueSync(bd, 'clientes', 1, 'update', { nome: 'Ana' });
    await bd.runAsync('UPDATE sync_queue SET falha_permanente = ?', [recusada]);
    const retrato = async () => ({
      dono: await lerDonoBanco(bd),
      clientes: await bd.getAllAsync('SELECT * FROM clientes'),
      fila: await bd.getAllAsync('SELECT * FROM sync_queue'),
    });
    return { entrar: () => entrada.prepararBancoParaEntrada(quemEntrou(2, 'Rafael Nogueira')), retrato };
  }

  test.each(['Usar a outra conta', 'no answer'])('stay untouched after "%s"', async (resposta) => {
    const { entrar, retrato } = await comAlteracaoDeMarina();
    const antes = await retrato();
    alertar.mockImplementation((_titulo, _texto, botoes, dispensar) => {
      const botao = botoes.find(({ texto }) => texto === resposta);
      (botao?.aoPressionar ?? dispensar)();
    });
    expect(await entrar()).toBe(false);
    expect(alertar).toHaveBeenCalledWith(
      'Alterações de outra conta',
      'Este aparelho tem 1 alteração de Marina Duarte que ainda não foi enviada. Para enviá-las, entre com a conta de ' +
        'Marina Duarte. Se continuar como Rafael Nogueira, elas serão descartadas.',
      expect.anything(),
      expect.anything(),
    );
    expect(await retrato()).toEqual(antes);
  });

  test('go only with the user’s word, also when the service had refused them', async () => {
    const { entrar, retrato } = await comAlteracaoDeMarina(1);
    alertar.mockImplementation((_titulo, texto, botoes) => {
      expect(texto).toContain('Este aparelho tem alterações de Marina Duarte que ainda não foram enviadas.');
      botoes.find((botao) => botao.texto === 'Descartar e continuar')?.aoPressionar?.();
    });
    expect(await entrar()).toBe(true);
    expect(await retrato()).toEqual({
      dono: { usuarioId: 2, empresaId: 1, nome: 'Rafael Nogueira' },
      clientes: [],
      fila: [],
    });
  });
});
