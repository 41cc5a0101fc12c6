import { ligarAparelho } from '@tests/node/aparelho';
import type { Memoria } from '@tests/node/memoria';
import { quemEntrou } from '@tests/node/usuario';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { UsuarioSessao } from '@/core/session/estado';
import type { Inicio } from './bootstrap';

vi.mock('@/ui/widgets/Ico', () => ({ carregarIcones: async () => undefined }));
vi.mock('@/core/acesso/useModuloAccess', () => ({ relerAcesso: async () => undefined }));

/** What the phone's database waits for before it opens. */
const abertura = vi.hoisted(() => ({ espera: Promise.resolve() }));
vi.mock('@/platform/abaUnica', () => ({ emNavegador: false, reservarBanco: () => abertura.espera }));
beforeEach(() => {
  abertura.espera = Promise.resolve();
});

const MARINA = quemEntrou(1, 'Marina');
const RAFAEL = quemEntrou(2, 'Rafael');

async function ligar(memoria?: Memoria) {
  const guardada = ligarAparelho('http://servico.invalid', memoria);
  const [{ bootstrap }, { getDb }, { prepararBancoParaEntrada }, { encerrarSessao }, { useAppStore }] =
    await Promise.all([
      import('./bootstrap'),
      import('@/core/db/conexao'),
      import('@/core/acesso/entrada'),
      import('@/core/acesso/encerrar'),
      import('@/core/session/estado'),
    ]);
  const vistos: Inicio[] = [];
  return {
    getDb,
    prepararBancoParaEntrada,
    encerrarSessao,
    memoria: guardada,
    /** What the start has put on the screen, the newest last. */
    vistos,
    iniciar: () => bootstrap((inicio) => vistos.push(inicio)),
    usuario: () => useAppStore.getState().user?.nome,
    clientes: async () =>
      (await (await getDb()).getAllAsync<{ nome: string }>('SELECT nome FROM clientes')).map(({ nome }) => nome),
  };
}

/** A phone that Marina has used, and that remembers the session of `lembrado`. Its database opens with `abrir`. */
async function religar(lembrado: UsuarioSessao) {
  const antes = await ligar();
  await antes.prepararBancoParaEntrada(MARINA);
  await (await antes.getDb()).runAsync("INSERT INTO clientes (id, nome) VALUES (1, 'Ana')");
  antes.memoria.segredos.set('auth_token', 'x').set('auth_user', JSON.stringify(lembrado));
  let abrir = () => {};
  let falhar = (_erro: Error) => {};
  abertura.espera = new Promise((pronto, recusar) => {
    abrir = pronto;
    falhar = recusar;
  });
  const darBancoA = ({ id, empresa_id, nome }: UsuarioSessao) =>
    antes.memoria.bancos
      .get('kolvimart.db')
      ?.prepare("UPDATE app_config SET valor = ? WHERE chave = 'dono_banco'")
      .run(JSON.stringify({ usuarioId: id, empresaId: empresa_id, nome }));
  return { ...(await ligar(antes.memoria)), abrir, falhar, darBancoA };
}

test('a phone whose small settings cannot be read starts all the same', async () => {
  const antes = await religar(MARINA);
  antes.abrir();
  antes.memoria.chaves.get = () => {
    throw new Error('Database Error');
  };
  await antes.iniciar();
  expect([antes.usuario(), await antes.clientes()]).toEqual(['Marina', ['Ana']]);
});

test('a phone that stopped halfway through a simulated login forgets the operator', async () => {
  const { memoria, iniciar } = await ligar();
  memoria.segredos.set('auth_token_dev_backup', 'do-operador').set('auth_user_dev_backup', '{"id":1}');
  await iniciar();
  expect([...memoria.segredos.keys()]).toEqual([]);
});

