import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { criarControleDialogo } from '@/ui/folhas/controleDialogo';
import { desde, fmtDistancia, fmtDuracao, fmtKm, osDaViagem } from './formatos';
import { chavePercurso, MemoriaPercurso } from './navegacao/memoria';
import { aplicarOrdemPull, lerOrdemDoDia, ordenarParadas, paradaDaVisita, paradasNavegaveis } from './paradas';
import { type Escolhas, montarPedido, PADROES } from './planejar/pedido';
import { destinosDoCronograma, medidaCronograma, type RespostaPlanoRota } from './planejar/plano';
import { chegouNoRaio, deveAvisar, deveEncerrarLocalmente, deveGravarPonto } from './regras';
import { somarRealizado } from './rotaDoDia/realizado';
import { avisoOutroDia, resolverVisitaCanonica } from './visitaCanonica';

const AQUI = { lat: -23.55, lng: -46.63, t: 0 };
const aoSul = (graus: number, t = 0) => ({ lat: AQUI.lat - graus, lng: AQUI.lng, t });

test.each([
  [0.000356, 1000, true],
  [0.00035, 44_999, false],
  [0.00035, 45_000, true],
  [0.00035, -90_000, false],
])('a position %s degrees away after %s ms is stored: %s', (graus, ms, gravada) => {
  expect(deveGravarPonto({ novo: aoSul(graus, ms), ultimo: AQUI })).toBe(gravada);
});

test('the limits of radius and time belong to them', () => {
  expect([0.00135, 0.0013535].map((graus) => chegouNoRaio({ atual: aoSul(graus), destino: AQUI }))).toEqual([
    true,
    false,
  ]);
  expect([99, 100].map((agoraMs) => deveEncerrarLocalmente({ agoraMs, expiraEmMs: 100 }))).toEqual([false, true]);
  const aposHoras = (decorridoMs: number) => deveEncerrarLocalmente({ agoraMs: 9e12, expiraEmMs: null, decorridoMs });
  expect([21_599_999, 21_600_000].map(aposHoras)).toEqual([false, true]);
  expect([-1, 0, 7_200_000].map((agoraMs) => deveAvisar({ agoraMs, expiraEmMs: 7_200_000 }))).toEqual([
    false,
    true,
    false,
  ]);
});

test('times and distances as people read them', () => {
  expect([fmtKm(1234.56), ...[850, 1250, 0].map(fmtDistancia), fmtDuracao(1.0833)]).toEqual([
    '1.234,6\u00a0km',
    '850 m',
    '1,3 km',
    '—',
    '1h05',
  ]);
  expect([30, 3599, 7500].map((s) => desde('1970-01-01 00:00:00', s * 1000))).toEqual(['agora', '59 min', '2h05']);
  expect(['OS-77', 'os   77', '77', null].map(osDaViagem)).toEqual(['OS 77', 'OS 77', '77', 'OS']);
});

test('a stop takes from its order what its visit leaves open, and is driven to only while open and on the map', () => {
  const visita = { id: 1, data: '2030-01-02', latitude: -10, janela_inicio: '08:00:00', chegada_ate: '10:00:00' };
  const parada = paradaDaVisita(visita, { latitude: -20, longitude: -40, endereco: 'Rua A' });
  expect(parada).toMatchObject({
    lat: -10,
    lng: -40,
    endereco: 'Rua A',
    hora: '08:00',
    duracao_min: 60,
    duracao_estimada: true,
    promessa: { tipo: 'janela', inicio: '08:00', fim: '10:00' },
  });
  const outras = [paradaDaVisita(visita, null), { ...parada, lat: 91 }, { ...parada, status: 'concluida' }];
  expect(paradasNavegaveis([...outras, parada])).toEqual([parada]);
});

test('the saved order is what the last sound pull said', async () => {
  const bd = await novoBanco();
  const linha = { data: '2030-01-02', tecnico_id: 1 };
  await aplicarOrdemPull(bd, [
    { ...linha, id: 1, chave: 'A', ordem: '2' },
    { ...linha, id: 2, chave: 'C', ordem: 1, previsao_chegada: '09:10' },
    { ...linha, id: '3', chave: 'D', ordem: 0 },
  ]);
  await expect(aplicarOrdemPull(bd, [{ id: 4, data: linha.data, chave: 'B', ordem: 1 }])).rejects.toThrow();
  const paradas = ordenarParadas(
    [...'ABCD'].map((chave) => ({ chave })),
    await lerOrdemDoDia(bd, linha.data, 1),
  );
  expect(paradas.map(({ chave, previsao_salva }) => chave + (previsao_salva ?? ''))).toEqual(['C09:10', 'A', 'B', 'D']);
  await aplicarOrdemPull(bd, []);
  expect(await lerOrdemDoDia(bd, linha.data, 1)).toEqual([]);
});

test('an expired travel adds its distance but no time', () => {
  const viagem = { inicio: '2030-01-02T10:00:00.000Z', fim: '2030-01-02 10:20:30' };
  const viagens = [
    { ...viagem, distancia_m: 1250 },
    { ...viagem, distancia_m: 1300, fim_motivo: 'expirado_automaticamente' },
    { inicio: viagem.inicio },
  ];
  expect(somarRealizado(viagens)).toEqual({ trechos: 3, km: 2.6, minutos: 21, expirados: 1, tem_dados: true });
});

