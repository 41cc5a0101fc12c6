/*
 * Runs sign-in, the end of a session and the simulated login on a test phone that talks to a real
 * instance of the service with demo data. `ligar` starts a phone, and `emUso` signs Marina in on
 * one and leaves a client and a setting there, so that tests can see what an ending keeps or
 * clears. The service is shared by all tests, while prepared faults and collected console output
 * belong to one test. After each test the output is searched for tokens and the demo password.
 */
import { inspect } from 'node:util';
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import { ligarAparelho } from '@tests/node/aparelho';
import type { Memoria } from '@tests/node/memoria';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { usuarioDaResposta } from '@/core/session/usuario';

/**
 * What a test changes at the service stays for the next ones, so each test signs in for itself and
 * relies on no earlier session.
 */
let servico: Servico;
let linhas: string[];
beforeAll(async () => {
  servico = await criarServico({ semear: semearDemo });
});
afterAll(() => servico.fechar());

beforeEach(() => {
  linhas = [];
  for (const nivel of ['log', 'info', 'warn', 'error', 'debug'] as const)
    vi.spyOn(console, nivel).mockImplementation((...partes) => {
      // By default `inspect` stops two levels down; a token deep inside a logged error would then
      // escape the check in `afterEach`.
      linhas.push(inspect(partes, { depth: 10 }));
    });
});
afterEach(() => {
  vi.restoreAllMocks();
  servico.falhas.limpar();
  // Comes last, so that a failure here still leaves the spies restored and the faults cleared for
  // the next test.
  expect(linhas.join('\n')).not.toMatch(new RegExp(`Bearer|${SENHA_DEMO}`));
});

/**
 * Handing over the `memoria` of an earlier phone stands for a restart of the app: what was stored
 * is still there.
 */
async function ligar(memoria?: Memoria) {
  const guardada = ligarAparelho(servico.endereco, memoria);
  // Imported only now, after `ligarAparelho` has prepared the phone that these modules are to run
  // on.
  const [api, conexao, dono, encerrar, entrada, estado, ganchos, login, preferencias, sessao, chaves] =
    await Promise.all([
      import('@/core/session/api'),
      import('@/core/db/conexao'),
      import('@/core/db/dono'),
      import('./encerrar'),
      import('./entrada'),
      import('@/core/session/estado'),
      import('@/core/session/ganchos'),
      import('@/core/session/login'),
      import('@/core/session/preferencias'),
      import('@/core/session/sessao'),
      import('@react-native-async-storage/async-storage'),
    ]);
  const bd = await conexao.getDb();
  // Spreading copies the exports, so a spy set on this object would not reach the app's own calls.
  // Tests spy on shared objects instead, such as `ganchosDaSessao`, `chaves` and
  // `memoria.segredos`.
  return {
    ...api,
    ...dono,
    ...encerrar,
    ...entrada,
    ...ganchos,
    ...login,
    ...preferencias,
    ...sessao,
    memoria: guardada,
    bd,
    chaves: chaves.default,
    estado: estado.useAppStore.getState,
    clientes: async () => (await bd.getAllAsync<{ nome: string }>('SELECT nome FROM clientes')).map((c) => c.nome),
    // The database is made ready for the new user before the store names them, so nothing that
    // watches the store meets the data of somebody else.
    async entrar(email = 'marina@demo.com.br', lembrar = true) {
      const { user } = await login.login(email, SENHA_DEMO, lembrar);
      await entrada.prepararBancoParaEntrada(user);
      estado.useAppStore.getState().setUser(user);
      return user;
    },
  };
}

/** A phone in use: somebody signed in, with data and a setting of their own. */
async function emUso() {
  const aparelho = await ligar();
  await aparelho.entrar();
  await aparelho.bd.runAsync("INSERT INTO clientes (id, nome) VALUES (1, 'Ana')");
  // Stands for what a user leaves outside the database; later tests look whether this key was kept
  // or cleared.
  await aparelho.chaves.setItem('orc_edicao:1:5', '{}');
  return aparelho;
}