describe('the screens of who used the phone last', () => {
  test('stand before the database is open, and what is asked of it meanwhile waits', async () => {
    const { abrir, iniciar, vistos, usuario, getDb, clientes } = await religar(MARINA);
    const inicio = iniciar();
    await vi.waitFor(() => expect(vistos).toMatchObject([{ fase: 'pronto' }]));
    expect(usuario()).toBe('Marina');
    const salvo = getDb().then((bd) => bd.runAsync("INSERT INTO clientes (id, nome) VALUES (2, 'Bruna')"));
    abrir();
    await Promise.all([inicio, salvo]);
    expect(await clientes()).toEqual(['Ana', 'Bruna']);
    expect(new Set(vistos).size).toBe(1);
  });

  test('give way to the reason why it does not open, before any of them hears of it', async () => {
    const { falhar, iniciar, vistos, usuario, getDb } = await religar(MARINA);
    const inicio = iniciar();
    await vi.waitFor(() => expect(vistos).toHaveLength(1));
    const quandoSoube = getDb().catch(() => vistos.at(-1));
    falhar(new Error('disk I/O error'));
    await inicio;
    const motivo = { fase: 'falhou', erroInicial: 'disk I/O error' };
    expect([await quandoSoube, vistos.at(-1)]).toEqual([motivo, motivo]);
    expect(usuario()).toBeUndefined();
    await expect(getDb()).rejects.toThrow('disk I/O error');
  });

  test('say that the app is starting while it takes long, and are there again afterwards', async () => {
    const { abrir, iniciar, vistos } = await religar(MARINA);
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const inicio = iniciar();
    while (vistos.length < 2) {
      await new Promise(setImmediate);
      vi.runAllTimers();
    }
    vi.useRealTimers();
    expect(vistos).toMatchObject([{ fase: 'pronto' }, { fase: 'pronto', esperando: true }]);
    abrir();
    await inicio;
    expect(vistos.at(-1)).toBe(vistos[0]);
  });

  test('end in the sign-in when the data turn out to be another’s, which nobody gets or changes', async () => {
    const { abrir, iniciar, vistos, usuario, getDb, clientes, darBancoA, encerrarSessao } = await religar(MARINA);
    darBancoA(RAFAEL); // as where the phone could not write down who entered last
    const inicio = iniciar();
    await vi.waitFor(() => expect(vistos).toHaveLength(1));
    const salvo = getDb().then((bd) => bd.runAsync("UPDATE clientes SET nome = 'de Marina'"));
    const recusado = expect(salvo).rejects.toThrow('SESSAO_ENCERRADA');
    abrir();
    await Promise.all([inicio, recusado]);
    expect(vistos.map(({ fase }) => fase)).toEqual(['pronto', 'iniciando', 'pronto']);
    await encerrarSessao({ apagarDados: true, avisarServidor: false }); // a question to Marina was still open
    expect([usuario(), await clientes()]).toEqual([undefined, ['Ana']]);
  });

  test.each(['stay', 'go'])('end in the sign-in when the session ends meanwhile; the data %s', async (dados) => {
    const { abrir, iniciar, vistos, usuario, clientes, encerrarSessao } = await religar(MARINA);
    const inicio = iniciar();
    await vi.waitFor(() => expect(vistos).toHaveLength(1));
    const fim = encerrarSessao({ apagarDados: dados === 'go', avisarServidor: false });
    abrir();
    await Promise.all([inicio, fim]);
    expect([usuario(), await clientes()]).toEqual([undefined, dados === 'go' ? [] : ['Ana']]);
  });
});

test('who comes after another account sees nothing before that account’s data are dealt with', async () => {
  const { abrir, iniciar, vistos, usuario, clientes } = await religar(RAFAEL);
  const inicio = iniciar();
  await new Promise((pronto) => setTimeout(pronto, 50));
  expect([vistos, usuario()]).toEqual([[], undefined]);
  abrir();
  await inicio;
  expect([usuario(), await clientes()]).toEqual(['Rafael', []]);
});
