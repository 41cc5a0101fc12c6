import { describe, expect, it } from 'vitest';
import { ambiente, type CondutoDeTeste, casa, quadro } from '@/engenharia/motores/casaDeTeste';
import type { Ambiente, Equipamento, Projeto } from '@/engenharia/motores/projeto';
import { calcular } from './calcular';

const medicao = quadro('QM', { sub: 'medicao' });
const tomada = (circuito: string, potencia?: number, resto: Equipamento = {}): Equipamento => ({
  tipo: 'tomada',
  circuito,
  potencia,
  x: 0,
  y: 0,
  ...resto,
});

interface Resto extends Omit<Projeto, 'andares'> {
  condutos?: CondutoDeTeste[];
  amb?: Ambiente;
}

/** Calculates one floor on a stated 127/220 V network. */
function planta(equipamentos: Equipamento[], { condutos, amb = ambiente, eletrica, ...resto }: Resto = {}) {
  const st = { eletrica: { fn: 127, ff: 220, ...eletrica }, andares: [{ equipamentos, condutos }], ...resto };
  const r = calcular(st, amb);
  const linhas = r.quadros.flatMap((q) => q.linhas);
  return { r, linhas, avisos: linhas.flatMap((l) => l.alertas.map((a) => a.t)) };
}

describe('circuits', () => {
  it('sizes a shower 5 m from the board', () => {
    const { linhas } = planta([quadro('QD'), { tipo: 'ponto_forca', sub: 'chuveiro', circuito: ' 1 ', x: 500, y: 0 }]);
    const [chuveiro] = linhas;
    expect(chuveiro).toMatchObject({ id: '1', desc: 'Chuveiro', brovela: 'F+F+T', V: 220, In: 25, sec: '4', Ic: 32 });
    expect(chuveiro?.L).toBeCloseTo(9.5, 9);
    expect(chuveiro?.dVp).toBeCloseTo(1.169, 3);
    expect(chuveiro?.alertas).toEqual([
      { n: 'estimado', t: '1 ponto(s) com potência presumida pelo tipo' },
      { n: 'estimado', t: 'Alimentador não desenhado: distribuição de fases presumida' },
      { n: 'estimado', t: 'Comprimento estimado: desenhe o conduto com a fiação do circuito' },
    ]);
  });

  it('orders circuits by their leading number', () => {
    const { linhas } = planta([quadro('QD'), ...['10', '2', 'A', '1a'].map((id) => tomada(id))]);
    expect(linhas.map((l) => l.id)).toEqual(['A', '1a', '2', '10']);
  });

  it('prefers a board on the same floor, and says that it chose', () => {
    const r = calcular(
      {
        andares: [
          { equipamentos: [quadro('térreo')] },
          { equipamentos: [quadro('superior', { x: 3000 }), tomada('1'), tomada('2')] },
        ],
        circuitos: { 2: { quadro: 'demolido' } },
      },
      ambiente,
    );
    expect(r.quadros.map((q) => q.linhas.length)).toEqual([0, 2]);
    const avisos = r.quadros[1]?.linhas.map((l) => l.alertas[0]?.t);
    expect(avisos).toEqual([
      'Quadro escolhido pela proximidade: confirme no quadro de cargas',
      'Circuito ligado a um quadro que não existe mais',
    ]);
  });

  it('follows the conduits: length, marked wires and grouping', () => {
    const fios = (s: string, ...ids: string[]) => ids.map((c) => ({ t: 'fase', c, s }));
    const { linhas, avisos } = planta([quadro('QD'), tomada('1'), tomada('2'), tomada('3')], {
      condutos: [
        { ancA: 'QD', ancB: 'cx', metros: 5, fios: [...fios('4', '1'), ...fios('1.5', '2')] },
        { ancA: 'cx', ancB: 'fim', metros: 4, fios: fios('', '1') },
        { ancA: 'x', ancB: 'y', metros: 6, fios: fios('', '3') },
      ],
    });
    expect(linhas.map((l) => [l.L, l.nAg, l.sec])).toEqual([
      [9, 2, '4'],
      [5, 2, '2.5'],
      [6, 1, '2.5'],
    ]);
    expect(avisos).toContain('Fiação marcada 1,5 mm², precisa 2,5 mm²');
    expect(avisos).toContain('Comprimento pela soma dos condutos: ligue o conduto ao quadro para medir o caminho');
  });

  it('keeps a marked section beyond the tables, without a voltage drop', () => {
    const { linhas } = planta([quadro('QD'), tomada('1')], {
      condutos: [{ ancA: 'QD', ancB: 't', metros: 5, fios: [{ t: 'fase', c: '1', s: '300' }] }],
    });
    expect(linhas[0]).toMatchObject({ sec: '300', Ic: 24, dVp: null });
  });

  it.each<[string, Equipamento, object, object, string]>([
    [
      'heat above the table',
      tomada('1', 1000),
      { temp: 55 },
      { fct: 0.71 },
      'Temperatura ambiente fora da tabela de FCT: revise a configuração',
    ],
    [
      'a 220 V load on a 127 V circuit',
      tomada('1', 1000, { tensaoV: 220 }),
      { brovela: 'F+N+T' },
      { V: 127 },
      'Carga de 220 V em circuito de 127 V: ajuste o tipo de ligação ou a alimentação',
    ],
    [
      'too many sockets on one circuit, still at their own voltage',
      tomada('1', 2900),
      {},
      { brovela: 'F+N+T', V: 127, In: 25, sec: '4' },
      'Tomadas atrás de um disjuntor de 25 A: divida-as em mais circuitos',
    ],
    [
      'aluminium',
      tomada('1', 1000),
      { material: 'aluminio' },
      { sec: '16' },
      'Alumínio: a NBR 5410 restringe o uso conforme a instalação e a seção mínima. Confira antes de usar',
    ],
    [
      'grouped ducts in the ground',
      tomada('1', 1000),
      { metodo: 'D', agrup: '3' },
      { fca: 1, nAg: 3 },
      'Método D com circuitos agrupados: o fator depende da distância entre dutos e não foi aplicado',
    ],
    ['an unknown method', tomada('1', 1000), { metodo: 'Z' }, { metodo: 'B1' }, 'Método de instalação desconhecido: Z'],
    [
      'too much current',
      tomada('1', 30_000),
      {},
      { In: null, sec: '95', semDim: true },
      'Corrente acima da tabela de disjuntores',
    ],
    [
      'a breaker that no section carries',
      tomada('1', 12_000, { fp: 1 }),
      { brovela: 'F+N+T', agrup: 20, temp: 50 },
      { In: 100, semDim: true },
      'Nenhuma seção da tabela atende esta corrente',
    ],
    [
      'an invalid power',
      tomada('1', -5, { nome: 'Bomba' }),
      {},
      { P: 0, estado: 'invalido' },
      'Bomba: potência inválida',
    ],
  ])('reports %s', (_, ponto, cfg, linha, aviso) => {
    const { linhas, avisos } = planta([quadro('QD'), ponto], { circuitos: { 1: cfg } });
    expect(linhas[0]).toMatchObject(linha);
    expect(avisos).toContain(aviso);
    expect(avisos).not.toContain('Circuito sem carga informada');
  });
});

