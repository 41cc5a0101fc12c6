import { describe, expect, it } from 'vitest';
import type { PedidoFio, PedidoQueda } from './eletrico/calculadoras';
import { MotorEletrico as M } from './motorEletrico';
import type { Equipamento } from './projeto';

describe('tables', () => {
  it('reads capacities by method, loaded conductors, section, material and insulation', () => {
    expect(M.capacidade('B1', 2, '2.5')).toBe(24);
    expect(M.capacidade('B1', 3, 2.5)).toBe(21);
    expect(M.capacidade('D', 3, '95', 'aluminio', 'epr')).toBe(164);
    expect(M.capacidade('B1', 2, '10', 'aluminio')).toBeNull();
    expect(M.capacidade('E', 2, '10')).toBeNull();
    expect(M.capacidade('B1', 2, 'constructor')).toBeNull();
  });

  it('takes the hotter row between two temperatures, and nothing outside the table', () => {
    const fatores = [9, 10, 31, 50, 51, Number.NaN].map((t) => M.fatorTemperatura(t, 'pvc', false));
    expect(fatores).toEqual([null, 1.22, 0.94, 0.71, null, null]);
    expect(M.fatorTemperatura(30, 'pvc', true)).toBe(0.89);
    expect(M.fatorTemperatura(80, 'epr', false)).toBe(0.41);
  });

  it('groups circuits, picks breakers and derives sections', () => {
    expect([0, 2.7, 10, 25].map(M.fatorAgrupamento)).toEqual([1, 0.8, 0.5, 0.38]);
    expect([0, 16, 16.01, 125, 125.1].map(M.disjuntorPara)).toEqual([6, 16, 20, 125, null]);
    expect(['', '2.5', '16', '35', '50', '95'].map(M.secPE)).toEqual(['1.5', '2.5', '16', '16', '25', '47.5']);
    expect(M.secaoNeutro('50', 'F+F+F+N+T', true)).toBe('25');
    expect(M.secaoNeutro('50', 'F+F+F+N+T', false)).toBe('50');
    expect(M.secaoNeutro('50', 'F+F+T', true)).toBeNull();
    expect(M.resistencia('2.5')).toBeCloseTo(8.866065, 6);
  });

  it('lets no reader change a shared table', () => {
    expect(() => Object.assign(M.LIMITE_QUEDA, { terminal: 10 })).toThrow(TypeError);
    expect(() => Object.assign(M.BROVELAS['F+N+T'] ?? {}, { polos: 3 })).toThrow(TypeError);
    expect(() => Object.assign(M, { perfis: null })).toThrow(TypeError);
  });
});

it.each([
  [18, 1.5, 1, 1, { In: 20, sec: '2.5', Ic: 24 }],
  [30, 2.5, 0.87, 0.7, { In: 32, sec: '10', Ic: 34.713 }],
  [130, 1.5, 1, 1, { In: null, sec: '95', Ic: 232 }],
  [120, 1.5, 0.5, 1, { In: 125, sec: '95', Ic: 116 }],
])('sizes %d A from %d mm² with factors %d and %d', (I, minimo, fct, fca, { In, sec, Ic }) => {
  const d = M.dimensionar(I, 2, minimo, fct, fca, 'B1');
  expect(d).toMatchObject({ In, sec });
  expect(d.Ic).toBeCloseTo(Ic, 6);
});

