import type { Servico } from '@service/servidor';
import { ligarMotorista, type Motorista } from '@tests/node/motorista';
import { abrirServico } from '@tests/node/servico';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { diaCivilISO } from '@/core/datas';
import type { Guia, Ouvintes } from '@/platform/guia/tipos';
import type { Destino } from './percurso';

const links = vi.hoisted(() => [] as string[]);
vi.mock('@/platform/abrirLink', () => ({ tentarAbrirLink: async (link: string) => links.push(link) }));
const alertas = vi.hoisted(() => [] as string[]);
vi.mock('@/platform/alertas', () => ({ alertar: (titulo: string) => alertas.push(titulo) }));

let servico: Servico;
let t: Motorista;
let paradas: Destino[];
/** What the kit was asked to do; its route outlives a view. */
let feitos: string[];

beforeEach(async () => {
  feitos = [];
  servico = await abrirServico();
  paradas = ['Ana', 'Bia'].map((cliente, i) => {
    const lugar = { latitude: -19 - i, longitude: -43 };
    const contato = { cliente_telefone: '31999990000', contato_nome: `Dona ${cliente} Dias` };
    const os = { titulo: cliente, status: 'agendada', tecnico_id: 1, ...contato, ...lugar };
    const vazia = { numero: null, titulo: null, hora: null, duracao_min: 60, endereco: '' };
    return {
      ...vazia,
      cliente,
      os_id: servico.armazem.gravar(1, 'os', os).id,
      data: diaCivilISO(),
      lat: -19 - i,
      lng: -43,
    };
  });
  t = await ligarMotorista(servico.endereco, 'cicero@demo.com.br');
  await t.fullSync();
  await t.receptor.mover(-19.5, -43.5);
});
afterEach(async () => {
  vi.useRealTimers();
  await t.pararRastreioDaSessao();
});

/** Opens the guidance on a kit that does as it is told. The user gives these answers, by the question's title. */
async function abrir(respostas: Record<string, string> = {}) {
  const { criarPercurso } = await import('./percurso');
  const perguntas: string[] = [];
  const responder = async ({ titulo }: { titulo: string }) => (perguntas.push(titulo) && respostas[titulo]) || null;
  const percurso = criarPercurso({ paradas, vincularOs: true }, { escolher: responder, avisar: responder });
  let ouvintes: Ouvintes = {};
  const anotar = <T>(feito: string, resposta: T) => Promise.resolve(feitos.push(feito)).then(() => resposta);
  const guia: Guia = {
    aceitarTermos: () => anotar('termos', true),
    iniciar: () => anotar('iniciar', 'ok'),
    liberar: () => anotar('liberar', undefined),
    ligarPosicao: () => ouvintes.posicao?.({ lat: -19.5, lng: -43.5 }),
    definirDestino: ({ titulo }) => anotar(`rota ${titulo}`, 'OK'),
    trechos: async () => feitos.filter((feito) => feito.startsWith('rota')),
    restante: async () => ({ segundos: 600, metros: 5000 }),
    ouvir(novos) {
      ouvintes = novos;
    },
    marcar: async () => true,
    guiar: async () => {},
    pararGuia: async () => {},
    desligarPosicao() {},
    visaoGeral() {},
  };
  percurso.aoCriar(guia);
  percurso.aoFicarPronto();
  const dizer = (status: string) =>
    vi.waitFor(() => expect(percurso.estado.getState().status).toContain(status), 10_000);
  return { ...percurso, perguntas, dizer, kit: () => ouvintes };
}

const A_CAMINHO = 'Marcar "a caminho"?';

test('a second try repeats nothing that was done; the arrival ends the travel', async () => {
  servico.falhas.preparar({ caminho: '/navegacao/destino', tipo: 'cair' });
  const p = await abrir({ [A_CAMINHO]: 'sim', 'Chegou?': 'sim' });
  await p.dizer('Confira a conexão');
  p.tentarDeNovo();
  await p.dizer('A caminho — registrado na OS');
  p.tentarDeNovo();
  await p.dizer('A caminho — registrado na OS');
  expect([feitos, p.perguntas]).toEqual([['termos', 'iniciar', 'rota Ana'], [A_CAMINHO]]);

  p.kit().chegada?.();
  await p.dizer('Chegada registrada');
  expect(await t.ler('SELECT lat_fim FROM os_apontamentos WHERE id_usuario = 3')).toEqual([{ lat_fim: -19.5 }]);
});

