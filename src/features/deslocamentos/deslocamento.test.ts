import type { Registro } from '@service/base/armazem';
import { trajetoDe } from '@service/features/deslocamentos/viagens';
import type { Servico } from '@service/servidor';
import { ligarMotorista, type Motorista } from '@tests/node/motorista';
import { abrirServico } from '@tests/node/servico';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Botao } from '@/platform/alertas.tipos';
import { inserirPonto } from './pontos';

const alertas = vi.hoisted(() => [] as { titulo: string; texto: string; botoes: Botao[] }[]);
vi.mock('@/platform/alertas', () => ({
  alertar: (titulo: string, texto: string, botoes: Botao[]) => alertas.push({ titulo, texto, botoes }),
}));

const CICERO = 'cicero@demo.com.br';
const LONGE = [-19.9, -43.9] as const;
const DESTINO = { latitude: -19.95, longitude: -43.93 };

let servico: Servico;
let t: Motorista;
const ler = (tabela: string, id: number) => servico.armazem.ler(1, tabela, id) as Registro;
const viagensDe = (os: number) => servico.armazem.filhos(1, 'os_apontamentos', [os]);
const pontos = () => t.ler<{ provedor: string; enviado: number }>('SELECT * FROM os_deslocamento_pontos');
const perguntas = () => alertas.filter(({ titulo }) => titulo === 'Você chegou ao local?');

function agendar(numero: string) {
  const os = servico.armazem.gravar(1, 'os', {
    numero,
    titulo: numero,
    status: 'agendada',
    tecnico_id: 1,
    ...DESTINO,
  }).id;
  const visita = {
    origem_tipo: 'os',
    origem_id: os,
    titulo: numero,
    data: '2030-01-02',
    status: 'agendado',
    tecnico_id: 1,
  };
  return { os, visita: servico.armazem.gravar(1, 'agenda_visitas', visita).id };
}
let a: ReturnType<typeof agendar>;
let b: typeof a;

async function sair({ os, visita } = a) {
  const inicio = await t.iniciarDeslocamentoDaOs(os, 'Cícero', visita);
  if (!inicio.ok) throw new Error(inicio.motivo);
  return inicio.apontamentoLocalId;
}

async function religar() {
  await t.pararRastreioDaSessao();
  t = await ligarMotorista(servico.endereco, CICERO, t.memoria);
}

beforeEach(async () => {
  alertas.length = 0;
  servico = await abrirServico();
  [a, b] = [agendar('OS-A'), agendar('OS-B')];
  t = await ligarMotorista(servico.endereco, CICERO);
  await t.fullSync();
  await t.receptor.mover(...LONGE);
});
afterEach(async () => {
  vi.useRealTimers();
  await t.pararRastreioDaSessao();
});

test('whoever allowed only an approximate position is asked for the exact one when he leaves', async () => {
  t.receptor.aproximado = true;
  expect(await t.rearmarDeslocamentoAtivo()).toBe(false);
  expect(t.receptor.aproximado).toBe(true);
  await sair();
  expect(t.receptor.aproximado).toBe(false);
});

test('two taps while the position takes its time make one travel; the arrival without signal reaches the service', async () => {
  t.receptor.espera = new Promise((chegou) => setTimeout(chegou, 100));
  const [id, outro] = await Promise.all([sair(), sair()]);
  expect(outro).toBe(id);
  expect(await t.iniciarDeslocamentoDaOs(b.os, 'Cícero')).toEqual({ ok: false, motivo: 'outra_os', numero: 'OS-A' });
  await t.fullSync();
  expect(viagensDe(a.os)).toMatchObject([{ id_usuario: 3, id_tecnico: 1, lat_inicio: LONGE[0] }]);
  expect(ler('agenda_visitas', a.visita).status).toBe('a_caminho');

  servico.falhas.preparar({ caminho: '/api', tipo: 'cair', vezes: 99 });
  await t.receptor.mover(-19.92, -43.91);
  const fechar = () => t.fecharDeslocamentoLocal(id, 'geofence_confirmada');
  expect([await fechar(), await fechar(), t.rastreioAtivoDe(), t.receptor.vigias()]).toEqual([
    'chegada',
    'chegada',
    null,
    0,
  ]);
  expect(await t.ler('SELECT entidade FROM sync_queue ORDER BY id')).toEqual([
    { entidade: 'os_apontamentos' },
    { entidade: 'agenda_visitas' },
  ]);
  await t.enviarPendentes();
  servico.falhas.limpar();
  await t.fullSync();
  expect(ler('agenda_visitas', a.visita)).toMatchObject({
    status: 'em_execucao',
    check_in_em: expect.stringMatching(/^\S+ \d\d:\d\d:\d\d$/),
  });
  await vi.waitFor(() =>
    expect(viagensDe(a.os)).toMatchObject([
      { fim: expect.any(String), chegada_origem: 'geofence_confirmada', distancia_m: 2457 },
    ]),
  );
});