test.each([
  [['agendado 01', 'concluido 02'], 'visita'],
  [['agendado 01', 'a_caminho 02'], 'visita'],
  [['agendado 02', 'confirmado 02'], 'escolher'],
  [['cancelado 02'], 'os'],
])('among the visits %s on the 2nd, the answer is: %s', (textos, tipo) => {
  const visitas = textos.map((texto) => ({ status: texto.split(' ')[0], data: `2030-01-${texto.slice(-2)}` }));
  expect(resolverVisitaCanonica(visitas, '2030-01-02').tipo).toBe(tipo);
});

test('only who may reschedule is sent to the agenda', () => {
  expect(avisoOutroDia('2026-12-10', '2026-12-17', true, true)).toMatchObject({
    mensagem: 'Este atendimento era de 10/12/2026. A viagem só começa no dia do atendimento: reagende para continuar.',
    acoes: [{ rotulo: 'Fechar' }, { rotulo: 'Abrir agenda', valor: 'reagendar' }],
  });
  expect(avisoOutroDia('2026-12-20', '2026-12-17', false, true).acoes?.[1]?.valor).toBe('hoje');
});

test('a question ends with nothing when a newer one comes, or its screen goes', async () => {
  const mostradas: unknown[] = [];
  const controle = criarControleDialogo<string>((pergunta) => mostradas.push(pergunta));
  const respostas = [controle.perguntar('a'), controle.perguntar('b')];
  controle.encerrar('sim');
  controle.encerrar('de novo');
  controle.desmontar();
  expect(await Promise.all([...respostas, controle.perguntar('c')])).toEqual([null, 'sim', null]);
  expect(mostradas).toEqual(['a', null, 'b', null]);
});

test('a remembered stop counts until midnight, for the same account and place', () => {
  const noite = new Date(2030, 0, 2, 23, 59).getTime();
  const memoria = new MemoriaPercurso();
  const parada = { os_id: 7, lat: 1, lng: 2 };
  const chave = chavePercurso('1:3', { ...parada, data: '2030-01-02' });
  memoria.guardar(chavePercurso('1:3', parada, noite), noite);
  expect([memoria.podeRetomar(chave, noite), memoria.podeRetomar(chave, noite + 60_000)]).toEqual([true, false]);
  expect(memoria.podeRetomar(chavePercurso('1:4', parada, noite), noite)).toBe(false);
  expect(memoria.podeRetomar(chavePercurso('1:3', { ...parada, lat: 3 }, noite), noite)).toBe(false);
});

const pedir = (mudadas: Partial<Escolhas>) =>
  montarPedido({ ...PADROES, modo: 'base', incluir: false, local: 'atual', termino: 'ultimo', ...mudadas }, PADROES, {
    data: '2030-01-02',
    fixas: [],
    otimizar: true,
  });

test.each<[Partial<Escolhas>, string]>([
  [{ duracao: '14' }, 'almoço'],
  [{ duracao: '181' }, 'almoço'],
  [{ horario: '9:00' }, 'almoço'],
  [{ modo: 'auto' }, 'origem automática'],
  [{ modo: 'endereco' }, 'Localize'],
  [{ incluir: true, local: 'endereco' }, 'Localize'],
  [{ termino: 'endereco' }, 'Localize'],
])('a plan with %o is not asked for', (mudadas, queixa) => {
  expect(() => pedir(mudadas)).toThrow(queixa);
});

test('a plan names only what differs from the settings', () => {
  expect(pedir({})).not.toHaveProperty('rigor');
  expect(pedir({ duracao: '45' }).almoco).toEqual({ incluir: false, local: 'atual', duracao_min: 45 });
});

test('a planned day leads through lunch to its final destination, and is measured by its stops', () => {
  const parada = { ...paradaDaVisita({ id: 1, data: 'x' }, null), chave: 'v:1' };
  const plano: RespostaPlanoRota = {
    ok: true,
    data: '2030-01-02',
    paradas: [parada],
    almoco: { ponto: AQUI },
    termino_ponto: AQUI,
    atual: {
      totais: { km: 42, deslocamento_min: 80, litros: 3, custo_combustivel: 9, termino: '17:00' },
      itens: [
        { tipo: 'almoco', km: 1 },
        { tipo: 'parada', chave: 'v:1', km: 2, deslocamento_min: 5 },
        { tipo: 'retorno' },
      ],
    },
  };
  expect(destinosDoCronograma(plano).map(({ chave }) => chave)).toEqual(['pausa:almoco', 'v:1', 'fim:rota']);
  expect(medidaCronograma(plano.atual, 10, 6)).toMatchObject({
    litros: 4.2,
    custo: expect.closeTo(25.2),
    trechos: [{ m: 2000, s: 300 }],
  });
  expect(medidaCronograma(plano.atual, 0, null)).toMatchObject({ litros: 3, custo: 9 });
});