it.each([
  ['tomada', 'Tomadas 220 V'],
  ['lampada', 'Iluminação'],
])('takes a %s at its word when 220 V were typed for it', (tipo, desc) => {
  const { linhas, avisos } = planta([quadro('QD'), tomada('1', 1000, { tipo, tensaoV: 220 })]);
  expect(linhas[0]).toMatchObject({ brovela: 'F+F+T', V: 220, desc });
  expect(avisos.join()).not.toMatch(/separe|Carga de/);
});

it('gives sockets the breaker that their load asks for', () => {
  const { linhas, avisos } = planta([quadro('QD'), tomada('1', 100), tomada('2', 2400)]);
  expect(linhas.map(({ In }) => In)).toEqual([6, 25]);
  expect(avisos.join()).not.toContain('divida-as');
});

it('wires lamps and sockets to two phases for whoever says so', () => {
  const { linhas, avisos } = planta([quadro('QD'), tomada('1', 1000)], { circuitos: { 1: { brovela: 'F+F+T' } } });
  expect(linhas[0]).toMatchObject({ V: 220, polos: 2 });
  expect(avisos.join()).not.toContain('Carga de');
});

describe('boards', () => {
  it('stands a virtual board in for an empty project', () => {
    const r = calcular({ andares: [] }, ambiente);
    expect(r.quadros).toMatchObject([{ uid: '_qd', nome: 'QD1', virtual: true, linhas: [] }]);
    expect(r.alertasGerais.at(-1)).toEqual({ n: 'pendente', t: 'Nenhum circuito com carga para calcular' });
    expect(r).toMatchObject({ geral: null, solar: { ativo: false }, estadoGeral: 'pendente' });
  });

  it('feeds the virtual board from a lone meter', () => {
    const { r } = planta([medicao, tomada('1', 1270, { fp: 1 })]);
    expect(r.quadros[0]?.alim).toMatchObject({ desde: 'QM', L: 5, estimado: true, polos: 2, sec: '4' });
  });

  it('marks and cuts a feeding cycle, but not what hangs below it', () => {
    const { r } = planta([
      medicao,
      quadro('A', { alimentadoPor: 'B' }),
      quadro('B', { alimentadoPor: 'A' }),
      quadro('C', { alimentadoPor: 'A' }),
      quadro('D', { alimentadoPor: 'D' }),
      tomada('1', 1000),
    ]);
    const ciclo = 'alimentação em ciclo entre quadros — escolha de onde ele vem';
    expect(r.quadros.map((q) => [q.uid, q.pai, q.aviso, q.alim?.desde])).toEqual([
      ['A', null, ciclo, 'QM'],
      ['B', null, ciclo, 'QM'],
      ['C', 'A', undefined, 'A'],
      ['D', null, undefined, 'QM'],
    ]);
    expect(r.quadros[0]?.alertas).toContainEqual({ n: 'invalido', t: ciclo });
    expect(r.quadros[0]?.linhas[0]?.aviso).toContain(`Quadro com ${ciclo}`);
  });

  it('places circuits on the least loaded phases', () => {
    const { r } = planta(
      [
        medicao,
        quadro('QD'),
        tomada('1', 1000),
        tomada('2', 2000),
        tomada('3', 1500),
        tomada('4', 3000, { sub: 'baixa_220' }),
      ],
      { eletrica: { fasesEntrada: '3' } },
    );
    expect(r.quadros[0]?.linhas.map((l) => l.fases)).toEqual(['R', 'S', 'T', 'R+T']);
    expect(r.quadros[0]?.cargaFase).toEqual({ R: 2500, S: 2000, T: 3000 });
  });

  it('says when the supply has too few phases for a circuit', () => {
    const { r, avisos } = planta([medicao, quadro('QD'), { tipo: 'ponto_forca', sub: 'trifasico', circuito: '1' }], {
      eletrica: { fasesEntrada: 2 },
    });
    expect(avisos).toContain('O circuito pede 3 fases e o alimentador entrega 2');
    expect(r.alertasGerais.map((a) => a.t)).toContain(
      'A alimentação proposta de 2 fase(s) não atende circuito que pede 3 fases',
    );
  });

  it.each<[string, Equipamento, number, object]>([
    ['a shower', { tipo: 'ponto_forca', sub: 'chuveiro', circuito: '1', potencia: 7500 }, 40, { polos: 2, In: 40 }],
    ['one full circuit of sockets', tomada('1', 2000), 20, { polos: 4, In: 25 }],
  ])('lets %s run behind the main breaker, with or without a feeder', (_, ponto, In, dr) => {
    for (const origem of [[], [medicao]]) {
      const [qd] = planta([...origem, quadro('QD'), ponto]).r.quadros;
      expect(qd).toMatchObject({ geralIn: In, prot: { dr }, linhas: [{ In }] });
    }
    const quadros = [quadro('Q1'), quadro('Q2', { alimentadoPor: 'Q1' })];
    const { r } = planta([...quadros, ponto], { circuitos: { 1: { quadro: 'Q2' } } });
    expect(r.quadros.map(({ geralIn }) => geralIn)).toEqual([In, In]);
  });

  it('shares the demand of a board among its phases', () => {
    const motores = ['1', '2', '3'].map((circuito) => ({ tipo: 'motor', circuito, potencia: 6160, fp: 0.8 }));
    for (const origem of [[], [medicao]]) {
      const [qd] = planta([...origem, quadro('QD'), ...motores], { eletrica: { fasesEntrada: 3 } }).r.quadros;
      // 3 × 7700 VA / (√3 × 220 V) = 60.6 A
      expect(qd).toMatchObject({ geralIn: 63, linhas: [{ fases: 'R+S' }, { fases: 'T+R' }, { fases: 'S+T' }] });
    }
  });

  it('brings three phases to houses that take two of them each', () => {
    const casas = ['1', '2', '3'].map((n) => quadro(`Casa ${n}`, { x: Number(n) * 1000 }));
    const chuveiros = casas.map(({ x }, i) => ({
      tipo: 'ponto_forca',
      sub: 'chuveiro',
      potencia: 5500,
      circuito: String(i),
      x,
    }));
    const { r } = planta([medicao, ...casas, ...chuveiros]);
    expect(r.quadros.map(({ alim }) => [alim?.brovela, alim?.In])).toEqual(casas.map(() => ['2F+N+T', 25]));
    expect(r.geral?.entrada).toMatchObject({ brovela: '3F+N+T', In: 50 });
  });

  it.each([
    [1, 20, 2, { R: 3000, S: 0, T: 0 }],
    [undefined, 16, 4, { R: 2000, S: 1000, T: 0 }],
    [3, 10, 4, { R: 1000, S: 1000, T: 1000 }],
  ])(
    'with %s phases has a main breaker of %i A, drawn feeder or not, and a DR of %i poles for them and the neutral',
    (fasesEntrada, geralIn, polos, cargaFase) => {
      const tres = ['1', '2', '3'].map((id) => tomada(id, 1000));
      for (const origem of [[], [medicao]]) {
        const [qd] = planta([...origem, quadro('QD'), ...tres], { eletrica: { fasesEntrada } }).r.quadros;
        expect(qd).toMatchObject({ geralIn, prot: { dr: { polos } }, cargaFase });
      }
    },
  );

  it('protects a board and fits its devices', () => {
    const dez = Array.from({ length: 10 }, (_, i) => tomada(String(i + 1), 300));
    const [qd] = planta([quadro('QD'), ...dez]).r.quadros;
    expect(qd).toMatchObject({
      geralIn: 16,
      prot: { dr: { polos: 4, In: 25, mA: 30 }, dps: { n: 3, V: 175, informado: false } },
      // 2 + 4 + 3 + 10 poles, and 20 % more
      tamanhoQuadro: 24,
    });
  });

  it('protects the feeder of another board where it begins', () => {
    const pontos = [tomada('1', 1000), tomada('2', 1000, { x: 1000 })];
    const { r } = planta([quadro('QG'), quadro('Edícula', { alimentadoPor: 'QG', x: 1000 }), ...pontos]);
    expect(r.quadros.map(({ modulos }) => modulos.filter((m) => m.tipo === 'circ').map((m) => m.rot))).toEqual([
      ['1', 'Edícula'],
      ['2'],
    ]);
    expect(r.quadros[0]?.modulos.at(-1)).toMatchObject({ polos: 2, In: r.quadros[1]?.alim?.In });
  });

  it.each([
    [{ fn: 220, ff: 380 }, 'pendente', 'DPS: 175 V não serve para 220 V fase-neutro; informe a tensão do dispositivo'],
    [{ dpsV: '127' }, 'invalido', 'DPS de 127 V não serve para 127 V fase-neutro'],
  ])('checks the surge devices with %j', (eletrica, n, t) => {
    expect(planta([quadro('QD'), tomada('1')], { eletrica }).r.quadros[0]?.alertas).toContainEqual({ n, t });
  });

  it('adds feeder drops and impedances down the tree', () => {
    const forno = { tipo: 'ponto_forca', sub: 'forno', circuito: '1', potencia: 9900 };
    const { r } = planta([medicao, quadro('QD'), forno], {
      eletrica: { iccOrigem: 10 },
      condutos: [{ ancA: 'QD', ancB: 'QM', metros: 20 }],
    });
    const [qd] = r.quadros;
    // 9900 VA / 220 V = 45 A; 2 × 45 × 0.02 × 2.189595 Ω/km = 3.9413 V
    expect(qd?.alim).toMatchObject({ brovela: '2F+N+T', I: 45, In: 50, sec: '10', L: 20, estimado: false });
    expect(qd?.dVacima).toBeCloseTo(1.7915, 4);
    expect(qd?.linhas[0]?.dVt).toBeCloseTo((qd?.linhas[0]?.dVp ?? 0) + 1.7915, 4);
    expect(qd?.iccPresumida).toBeCloseTo(1.424, 3);
  });

  it('compares the short circuit with the breaking capacity', () => {
    const { r } = planta([medicao, quadro('QD'), tomada('1', 100)], {
      eletrica: { iccOrigem: 10 },
      condutos: [{ ancA: 'QM', ancB: 'QD', metros: 0 }],
    });
    expect(r.quadros[0]?.alertas).toEqual([
      { n: 'revisar', t: 'Curto presumido de 10,0 kA acima da capacidade de interrupção informada (5 kA)' },
    ]);
  });
});

