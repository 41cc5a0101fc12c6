import type { Servico } from '@service/servidor';
import { ligarMotorista } from '@tests/node/motorista';
import { abrirServico } from '@tests/node/servico';
import { beforeEach, expect, test } from 'vitest';
import type { PedidoPlanejamento } from '../planejar/plano';
import type { PedidoDaRota } from './carregar';

const DIA = '2030-01-02';

let servico: Servico;
const gravar = (tabela: string, registro: Record<string, unknown>) => servico.armazem.gravar(1, tabela, registro);

function ordem(titulo: string, latitude: number | null, hora: string, visita?: object) {
  const lugar = { latitude, longitude: -43.9355, tecnico_id: 1 };
  const os = gravar('os', { titulo, status: 'agendada', data_prevista: DIA, hora_prevista: hora, ...lugar });
  const daVisita = {
    origem_tipo: 'os',
    origem_id: os.id,
    titulo,
    data: DIA,
    janela_inicio: hora,
    status: 'agendado',
    tecnico_id: 1,
  };
  return visita ? gravar('agenda_visitas', { ...daVisita, ...visita }) : os;
}

beforeEach(async () => {
  servico = await abrirServico();
  ordem('Longe', -19.7, '09:00', {});
  ordem('Perto', -19.93, '08:00', { chegada_ate: '18:00' });
  ordem('Vizinha', -19.92, '09:10', { chegada_ate: '18:00' });
  ordem('Sem visita', -19.69, '11:00');
  ordem('Sem lugar', null, '15:00', {});
  ordem('De outro dia', -19.9, '16:00', { data: '2030-01-05' });
});

async function ligar(email: string, mais: Partial<PedidoDaRota>) {
  const t = await ligarMotorista(servico.endereco, email);
  const { carregarRota } = await import('./carregar');
  await t.fullSync();
  const alcance = {
    usuarioId: t.estado().user?.id ?? 0,
    podeAgenda: true,
    escopoAgenda: 'all',
    podeOs: true,
    escopoOs: 'all',
  };
  const pedido = {
    data: DIA,
    tecnicoId: undefined,
    proprioId: null,
    veEquipe: false,
    alcance,
    origemBase: false,
    origemEscolhida: null,
    gps: null,
  };
  const rota = async () => (await carregarRota(t.bd, { ...pedido, ...mais }))?.rota;
  const titulos = async () => (await rota())?.paradas.map(({ titulo }) => titulo);
  return { ...t, ...(await import('../planejar/servico')), rota, titulos };
}
const tecnico = () => ligar('cicero@demo.com.br', { proprioId: 1 });
const gestora = () => ligar('helena@demo.com.br', { tecnicoId: 1, veEquipe: true });

const PEDIDO: PedidoPlanejamento = {
  rigor: 'avisar',
  data: DIA,
  tecnico_id: 1,
  fixas: [],
  otimizar: true,
  origem_aparelho: false,
  origem: { tipo: 'base' },
  almoco: { incluir: true, local: 'atual' },
  termino: { tipo: 'ultimo' },
};

test('a suggestion is applied once its delays are accepted, and then stands on another phone without signal', async () => {
  const g = await gestora();
  expect(await g.titulos()).toEqual(['Perto', 'Longe', 'Vizinha', 'Sem visita']);
  const plano = await g.planejarRota(PEDIDO);
  const atrasos = plano.sugerida?.requer_confirmacao ?? [];
  expect(await g.aplicarPlano(PEDIDO, plano, atrasos.slice(1)).catch(g.porQueNaoAplicou)).toContain('nova confirmação');
  await g.aplicarPlano(PEDIDO, plano, atrasos);

  const t = await tecnico();
  const aplicada = ['Perto', 'Vizinha', 'Longe', 'Sem visita'];
  expect(await t.titulos()).toEqual(aplicada);
  servico.falhas.preparar({ caminho: '/rota-dia', tipo: 'cair', vezes: 2 });
  expect(await t.titulos()).toEqual(aplicada);
  expect(await t.rota()).toMatchObject({
    offline: 'sem_conexao',
    sem_coordenada: [{ titulo: 'Sem lugar' }],
    origem: { rotulo: 'Rua dos Ipês, 210, Savassi' },
  });
  expect(await t.aplicarPlano(PEDIDO, plano, atrasos).catch(t.porQueNaoAplicou)).toContain('não tem permissão');
});

test('a fixed stop keeps its place, and a plan for a day that has changed is refused', async () => {
  const g = await gestora();
  const livre = await g.planejarRota(PEDIDO);
  const fixa = livre.paradas[1]?.chave ?? '';
  expect((await g.planejarRota({ ...PEDIDO, fixas: [fixa] })).sugerida?.ordem?.[1]).toBe(fixa);
  ordem('De última hora', -19.8, '17:00');
  expect(await g.aplicarPlano(PEDIDO, livre, []).catch(g.porQueNaoAplicou)).toBe(
    'Os atendimentos mudaram. Calcule uma nova prévia.',
  );
  expect(await g.planejarRota({ ...PEDIDO, data: '2031-01-01' }).catch(g.porQueNaoCalculou)).toBe(
    'Não há paradas para esse dia.',
  );
});

test('an order whose visit was called off on the phone is a stop of its own, and the service is not asked', async () => {
  const t = await tecnico();
  await t.bd.runAsync("UPDATE agenda_visitas SET status = 'cancelado', _dirty = 1 WHERE titulo = 'Longe'");
  servico.falhas.preparar({ caminho: '/rota-dia', tipo: 'recusar', status: 403 });
  expect(await t.rota()).toMatchObject({
    offline: 'pendente',
    paradas: [
      { titulo: 'Perto' },
      { titulo: 'Longe', visita_id: null },
      { titulo: 'Vizinha' },
      { titulo: 'Sem visita' },
    ],
  });
  await t.bd.runAsync('UPDATE agenda_visitas SET _dirty = 0');
  expect(await t.rota()).toBeUndefined();
});

test('a travel belongs to the local day on which it began', async () => {
  const os_id = ordem('Da noite', -19.9, '23:00').id;
  for (const [dia, hora] of [
    [1, 23],
    [2, 0],
    [2, 23],
    [3, 0],
  ] as const)
    gravar('os_apontamentos', {
      os_id,
      tipo: 'deslocamento',
      id_tecnico: 1,
      distancia_m: 1000 * dia,
      inicio: new Date(2030, 0, dia, hora, 30).toISOString(),
    });
  const g = await gestora();
  servico.falhas.preparar({ caminho: '/rota-dia', tipo: 'cair' });
  expect((await g.rota())?.realizado).toMatchObject({ trechos: 2, km: 4 });
});

test("an order made on this phone opens by the service's id, which is not its own", async () => {
  const g = await gestora();
  const { abrirOsRemota } = await import('../abrirOsRemota');
  const local = await g.criar('os', { titulo: 'Feita aqui', numero: 'OS-X', status: 'aberta' });
  await g.push();
  const remoto = servico.armazem.buscar(1, 'os', 'OS-X')[0]?.id ?? 0;
  const abertas: number[] = [];
  await abrirOsRemota(
    remoto,
    (id) => abertas.push(id),
    async () => null,
  );
  expect([abertas, remoto === local]).toEqual([[local], false]);
});