describe('signing in', () => {
  test('only a remembered session outlives a restart, and signing in without it forgets the earlier one', async () => {
    const primeiro = await ligar();
    await primeiro.entrar();
    const reiniciado = await ligar(primeiro.memoria);
    expect(await reiniciado.getStoredUser()).toMatchObject({ nome: 'Marina Duarte', cargo: 'Administrador' });
    expect((await reiniciado.api.get('/sync')).status).toBe(200);
    // Not remembered: the token serves the running app, as the next request shows, but the third
    // start finds neither this session nor Marina's earlier one.
    await reiniciado.entrar('rafael@demo.com.br', false);
    expect((await reiniciado.api.get('/sync')).status).toBe(200);
    const denovo = await ligar(primeiro.memoria);
    expect(await denovo.getStoredUser()).toBeNull();
    expect(await denovo.getToken()).toBeNull();
  });

  test('a wrong password is told in the service’s words and ends no session', async () => {
    const { login, epocaAtual, estado } = await emUso();
    const erro = await login('marina@demo.com.br', 'errada').catch((falha: unknown) => falha);
    expect(erro).toHaveProperty('response.data', { ok: false, erro: 'E-mail ou senha incorretos.' });
    // The epoch goes up by one with each ended session, so 0 means that the refusal was not taken
    // for the end of this one.
    expect(epocaAtual()).toBe(0);
    expect(estado().isAuthenticated).toBe(true);
  });

  test('an answer without a token signs nobody in', async () => {
    const { login, getStoredUser } = await ligar();
    const corpo = {
      ok: true,
      usuario: { id: 1, nome: 'Ana', email: 'ana@demo.com.br' },
      empresa: { id: 1, nome: 'A' },
    };
    // Status 200 and `ok: true` leave the missing token as the sole reason to refuse this answer.
    servico.falhas.preparar({ caminho: '/login', tipo: 'recusar', status: 200, corpo });
    await expect(login('ana@demo.com.br', SENHA_DEMO)).rejects.toThrow('Erro ao fazer login.');
    expect(await getStoredUser()).toBeNull();
  });

  test('signing out closes the session at the service too', async () => {
    const { getToken, logout } = await emUso();
    // Read before signing out, because the phone forgets it then.
    const token = await getToken();
    await logout();
    // A bare `fetch` with the old token asks the service itself; the app's client would bring its
    // own handling of sessions into the answer.
    const resposta = await fetch(`${servico.endereco}/api/app/sync`, { headers: { Authorization: `Bearer ${token}` } });
    expect(resposta.status).toBe(401);
  });
});