describe('installation', () => {
  it('sizes the entrance by our own criterion without a distributor', () => {
    const forno = { tipo: 'ponto_forca', sub: 'trifasico', circuito: '1', potencia: 15_000, fp: 0.92 };
    const { r } = planta([medicao, quadro('QD'), forno]);
    expect(r.geral).toMatchObject({ nome: 'QM', total: 15_000, demanda: 15_000 });
    expect(r.geral?.entrada).toMatchObject({
      brovela: '3F+N+T',
      In: 50,
      sec: '10',
      semDim: false,
      criterio: 'interno',
    });
    expect(r.geral?.entrada.I).toBeCloseTo(42.79, 2);
  });

  it.each([
    ['F+N+T', { fasesEntrada: 1 }],
    ['2F+N+T', { fasesEntrada: '2' }],
    ['3F+N+T', { fasesEntrada: 3 }],
    ['3F+N+T', {}],
    ['2F+N+T', { fn: 120, ff: 240 }],
  ])('brings %s in and on to the board with %j', (fios, eletrica) => {
    const { r } = planta([medicao, quadro('QD'), { tipo: 'motor', circuito: '1', potencia: 12_500 }], { eletrica });
    expect([r.quadros[0]?.alim?.brovela, r.geral?.entrada.brovela]).toEqual([fios, fios]);
  });

  it('follows the chosen distributor', () => {
    const r = calcular(casa(), ambiente);
    // Shower 6000 W, lamps 60 W, a double socket 200 W; two phases are needed.
    expect(r.cargaInstalada).toBe(6260);
    expect(r.demandaTotal.P).toBeCloseTo(6000 + 260 * 0.86, 6);
    expect(r.entradaPerfil).toMatchObject({ faixa: 'B1', In: 63, sec: '16' });
    expect(r.geral?.entrada).toMatchObject({ brovela: '2F+N', In: 63, sec: '16', criterio: 'perfil', faixa: 'B1' });
    expect(r.quadros[0]?.alim).toMatchObject({ polos: 2, sec: '16', secMinRamal: 16, L: 12 });
    expect(r.limiteQueda).toMatchObject({ terminal: 4, total: 4 });
    expect(r.regras.map((x) => x.id).slice(-6)).toEqual([
      'demanda',
      'entrada',
      'motores',
      'fvTensao',
      'fvCabo',
      'fvGd',
    ]);
  });

  it('gathers general alerts and pending data in order', () => {
    const { r } = planta(
      [
        quadro('QD', { dr: false }),
        tomada('1', 1000),
        tomada('', 150.5),
        { tipo: 'motor', circuito: '2', cv: 7.5, potencia: 5500 },
      ],
      { eletrica: { fn: '', temp: 'x', fd_ar: 2, perfil: 'cemig_nd51_2026_03' } },
    );
    expect(r.alertasGerais.map((a) => a.t)).toEqual([
      'Temperatura inválida: cálculo feito com 30 °C',
      'Fator de demanda de Ar-condicionado inválido: ignorado, vale o automático',
      'Tensão da rede presumida em 127/220 V: confirme a tensão da distribuidora',
      '1 ponto(s) sem circuito ficaram fora da conta (151 W)',
      'Faixa A1 elevada para B1: há circuito que pede 2 fases',
      'Motor de 7.5 CV acima do limite de 5 CV em partida direta para o fornecimento B (ND 5.1 Tabela 6): confira o dispositivo de partida',
    ]);
    expect(r.pendencias).toEqual([
      'Tipo de aterramento não informado',
      'Corrente de curto na origem não informada: curto presumido não calculado',
      'QD sem DR: confira os circuitos que exigem DR de 30 mA',
      '2 circuito(s) com curva C presumida',
      'Classe, tensão e corrente do DPS a conferir',
      'Verificação térmica do condutor em curto-circuito não calculada: depende do tempo de atuação do dispositivo',
    ]);
    expect(r).toMatchObject({ estadoGeral: 'invalido', resumo: { invalido: 2 } });
  });

  it('reads the project without changing it', () => {
    const st = casa();
    calcular(st, ambiente);
    expect(st).toEqual(casa());
  });
});