test('the guidance alone asks about the arrival; once it is closed, the tracker does', async () => {
  const p = await abrir({ [A_CAMINHO]: 'sim' });
  await p.dizer('A caminho — registrado na OS');
  await t.receptor.mover(-19, -43);
  p.kit().chegada?.();
  await vi.waitFor(() => expect(p.perguntas).toEqual([A_CAMINHO, 'Chegou?']));
  const doRastreio = () => alertas.filter((titulo) => titulo === 'Você chegou ao local?');
  expect(doRastreio()).toEqual([]);
  p.fechar();
  await t.receptor.mover(-19.001, -43);
  await vi.waitFor(() => expect(doRastreio()).toHaveLength(1));
});

test('guidance that was closed goes on at the same stop, on a new route once the service has forgotten it', async () => {
  const p = await abrir({ 'Pular esta parada?': 'pular' });
  await p.dizer('Navegação pelo GPS');
  await p.pular();
  await p.dizer('Navegação pelo GPS');
  p.fechar();
  const rotas = () => feitos.filter((feito) => feito.startsWith('rota'));

  const retomada = await abrir();
  await retomada.dizer('Navegação pelo GPS');
  expect([retomada.estado.getState().posicao, rotas()]).toEqual([1, ['rota Ana', 'rota Bia']]);
  retomada.fechar();

  servico.armazem.anotar(1, 'navegacao:3', null);
  await (await abrir()).dizer('Navegação pelo GPS');
  expect(rotas()).toEqual(['rota Ana', 'rota Bia', 'rota Bia']);
  t.estado().setUser(null);
  await vi.waitFor(() => expect(feitos.at(-1)).toBe('liberar'));
});

test.each<[string, (parada: Destino) => unknown]>([
  ['Permita a localização', () => Object.assign(t.receptor, { permitido: false })],
  ['Ative a localização', () => Object.assign(t.receptor, { ligado: false })],
  ['agendado para outro dia', (parada) => Object.assign(parada, { data: '2020-01-01' })],
  ['Revise o agendamento', (parada) => Object.assign(parada, { hora: '00:00' })],
  [
    'já foi encerrado',
    ({ os_id }) => servico.armazem.gravar(1, 'os', { id: Number(os_id), tecnico_id: 1, status: 'concluida' }),
  ],
  ['não tem permissão', () => servico.falhas.preparar({ caminho: '/navegacao', tipo: 'recusar', status: 403 })],
])('the start fails with "%s"', async (frase, preparar) => {
  preparar(paradas[0] as Destino);
  const p = await abrir();
  await p.dizer(frase);
  expect(p.estado.getState()).toMatchObject({ falhou: true, guiando: false });
});

test('on the way the service hears the estimate, and a delay is offered to be told once, also without signal', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(11, 59, 20, 0) });
  Object.assign(paradas[0] ?? {}, { hora: '12:05' });
  const p = await abrir({ [A_CAMINHO]: 'sim' });
  await p.dizer('A caminho');
  await t.push();
  for (const segundos of [900, 600]) p.kit().restante?.({ segundos, metros: 5000 });
  expect(p.estado.getState().atraso).toBe(5);
  const [viagem] = servico.armazem.filhos(1, 'os_apontamentos', [Number(paradas[0]?.os_id)]);
  await vi.waitFor(() =>
    expect(new Date(servico.armazem.lembrar<string>(1, `eta:${viagem?.id}`) ?? 0).getMinutes()).toBe(14),
  );

  servico.falhas.preparar({ caminho: '/mensagem', tipo: 'cair' });
  await p.avisarCliente('atraso');
  expect([p.perguntas.at(-1), p.estado.getState().avisados]).toEqual(['Sem conexão', [0]]);
  await p.avisarCliente('a_caminho');
  expect(links).toEqual([expect.stringMatching(/5531999990000.*Dona%20Ana!.*12%3A09/)]);
});
