import { publicarVersao } from '@service/features/atualizacao/rotas';
import { criarServico, type Servico } from '@service/servidor';
import { ligarAparelho } from '@tests/node/aparelho';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const instalador = vi.hoisted(() => ({
  buildInstalado: vi.fn(),
  temInstalador: () => true,
  instalar: vi.fn(async (_uri: string) => {}),
}));
vi.mock('@/platform/instalador', () => instalador);

const HORA_MS = 3_600_000;
const CONTEUDO = 'um pacote pequeno';

let servico: Servico;
beforeEach(async () => {
  servico = await criarServico();
  instalador.buildInstalado.mockReturnValue(3);
  instalador.instalar.mockClear();
});
afterEach(async () => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  await servico.fechar();
});

const publicar = (build: number) =>
  publicarVersao(
    servico.armazem,
    { build, versao: `1.${build}.0`, itens: [`O que há no ${build}`] },
    new File([CONTEUDO], 'brovela.apk'),
  );

async function ligar() {
  const { arquivos } = ligarAparelho(servico.endereco);
  const [{ verificarAtualizacao, useAtualizacaoApp }, { baixarEInstalar }] = await Promise.all([
    import('./oferta'),
    import('./instalar'),
  ]);
  const verificar = async () => {
    await verificarAtualizacao();
    return useAtualizacaoApp.getState();
  };
  return { arquivos, verificar, baixarEInstalar };
}

test('a newer version is offered with what is new since this one, and asked for every three hours', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { verificar } = await ligar();
  servico.falhas.preparar({ caminho: '/atualizacao', tipo: 'recusar', status: 500 });
  await publicar(4);
  expect(await verificar()).toBeNull();
  expect(await verificar()).toMatchObject({ versao: '1.4.0', build: 4, bytes: CONTEUDO.length });

  await publicar(5);
  vi.advanceTimersByTime(2 * HORA_MS);
  expect(await verificar()).toMatchObject({ build: 4 });
  vi.advanceTimersByTime(HORA_MS);
  expect((await verificar())?.versoes.map(({ itens }) => itens)).toEqual([['O que há no 5'], ['O que há no 4']]);

  vi.advanceTimersByTime(3 * HORA_MS);
  instalador.buildInstalado.mockReturnValue(5);
  expect(await verificar()).toBeNull();
});

test('an app without a build number asks for nothing', async () => {
  instalador.buildInstalado.mockReturnValue(0);
  const pedir = vi.fn();
  vi.stubGlobal('fetch', pedir);
  expect(await (await ligar()).verificar()).toBeNull();
  expect(pedir).not.toHaveBeenCalled();
});

test.each([
  ['https://pacotes.example/app.apk', true],
  ['SERVICO/app.apk', true],
  ['http://pacotes.example/app.apk', false],
  ['SERVICO@pacotes.example/app.apk', false],
  ['file:///sdcard/app.apk', false],
  ['/app.apk', false],
  [undefined, false],
])('a package at %s is taken: %s', async (endereco, aceito) => {
  const url = endereco?.replace('SERVICO', servico.endereco);
  vi.stubGlobal('fetch', async () => Response.json({ disponivel: true, build: 4, url }));
  expect((await (await ligar()).verificar())?.url).toBe(aceito ? url : undefined);
});

test('the package is downloaded once and handed to the installer', async () => {
  await publicar(4);
  const { arquivos, verificar, baixarEInstalar } = await ligar();
  const oferta = await verificar();
  if (!oferta) throw new Error('sem oferta');
  const progresso = vi.fn();
  expect(await baixarEInstalar(oferta, progresso).pronto).toBe('instalador');
  expect(progresso).toHaveBeenLastCalledWith(CONTEUDO.length, CONTEUDO.length);
  const [uri = ''] = instalador.instalar.mock.lastCall ?? [];
  expect(arquivos.get(uri)?.toString()).toBe(CONTEUDO);

  servico.falhas.preparar({ caminho: '/storage/', tipo: 'recusar', status: 500 });
  expect(await baixarEInstalar(oferta, progresso).pronto).toBe('instalador');
  arquivos.set(uri, Buffer.from('metade'));
  await expect(baixarEInstalar(oferta, progresso).pronto).rejects.toThrow('O servidor não entregou o arquivo.');
});

test('an incomplete package is thrown away, and a cancelled download installs nothing', async () => {
  await publicar(4);
  const { arquivos, verificar, baixarEInstalar } = await ligar();
  const oferta = await verificar();
  if (!oferta) throw new Error('sem oferta');
  await expect(baixarEInstalar({ ...oferta, bytes: 99 }, () => {}).pronto).rejects.toThrow(
    'O download ficou incompleto',
  );
  expect([...arquivos.keys()]).toEqual([]);

  const { pronto, cancelar } = baixarEInstalar(oferta, () => {});
  cancelar();
  await expect(pronto).rejects.toThrow();
  expect(instalador.instalar).not.toHaveBeenCalled();
  expect([...arquivos.keys()]).toEqual([]);
});