describe('the end of a session', () => {
  test('two refused tokens at once end it once, and the data stay under their owner’s name', async () => {
    const { api, bd, chaves, clientes, epocaAtual, estado, getStoredUser, lerDonoBanco, sessaoEncerrando } =
      await emUso();
    estado().setTheme('dark');
    // Without this record the ending has to write the owner anew, which the last expectation of
    // this test looks for.
    await bd.runAsync("DELETE FROM app_config WHERE chave = 'dono_banco'");
    // The phone still holds its token, but the service no longer knows it and answers both
    // requests with 401.
    servico.armazem.db.exec('DELETE FROM sessoes');
    const respostas = await Promise.allSettled([api.get('/sync'), api.get('/sync')]);
    // A request that succeeded would put `false` in this list and fail the comparison.
    expect(respostas.map((r) => r.status === 'rejected' && r.reason.response.status)).toEqual([401, 401]);
    // The refused requests do not promise that the ending is over, so the test waits for it.
    await vi.waitFor(() => expect(sessaoEncerrando()).toBe(false));
    // Two refusals, yet one step from 0 to 1: the second did not start another ending.
    expect(epocaAtual()).toBe(1);
    expect(estado()).toMatchObject({ user: null, isAuthenticated: false, theme: 'dark' });
    expect(await getStoredUser()).toBeNull();
    expect(await clientes()).toEqual(['Ana']);
    expect(await chaves.getItem('orc_edicao:1:5')).toBe('{}');
    expect(await lerDonoBanco(bd)).toMatchObject({ usuarioId: 1, nome: 'Marina Duarte' });
  });

  test.each(['early', 'at the last step'])(
    'one that asks for the data to go clears them when it joins %s',
    async (quando) => {
      const { chaves, clientes, encerrarSessao, ganchosDaSessao, epocaAtual } = await emUso();
      let segundo: Promise<void> | undefined;
      // Keeps the promise of the second call without waiting for it. A step that waited for the
      // ending it belongs to would never finish.
      const juntarSe = async () => {
        segundo = encerrarSessao({ apagarDados: true, avisarServidor: true });
      };
      if (quando === 'early') vi.spyOn(ganchosDaSessao, 'pararRastreioDaSessao').mockImplementation(juntarSe);
      else vi.spyOn(chaves, 'removeItem').mockImplementation(juntarSe);
      // This call wants the data kept and the one that joins wants them gone; a single ending,
      // epoch 1, has to honour the stricter wish.
      await encerrarSessao({ apagarDados: false, avisarServidor: false });
      await segundo;
      expect(segundo).toBeDefined();
      expect(epocaAtual()).toBe(1);
      expect(await clientes()).toEqual([]);
      expect(await chaves.getAllKeys()).toEqual([]);
    },
  );

  test('an earlier clearing does not make the next end clear', async () => {
    const aparelho = await emUso();
    await aparelho.encerrarSessao({ apagarDados: true, avisarServidor: true });
    await aparelho.entrar();
    await aparelho.bd.runAsync("INSERT INTO clientes (id, nome) VALUES (2, 'Bruna')");
    // Bruna must survive: the wish to clear belongs to the first ending and may not linger into
    // this one.
    await aparelho.encerrarSessao({ apagarDados: false, avisarServidor: true });
    expect(await aparelho.clientes()).toEqual(['Bruna']);
  });

  test('a failure on the way is no obstacle; one to clear the data is told once the session has ended', async () => {
    const { aoEncerrarSessao, bd, chaves, encerrarSessao, estado, getToken, preencherGanchosDaSessao } = await emUso();
    const limpeza = vi.fn();
    // Registered ahead of `limpeza`, so the call of `limpeza` shows that one failing listener does
    // not stop the next.
    aoEncerrarSessao(() => {
      throw new Error('limpeza');
    });
    aoEncerrarSessao(limpeza);
    preencherGanchosDaSessao({
      pararRastreioDaSessao: () => Promise.reject(new Error('rastreio')),
      unregisterPushToken: () => Promise.reject(new Error('push')),
    });
    // The trigger makes each delete of a client fail, so this table cannot be emptied while the
    // rest can.
    await bd.execAsync("CREATE TRIGGER preso BEFORE DELETE ON clientes BEGIN SELECT RAISE(FAIL, 'preso'); END");
    // The rejection names the table, and what follows shows that keys, user and token were gone
    // all the same.
    await expect(encerrarSessao({ apagarDados: true, avisarServidor: true })).rejects.toThrow(
      'Não foi possível limpar: clientes',
    );
    expect(limpeza).toHaveBeenCalledOnce();
    expect(await chaves.getAllKeys()).toEqual([]);
    expect(estado().user).toBeNull();
    expect(await getToken()).toBeNull();
  });

  test.each(['before', 'during'])('an answer asked for %s the end reaches nobody', async (quando) => {
    const { api, encerrarSessao, ganchosDaSessao } = await emUso();
    // The delay keeps the answer on its way while the session ends.
    servico.falhas.preparar({ caminho: '/sync', tipo: 'demorar', ms: 100 });
    let cancelada: Promise<void> | undefined;
    const pedir = async () => {
      const atrasada = api.get('/sync');
      // The expectation is attached at once, so the rejection has a handler whenever it comes.
      cancelada = expect(atrasada).rejects.toMatchObject({ name: 'CanceledError', message: 'SESSAO_ENCERRADA' });
      await new Promise(setImmediate); // the request leaves
    };
    if (quando === 'before') await pedir();
    else vi.spyOn(ganchosDaSessao, 'pararRastreioDaSessao').mockImplementation(pedir);
    await encerrarSessao({ apagarDados: false, avisarServidor: false });
    // If the hook had never run, awaiting `undefined` below would pass without testing a thing.
    expect(cancelada).toBeDefined();
    await cancelada;
  });
});

