import { describe, expect, test } from 'vitest';
import { type AcessoDosCards, escolherComPreferencias, perfilDoUsuario } from './escolha';
import { EXTRAS_DESCONHECIDOS, EXTRAS_VAZIOS, type ExtrasCards } from './extras';
import { dadosParaCards, montarCard } from './montar';
import { desligar, ligar, mover, pontoDePartida } from './selecao';
import { moedaCurta, quandoVisita, venceEm } from './textos';

const HOJE = '2025-03-12';
const TUDO = 'orcamentos os agenda clientes catalogo recibos relatorios';
const ZEROS = {
  faturamentoMes: 0,
  faturamentoMesAnterior: 0,
  kpiOrcVencidos: 0,
  kpiOSAndamento: 0,
  kpiOSAtrasada: 0,
  hojeOSQtd: 0,
  pvGarantias: 0,
  pvPedidoSite: null,
};
const acesso = (modulos: string, outros: Partial<AcessoDosCards> = {}): AcessoDosCards => ({
  ehProprietario: false,
  isAdmin: false,
  papel: null,
  podeVerValores: true,
  ...outros,
  temAcesso: (modulo) => modulos.split(' ').includes(modulo),
});
const manual = (...selecionados: string[]) => ({ modo: 'manual', selecionados });

test.each([
  ['', 'Gerente', 'dono'],
  [TUDO, 'comercial', 'vendedor'],
  ['agenda', null, 'tecnico'],
  [TUDO, 'Instalador', 'tecnico'],
  [TUDO, 'Técnico', 'dono'],
  ['orcamentos', null, 'vendedor'],
])('with the modules "%s" the role %s is a %s', (modulos, papel, perfil) => {
  expect(perfilDoUsuario(acesso(modulos, { papel }))).toBe(perfil);
});

describe('the choice of cards', () => {
  const dono = acesso(TUDO, { ehProprietario: true });
  test.each([
    { caso: 'a quiet day', cards: 'orc_esperando faturamento clientes produtos' },
    {
      caso: "an owner's fixed three leave one place",
      valores: { pvPedidoSite: 2, kpiOSAtrasada: 1 },
      cards: 'pedidos_site orc_esperando clientes produtos',
    },
    { caso: 'a technician', quem: acesso('os'), cards: 'proxima_visita em_campo' },
    {
      caso: 'a seller',
      quem: acesso('orcamentos clientes catalogo'),
      valores: { pvGarantias: 1 },
      cards: 'orc_esperando garantias',
    },
    { caso: 'unknown figures are no zeros', extras: EXTRAS_DESCONHECIDOS, cards: 'faturamento em_campo' },
    {
      caso: 'by hand',
      prefs: manual('garantias', 'x', 'garantias', 'pedidos_site', 'em_campo'),
      cards: 'garantias em_campo',
    },
    {
      caso: 'by hand, but no longer allowed',
      quem: acesso('os recibos', { podeVerValores: false }),
      prefs: manual('faturamento', 'a_receber'),
      cards: 'proxima_visita em_campo',
    },
  ])('$caso', ({ quem = dono, valores, extras = EXTRAS_VAZIOS, prefs, cards }) => {
    const escolha = escolherComPreferencias(quem, dadosParaCards({ ...ZEROS, ...valores }, extras), prefs);
    expect(escolha.map(({ id }) => id).join(' ')).toBe(cards);
  });

  test('the sheet keeps between one and four cards', () => {
    const quatro = ['em_campo', 'clientes', 'produtos', 'garantias'] as const;
    expect(ligar(quatro, 'faturamento')).toEqual({ selecao: quatro, aviso: expect.stringContaining('no máximo 4') });
    expect(desligar(['clientes'], 'clientes').aviso).toBe('Deixe pelo menos 1 card ligado.');
    expect(mover(quatro, 0, 2)).toEqual(['clientes', 'produtos', 'em_campo', 'garantias']);
    expect(mover(quatro, 0, -1)).toBe(quatro);
    expect(pontoDePartida(['faturamento'], ['clientes'], quatro)).toEqual(quatro);
  });
});

describe('what a card says', () => {
  const destino = { tela: 'Agenda' } as const;
  const montar = (id: string, outros: Partial<ExtrasCards>, valores = {}, verValores = true) => {
    const extras = { ...EXTRAS_VAZIOS, ...outros };
    return montarCard({ id }, dadosParaCards({ ...ZEROS, ...valores }, extras), extras, HOJE, verValores);
  };

  test.each([
    ['(55) 99999-0000', ['https://wa.me/5555999990000', 'tel:55999990000']],
    ['3222-4410', ['tel:32224410']],
    [null, []],
  ])('the next visit with the phone %s', (telefone, links) => {
    const card = montar('proxima_visita', { proximaVisita: { titulo: 'Ana', telefone, dataPrevista: HOJE, destino } });
    expect(card?.acoes.map(({ url }) => url.split('?')[0])).toEqual(links);
  });

  test('a day without orders may hold other appointments', () => {
    expect(montar('proxima_visita', {})).toMatchObject({ sub: 'Nada agendado' });
    expect(montar('proxima_visita', { agendaHoje: 1 })).toMatchObject({ sub: '1 compromisso na agenda' });
  });

  test("a simulated company's day is known by its number of orders", () => {
    const card = montar('proxima_visita', {}, { hojeOSQtd: 2 });
    expect(card).toMatchObject({ valor: 'Sem visita', selo: { texto: '2 hoje' } });
  });

  test('waiting quotes show amounts only to who may see them', () => {
    const itens = [{ chave: 'orc-1', titulo: 'Ana', sub: '42', valor: 12_500, destino }];
    const orcEsperando = { qtd: 1, valor: 12_500, itens };
    expect(montar('orc_esperando', { orcEsperando }, { kpiOrcVencidos: 2 })).toMatchObject({
      a11y: 'Orçamentos esperando, 1, R$ 12,5 mil parados, 2 vencidos',
      itens: [{ sub: '42 · R$ 12,5 mil' }],
    });
    expect(JSON.stringify(montar('orc_esperando', { orcEsperando }, {}, false))).not.toMatch(/R\$|12500/);
  });

  test.each([
    [125, 1000, { texto: '−87%', tom: 'atencao' }],
    [1000, 1000, { texto: '0%', tom: 'ok' }],
    [1000, 0, null],
  ])('revenue of %d after %d', (faturamentoMes, faturamentoMesAnterior, selo) => {
    expect(montar('faturamento', {}, { faturamentoMes, faturamentoMesAnterior })).toMatchObject({ selo });
  });

  test('short texts', () => {
    expect([Number.NaN, 1234.4, 9999.6, 15_000, 999_960, 2_345_678, -20_000].map(moedaCurta)).toEqual([
      'R$ 0',
      'R$ 1.234',
      'R$ 10.000',
      'R$ 15 mil',
      'R$ 1000 mil',
      'R$ 2,3 mi',
      '-R$ 20 mil',
    ]);
    expect(
      ['2025-03-12 14:30', '2025-03-13T00:00', '2025-03-14 08:30'].map((quando) => quandoVisita(quando, HOJE)),
    ).toEqual(['hoje 14:30', 'amanhã', 'sex 14/03 08:30']);
    expect(['2025-03-11', HOJE, '2025-03-20'].map((fim) => venceEm(fim, HOJE))).toEqual([
      'venceu há 1 dia',
      'vence hoje',
      'vence em 8 dias',
    ]);
  });
});
