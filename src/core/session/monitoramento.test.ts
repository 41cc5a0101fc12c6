import { SENHA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { ligarAparelho } from '@tests/node/aparelho';
import { abrirServico } from '@tests/node/servico';
import { AxiosError, type AxiosResponse, CanceledError } from 'axios';
import { AppState } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { falhaSync } from './incidentes';
import { SessaoEncerrada } from './sessao';

const CONTADORES = 'brovela_monitoramento_contadores_v1';
const saidas = vi.hoisted(() => ({ json: '[]' }));
vi.mock('@/platform/saidas', () => ({ monitoramentoNativo: { saidasDesde: async () => saidas.json } }));

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});
afterEach(async () => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function ligar(entrar = true) {
  ligarAparelho(servico.endereco);
  const [monitoramento, { api }, { login }, { useAppStore }, { default: chaves }] = await Promise.all([
    import('./monitoramento'),
    import('./api'),
    import('./login'),
    import('./estado'),
    import('@react-native-async-storage/async-storage'),
  ]);
  if (entrar) useAppStore.getState().setUser((await login('marina@demo.com.br', SENHA_DEMO)).user);
  return {
    ...monitoramento,
    chaves,
    envio: vi.spyOn(api, 'post'),
    guardar: (contadores: object) => chaves.setItem(CONTADORES, JSON.stringify(contadores)),
    guardados: async () => JSON.parse((await chaves.getItem(CONTADORES)) ?? '{}'),
  };
}

test('250 incidents leave as 100, 100 and 50; what does not arrive is sent again', async () => {
  const { enviarIncidentes, envio, guardar, guardados } = await ligar();
  await guardar({ sync_falha: 250 });
  servico.falhas.preparar({ caminho: '/monitoramento/eventos', tipo: 'recusar', status: 500 });
  for (let vez = 0; vez < 5; vez++) await enviarIncidentes();
  const quantidades = envio.mock.calls.map(([, corpo]) => corpo);
  expect(quantidades).toEqual(
    [100, 100, 100, 50].map((quantidade) => ({ origem: 'android', eventos: [{ tipo: 'sync_falha', quantidade }] })),
  );
  expect(await guardados()).toEqual({ sync_falha: 0 });
  expect(servico.armazem.proximo('incidentes:sync_falha', 0)).toBe(250);
});

test('nothing leaves while signed out or in the background', async () => {
  const semUsuario = await ligar(false);
  await semUsuario.guardar({ app_anr: 1 });
  await semUsuario.enviarIncidentes();
  expect(semUsuario.envio).not.toHaveBeenCalled();
  const emSegundoPlano = await ligar();
  await emSegundoPlano.guardar({ app_anr: 1 });
  vi.spyOn(AppState, 'currentState', 'get').mockReturnValue('background');
  await emSegundoPlano.enviarIncidentes();
  expect(emSegundoPlano.envio).not.toHaveBeenCalled();
});

test('a burst of one kind counts once, and a count stops at 1,000', async () => {
  const { guardar, guardados, registrarIncidente } = await ligar(false);
  await guardar({ app_render_erro: 1000 });
  for (let vez = 0; vez < 10; vez++) void registrarIncidente('app_js_erro');
  await registrarIncidente('app_render_erro');
  expect(await guardados()).toEqual({ app_js_erro: 1, app_render_erro: 1000 });
});

test('each exit of the process counts once, however often the app starts', async () => {
  const { chaves, guardados, iniciarMonitoramento } = await ligar(false);
  vi.spyOn(AppState, 'addEventListener').mockReturnValue({ remove: () => undefined });
  const iniciar = async (ultima: string, ...lista: [tipo: string, instante: number][]) => {
    saidas.json = JSON.stringify(lista.map(([tipo, instante]) => ({ tipo, instante })));
    const parar = iniciarMonitoramento();
    await vi.waitFor(async () => expect(await chaves.getItem('brovela_monitoramento_saida_v1')).toBe(ultima));
    parar();
  };
  await iniciar('2000', ['app_anr', 2000], ['app_anr', 1000], ['saida_normal', 9000]);
  await iniciar('3000', ['app_crash_java', 3000], ['app_anr', 2000]);
  expect(await guardados()).toEqual({ app_anr: 2, app_crash_java: 1 });
});

const resposta = (status: number) =>
  new AxiosError('falhou', 'ERR_BAD_RESPONSE', undefined, undefined, { status } as AxiosResponse);

test.each([
  ['no network', new AxiosError('sem rede', 'ERR_NETWORK'), false],
  ['time-out', new AxiosError('demorou', 'ECONNABORTED'), false],
  ['cancelled', new CanceledError(), false],
  ['session ended', new SessaoEncerrada(), false],
  ['401', resposta(401), false],
  ['422', resposta(422), false],
  ['500', resposta(500), true],
  ['a fault of the app', new TypeError('x'), true],
])('a synchronisation that fails by %s', (_caso, erro, conta) => {
  expect(falhaSync(erro)).toBe(conta);
});

test('a slow synchronisation counts while it runs, refused changes at most every 15 minutes', async () => {
  const { guardados, medirSync } = await ligar(false);
  vi.useFakeTimers();
  const lenta = medirSync(
    () => new Promise((pronto) => setTimeout(pronto, 130_000)),
    async () => 2,
  );
  await vi.advanceTimersByTimeAsync(125_000);
  expect(await guardados()).toEqual({ sync_lento: 1 });
  await vi.advanceTimersByTimeAsync(300_000);
  await lenta;
  const sincronizar = () =>
    medirSync(
      async () => undefined,
      async () => 2,
    );
  await sincronizar();
  await vi.advanceTimersByTimeAsync(1);
  expect(await guardados()).toEqual({ sync_lento: 1, sync_pendente: 1 });
  await vi.advanceTimersByTimeAsync(900_000);
  await sincronizar();
  await vi.advanceTimersByTimeAsync(1);
  expect(await guardados()).toEqual({ sync_lento: 1, sync_pendente: 2 });
});