describe('a simulated login', () => {
  // Posts to the service directly instead of calling `login`, so that the phone gets Rafael's
  // token and user while Marina stays signed in.
  async function simulado(aparelho: Awaited<ReturnType<typeof emUso>>) {
    const { data } = await aparelho.api.post('/login', { login: 'rafael@demo.com.br', senha: SENHA_DEMO });
    return { token: String(data.token), user: usuarioDaResposta(data) };
  }

  test('gets an empty phone; what was under way for the operator stops before the other token is in use', async () => {
    const aparelho = await emUso();
    const { token, user } = await simulado(aparelho);
    // Registers the prefix as one of the user's settings, so the key stored next has to go with
    // the exchange.
    aparelho.registrarPreferencias({ prefixos: ['pedidos-do-site:'] });
    await aparelho.chaves.setItem('pedidos-do-site:1', '[]');
    const epocasComOutroToken: number[] = [];
    // Taken and bound before the spy replaces `set`; fetched later, it would be the spy and call
    // itself.
    const gravar = aparelho.memoria.segredos.set.bind(aparelho.memoria.segredos);
    vi.spyOn(aparelho.memoria.segredos, 'set').mockImplementation((chave, valor) => {
      epocasComOutroToken.push(aparelho.epocaAtual());
      expect(aparelho.sessaoEncerrando()).toBe(true);
      return gravar(chave, valor);
    });
    await aparelho.trocarDonoParaSimulacao(token, user, 'Outra Empresa');
    // The secret store was written twice, both times after the epoch had gone from 0 to 1, so the
    // operator's session was already closed to late answers.
    expect(epocasComOutroToken).toEqual([1, 1]);
    expect(aparelho.sessaoEncerrando()).toBe(false);
    expect(aparelho.estado()).toMatchObject({ user: { id: 2 }, simulandoEmpresa: 'Outra Empresa' });
    expect(await aparelho.getToken()).toBe(token);
    expect(await aparelho.clientes()).toEqual([]);
    expect(await aparelho.chaves.getAllKeys()).toEqual([]);
    expect(await aparelho.lerDonoBanco(aparelho.bd)).toMatchObject({ usuarioId: 2 });
  });

  test('that cannot start leaves the operator signed in', async () => {
    const aparelho = await emUso();
    const { token, user } = await simulado(aparelho);
    const anterior = await aparelho.getToken();
    // With the secret store refusing each write, the exchange fails, and user, token and owner of
    // the database must all be as before.
    vi.spyOn(aparelho.memoria.segredos, 'set').mockImplementation(() => {
      throw new Error('cofre');
    });
    await expect(aparelho.trocarDonoParaSimulacao(token, user, 'Outra Empresa')).rejects.toThrow('cofre');
    expect(aparelho.estado()).toMatchObject({ user: { id: 1 }, simulandoEmpresa: null });
    expect(await aparelho.getToken()).toBe(anterior);
    expect(await aparelho.lerDonoBanco(aparelho.bd)).toMatchObject({ usuarioId: 1 });
  });

  test.each(['just before', 'during'])('does not bring back who signs out %s the exchange', async (quando) => {
    const aparelho = await emUso();
    const { token, user } = await simulado(aparelho);
    const trocar = () => aparelho.trocarDonoParaSimulacao(token, user, null);
    const sair = () => aparelho.encerrarSessao({ apagarDados: true, avisarServidor: false });
    // Both calls start in the order of the array, without waiting for each other. Either may
    // reject, hence `allSettled`; what counts is that nobody is signed in afterwards.
    await Promise.allSettled(quando === 'during' ? [trocar(), sair()] : [sair(), trocar()]);
    expect(aparelho.estado().user).toBeNull();
    expect(await aparelho.getToken()).toBeNull();
    expect(await aparelho.getStoredUser()).toBeNull();
    expect(aparelho.sessaoEncerrando()).toBe(false);
  });
});