describe('voltage drop of one circuit', () => {
  const base = { V: 127, L: 30, S: 2.5, fases: 2 };

  it.each<[PedidoQueda, { I: number; dV: number; pct: number; status: string }]>([
    [
      { ...base, P: 1270 },
      { I: 10, dV: 5.3196, pct: 4.1887, status: 'reprovado' },
    ],
    [
      { ...base, L: 20, P: 1270, fp: '' },
      { I: 10, dV: 3.5464, pct: 2.7925, status: 'ok' },
    ],
    // 2 × 25 A × 0.04 km × (3.68522 × 0.8 + 0.1 × 0.6)
    [
      { V: 220, L: 40, S: 6, fp: 0.8, P: 4400 },
      { I: 25, dV: 6.01635, pct: 2.73471, status: 'ok' },
    ],
    [
      { V: 380, L: 80, S: 4, fp: 0.92, P: 10_000, fases: 3 },
      { I: 16.5146, dV: 11.711, pct: 3.0818, status: 'ok' },
    ],
  ])('%j', (pedido, { I, dV, pct, status }) => {
    const r = M.quedaTensao(pedido);
    if (!r || r.semDados) throw new Error('no result');
    expect(r.I).toBeCloseTo(I, 3);
    expect(r.dV).toBeCloseTo(dV, 3);
    expect(r.pct).toBeCloseTo(pct, 3);
    expect(r.status).toBe(status);
  });

  it('words the verdict', () => {
    expect(M.quedaTensao({ ...base, P: 1270 })).toMatchObject({
      texto: '4,19% acima de 4% no circuito terminal; o total desde a entrega não deve passar de 5%',
    });
    expect(M.quedaTensao({ ...base, S: 300, I: 10 })).toEqual({
      semDados: true,
      I: 10,
      texto: 'Sem resistência tabelada para 300 mm² de cobre',
    });
  });

  it.each([{ fp: 0 }, { fp: 1.2 }, { fp: Number.NaN }, { L: 0 }, { P: 0 }])('answers nothing with %j', (errado) => {
    expect(M.quedaTensao({ ...base, P: 1270, ...errado })).toBeNull();
  });
});

describe('wire sizing', () => {
  it.each<[string, PedidoFio, { ft: number; fg: number; bitola?: number; remarks: number }]>([
    ['a hot bundle', { I: 20, temp: 40, grupo: 3 }, { ft: 0.87, fg: 0.7, bitola: 6, remarks: 0 }],
    ['a duct in the ground', { I: 30, metodo: 'D', temp: 30, grupo: 3 }, { ft: 0.89, fg: 1, bitola: 4, remarks: 1 }],
    ['above the temperature table', { I: 20, temp: 60 }, { ft: 0.71, fg: 1, bitola: 4, remarks: 1 }],
    ['below it', { I: 20, temp: 5 }, { ft: 1, fg: 1, bitola: 2.5, remarks: 1 }],
    [
      'just what a section carries',
      { I: 63, metodo: 'B2', temp: 30, grupo: 3 },
      { ft: 1, fg: 0.7, bitola: 25, remarks: 0 },
    ],
    ['aluminium', { I: 20, temp: 30, material: 'aluminio' }, { ft: 1, fg: 1, bitola: 16, remarks: 1 }],
    ['more than any section carries', { I: 250, temp: 30 }, { ft: 1, fg: 1, remarks: 0 }],
  ])('%s', (_, pedido, { ft, fg, bitola, remarks }) => {
    const r = M.dimensionarFio(pedido);
    expect(r).toMatchObject({ ft, fg });
    expect(r?.recomendada?.bitola).toBe(bitola);
    expect(r?.pendencias).toHaveLength(remarks);
  });

  it('shows the whole table', () => {
    const r = M.dimensionarFio({ I: 20, temp: 40, grupo: 3 });
    expect(r?.iCorrigida).toBeCloseTo(32.84, 2);
    expect(r?.tabela.slice(0, 4).map((l) => l.imax.toFixed(2))).toEqual(['10.66', '14.62', '19.49', '24.97']);
    expect(M.dimensionarFio({ I: 0, temp: 30 })).toBeNull();
  });
});

describe('project settings', () => {
  it('starts from the defaults and keeps them for empty values', () => {
    expect(M.config()).toMatchObject({ fn: 127, ff: 220, temp: 30, erros: [], redePresumida: true });
    expect(M.config({ fn: '220', ff: '380' })).toMatchObject({ fn: 220, ff: 380, redePresumida: false });
    expect(M.config({ fn: '', ff: 220, fd_ar: 0.5 })).toMatchObject({ fn: 127, redePresumida: true, fd_ar: 0.5 });
  });

  it('replaces wrong values and reports them in order', () => {
    const CE = M.config({
      fn: 0,
      ff: 220,
      temp: 'quente',
      isolacao: 'xlpe',
      aterramento: 'TX',
      fasesEntrada: 4,
      perfil: 'outra',
    });
    expect(CE).toMatchObject({ fn: 127, temp: 30, isolacao: 'pvc', aterramento: '', fasesEntrada: '', perfil: '' });
    expect(CE.erros).toEqual([
      'Tensão fase-neutro inválida: cálculo feito com 127 V',
      'Temperatura inválida: cálculo feito com 30 °C',
      'Isolação desconhecida: cálculo feito com PVC',
      'Tipo de aterramento desconhecido: TX',
      'Número de fases da alimentação inválido',
      'Perfil de distribuidora indisponível: outra',
    ]);
  });
});