test('without a position the travel is recorded, but has no path', async () => {
  t.receptor.ligado = false;
  await sair();
  expect(t.rastreioAtivoDe()).toBeNull();
  await t.push();
  expect(viagensDe(a.os)).toMatchObject([{ lat_inicio: null }]);
});

test('a travel whose visit was called off ends without an arrival', async () => {
  const id = await sair();
  await t.bd.runAsync("UPDATE agenda_visitas SET status = 'cancelado' WHERE server_id = ?", [a.visita]);
  expect(await t.fecharDeslocamentoLocal(id)).toBe('sem_chegada');
  const fila = await t.ler<{ payload: string }>("SELECT payload FROM sync_queue WHERE operacao = 'update'");
  expect(fila.map(({ payload }) => JSON.parse(payload))).toEqual([expect.objectContaining({ sem_chegada: true })]);
  expect(fila[0]?.payload).not.toContain('visita_id');
});

test('450 points leave as 200, 200 and 50 and count once; a refused travel does not hold them up', async () => {
  const recusada = await sair(b);
  await inserirPonto(t.bd, recusada, { lat: 1, lng: 1, t: Date.now() }, 'gps');
  await t.fecharDeslocamentoLocal(recusada);
  const id = await sair();
  const inicio = Date.now();
  for (let i = 0; i < 450; i++)
    await inserirPonto(t.bd, id, { lat: -19 - i / 1000, lng: -43, t: inicio + i * 1000 }, 'gps');
  await inserirPonto(t.bd, id, { lat: 0, lng: 0, t: inicio + 7 * 3_600_000 }, 'gps');
  expect(await t.enviarPendentes()).toBe(0);

  await t.push();
  await t.push();
  const caminho = ({ os }: typeof a) => `/deslocamento/${viagensDe(os)[0]?.id}/pontos`;
  servico.falhas.preparar({ caminho: caminho(b), tipo: 'recusar', status: 404, vezes: 99 });
  servico.falhas.preparar({ caminho: caminho(a), tipo: 'perder' });
  expect(await Promise.all([1, 2, 3, 4, 5].map(() => t.enviarPendentes()))).toEqual([0, 200, 200, 50, 0]);
  expect(trajetoDe(servico.armazem, 1, viagensDe(a.os)[0]?.id)).toHaveLength(450);
  expect((await pontos()).filter(({ enviado }) => !enviado)).toHaveLength(1);
});

test.each([200, 409])('points refused as expired in an answer %s end the travel', async (status) => {
  const id = await sair();
  await t.push();
  await t.receptor.mover(-19.91, -43.91);
  const corpo = { erro: 'deslocamento_expirado', expira_em: '2020-01-01 10:00:00' };
  servico.falhas.preparar({ caminho: '/pontos', tipo: 'recusar', status, corpo });
  await t.enviarPendentes();
  expect(await t.ler(`SELECT fim, fim_motivo FROM os_apontamentos WHERE id = ${id}`)).toEqual([
    { fim: corpo.expira_em, fim_motivo: 'expirado_automaticamente' },
  ]);
  expect(t.rastreioAtivoDe()).toBeNull();
});