describe('points', () => {
  it('reads typed powers', () => {
    expect(['60W', '60 w', '1,5', '0', 'x', ''].map(M.numPotencia)).toEqual([
      60,
      60,
      1.5,
      Number.NaN,
      Number.NaN,
      null,
    ]);
  });

  it.each<[Equipamento, object]>([
    [
      { tipo: 'lampada', potencia: '15', qtdLampadas: 4 },
      { w: 60, presumida: false },
    ],
    [
      { tipo: 'lampada', qtdLampadas: 4 },
      { w: 100, presumida: true },
    ],
    [
      { tipo: 'tomada', sub: 'baixa_dupla' },
      { w: 200, presumida: true },
    ],
    [{ tipo: 'interruptor' }, { w: 0, presumida: false, semDado: false }],
    [{ tipo: 'camera' }, { w: 0, semDado: true }],
    [
      { tipo: 'tomada', potencia: 100, fp: 1.2 },
      { w: 0, erro: 'fator de potência inválido' },
    ],
    [
      { tipo: 'motor', cv: '-1' },
      { w: 0, erro: 'potência em CV inválida' },
    ],
  ])('%j', (ponto, leitura) => {
    expect(M.leituraPonto(ponto)).toMatchObject(leitura);
  });

  it('chooses the wiring scheme from what the circuit needs', () => {
    const chuveiro = { P: 5400, forca: 'chuveiro' };
    expect(M.brovelaCircuito(chuveiro, {}, 127)).toBe('F+F+T');
    expect(M.brovelaCircuito(chuveiro, {}, 220)).toBe('F+N+T');
    expect(M.brovelaCircuito({ P: 100, tri: true }, {}, 220)).toBe('F+F+F+T');
    expect(M.brovelaCircuito(chuveiro, { brovela: 'F+F+F+N+T' }, 127)).toBe('F+F+F+N+T');
  });

  it.each([
    ['ilum', 2500, 0, {}, 1940],
    ['ilum', 12_000, 0, {}, 5640],
    ['ilum', 2500, 0, { fd_ilum: 0.5 }, 1250],
    ['ilum', 2500, 0, { fd_ilum: 1.5 }, 1940],
    ['chuveiro', 10_800, 2, {}, 7344],
    ['tue', 3000, 3, {}, 2400],
    ['ar', 3000, 11, {}, 2700],
  ])('demand of %s with %d W in %d points and %j', (cat, P, n, CE, D) => {
    expect(M.demandaCat(cat, P, n, CE)).toBeCloseTo(D, 6);
  });
});

it.each([
  ['Quarto', 12, 14, 'seco', 160, [100, 100, 100]],
  ['COZINHA', 10.5, 13, 'molhado', 160, [600, 600, 600, 100]],
  ['Banheiro social', 4, 8, 'banheiro', 100, [600]],
  ['Área de serviço', 6, 0, 'molhado', 100, [600]],
  ['Garagem', 20, 18, 'passagem', 280, [100]],
  [undefined, 6.1, 10, 'seco', 100, [100, 100]],
])('forecast for %s', (nome, area, perimetro, tipo, iluminacaoVA, tomadasVA) => {
  expect(M.previsaoAmbiente({ nome, area, perimetro })).toMatchObject({ tipo, iluminacaoVA, tomadasVA });
});

it('measures the shortest way to the farthest end', () => {
  const trechos = [
    { a: 'Q', b: 'J', L: 5 },
    { a: 'J', b: 'A', L: 4 },
    { a: 'J', b: 'B', L: 7 },
  ];
  expect(M.caminhoMaisLongo(trechos, 'Q')).toBe(12);
  expect(M.caminhoMaisLongo([...trechos, { a: 'A', b: 'B', L: 1 }], 'Q')).toBe(10);
  expect(M.caminhoMaisLongo(trechos, 'Z')).toBeNull();
});