test("a manager's phone does not follow the technician's travel that it pulled", async () => {
  await sair();
  await t.push();
  const gestora = await ligarMotorista(servico.endereco, 'helena@demo.com.br');
  await gestora.fullSync();
  const abertas = await gestora.ler<{ id: number }>(
    'SELECT id FROM os_apontamentos WHERE fim IS NULL AND id_usuario = 3',
  );
  expect(await Promise.all(abertas.map(({ id }) => gestora.iniciarRastreio(id)))).toEqual([false]);
  await gestora.receptor.mover(...LONGE);
  await gestora.receberPosicoes([gestora.receptor.leitura ?? expect.unreachable()]);
  expect([gestora.receptor.vigias(), await gestora.ler('SELECT * FROM os_deslocamento_pontos')]).toEqual([0, []]);
});

test('after a restart the recording goes on, and near the order the app asks once', async () => {
  const id = await sair();
  await religar();
  expect(await t.rearmarDeslocamentoAtivo()).toBe(true);
  const agora = Date.now();
  for (const [i, graus] of [0.01, 0.00973, 0.00946, 0.00108, 0.0005].entries())
    await t.receptor.mover(DESTINO.latitude + graus, DESTINO.longitude, agora + i * 20_000);
  expect(await pontos()).toHaveLength(4);
  expect(perguntas()).toMatchObject([{ texto: 'Seu aparelho está a menos de 150 metros do endereço da OS OS-A.' }]);
  expect(t.rastreioAtivoDe()).toBe(id);

  await perguntas()[0]?.botoes[1]?.aoPressionar?.();
  expect(await t.ler(`SELECT status FROM agenda_visitas WHERE server_id = ${a.visita}`)).toEqual([
    { status: 'em_execucao' },
  ]);
});

test('a travel past its expiry stops, and ends when the service says so', async () => {
  const id = await sair();
  await t.fullSync();
  await religar();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 7 * 3_600_000 });
  servico.falhas.preparar({ caminho: '/estado', tipo: 'cair', vezes: 99 });
  const linha = () => t.ler(`SELECT * FROM os_apontamentos WHERE id = ${id}`);
  expect([await t.rearmarDeslocamentoAtivo(), t.receptor.vigias()]).toEqual([false, 0]);
  expect(await linha()).toMatchObject([{ fim: null, aguardando_reconciliacao: 1 }]);

  servico.falhas.limpar();
  await t.rearmarDeslocamentoAtivo();
  expect(await linha()).toMatchObject([{ fim: viagensDe(a.os)[0]?.expira_em, fim_motivo: 'expirado_automaticamente' }]);
});

test('a travel that ended on the service ends here at that time', async () => {
  const id = await sair();
  await t.push();
  const fim = new Date().toISOString();
  servico.armazem.gravar(1, 'os_apontamentos', { ...viagensDe(a.os)[0], fim });
  await t.reconciliarEstado(id);
  expect([await t.ler(`SELECT fim FROM os_apontamentos WHERE id = ${id}`), t.rastreioAtivoDe()]).toEqual([
    [{ fim }],
    null,
  ]);
});

test('the background task records without a screen, and a shift gets it back after the travel', async () => {
  const { iniciarAtividade } = await import('./atividade');
  t.receptor.segundoPlano = true;
  expect(await iniciarAtividade()).toBe(true);
  const id = await sair();
  await vi.waitFor(() => expect(t.perfilDaColeta()).toBe('deslocamento'));

  await religar();
  t.receptor.segundoPlano = true;
  const { user, setUser } = t.estado();
  setUser(null);
  await t.iniciarBackground();
  for (const i of [0, 1, 2]) await t.receptor.mover(-19.9 + i * 0.00009, -43.9, Date.now() + i * 10_000);
  expect(await pontos()).toMatchObject([{ provedor: 'background', precisao_m: 12 }]);

  setUser(user);
  await t.fecharDeslocamentoLocal(id);
  await t.pararRastreio();
  await vi.waitFor(async () => expect([await t.backgroundAtivo(), t.perfilDaColeta()]).toEqual([true, 'operacional']));
  await t.receptor.mover(-19.8, -43.8);
  expect(servico.armazem.lembrar(1, 'atividade:3')).toMatchObject({ posicao: { lat: -19.8 } });
  servico.armazem.anotar(1, 'atividade:3', { ativa: false });
  await t.receptor.mover(-19.7, -43.7);
  expect(await t.backgroundAtivo()).toBe(false);
});
