/*
 * Checks the first distributor profile with figures worked out in advance. The demand cases feed
 * groups of loads to `demanda` and compare watts, volt-amperes, output lines and warnings. The
 * entrance cases feed a network, an installed load and optional limits to `entrada` and compare
 * band, table and warning texts. The rest covers the limits of generation classes and lookup by
 * id. The cases share one frozen profile and change no state, so their order is free.
 */
import { describe, expect, it } from 'vitest';
import type { CargaGrupo, Grupo, PedidoEntrada } from './perfis/perfil';
import { PerfisDistribuidora } from './perfisDistribuidora';

/**
 * The throw stops the whole file at load when the list is empty, and it also lets the compiler
 * treat the profile as present in the closures below.
 */
const cemig = PerfisDistribuidora.lista[0];
if (!cemig) throw new Error('no profile');

describe('probable demand', () => {
  const motor = (cv: number | null, tri = false) => ({ cv, tri });

  // Bounds belong to the lower band: 1000 W takes 0.86 and gives 860 W, while 1001 W takes 0.81
  // and gives 810.81 W, less than the smaller load. S is D / 0.92 for lighting (860 / 0.92 =
  // 934.78), but equals D for showers. One motor missing from the table makes its whole group
  // count at 100%.
  it.each<[string, Grupo, CargaGrupo, { D: number; S: number }]>([
    ['lighting at a bound', 'a', { P: 1000, n: 9 }, { D: 860, S: 934.78 }],
    ['lighting just above it', 'a', { P: 1001, n: 9 }, { D: 810.81, S: 881.32 }],
    ['lighting above the table', 'a', { P: 12000, n: 9 }, { D: 5400, S: 5869.57 }],
    ['26 showers', 'b1', { P: 100_000, n: 26 }, { D: 37_000, S: 37_000 }],
    ['61 air conditioners', 'c', { P: 92_000, n: 61 }, { D: 30_360, S: 33_000 }],
    ['two single-phase motors', 'd', { P: 2208, n: 2, itens: [motor(1), motor(2)] }, { D: 2538.1, S: 3140 }],
    ['a three-phase third of a CV', 'd', { P: 245, n: 1, itens: [motor(0.33, true)] }, { D: 414.4, S: 560 }],
    ['a motor that is not in the table', 'd', { P: 920, n: 2, itens: [motor(1), motor(8)] }, { D: 920, S: 1000 }],
  ])('%s', (_, grupo, carga, { D, S }) => {
    // The rest pattern keeps the totals apart from the lines, because a single group must give
    // exactly one line.
    const { linhas, ...total } = cemig.demanda({ [grupo]: carga });
    expect(linhas).toHaveLength(1);
    expect(total.P).toBeCloseTo(D, 2);
    expect(total.S).toBeCloseTo(S, 2);
  });

  // The input lists x before d and a, so the expected a, d, x shows that output order does not
  // come from the object's keys. Group b2 has zero power and gets no line.
  it('adds the groups in order and says what it could not apply', () => {
    const r = cemig.demanda(
      { x: { P: 500, n: 2 }, d: { P: 750, n: 1, itens: [motor(null)] }, a: { P: 3000, n: 20 }, b2: { P: 0, n: 1 } },
      { uso: 'comercial' },
    );
    expect(r.linhas.map((l) => [l.cat, l.fd])).toEqual([
      ['a', 1],
      ['d', 1],
      ['x', 1],
    ]);
    // Each factor is 1 here, so the total is the plain sum 3000 + 750 + 500.
    expect(r.P).toBe(4250);
    expect(r.avisos).toEqual([
      {
        n: 'pendente',
        t: 'Uso não residencial: a Tabela 11 da ND 5.1 depende da atividade e não foi aplicada (100% na iluminação e tomadas)',
      },
      {
        n: 'estimado',
        t: 'Motor sem potência em CV da tabela: contado a 100%. Informe os CV para aplicar as Tabelas 14 e 15 da ND 5.1',
      },
      {
        n: 'estimado',
        t: '2 aparelho(s) sem grupo de demanda: contados a 100%. Escolha o grupo em cada ponto de força',
      },
    ]);
  });
});

describe('service entrance', () => {
  const rede = { fn: 127, ff: 220 };
  const rural = { fn: 120, ff: 240 };
  const foraDe = (tabela: string) => `Entrada fora das faixas implementadas do perfil (${tabela}): consulte a ND 5.1`;

  // The pairs sit on either side of a limit: 8000 W stays in A1 and 8001 W moves to B1. Circuits
  // needing more phases raise the band with a warning, whereas a proposed supply that is too small
  // keeps its band and only warns, as with one phase at 9.5 kW.
  it.each<[PedidoEntrada, string | undefined, string, string[]]>([
    [{ ...rede, ciW: 8000 }, 'A1', 'Tabela 1', []],
    [{ ...rede, ciW: 8001 }, 'B1', 'Tabela 1', []],
    [{ ...rede, ciW: 5000, fases: 2 }, 'B1', 'Tabela 1', ['Faixa A1 elevada para B1: há circuito que pede 2 fases']],
    [
      { ...rede, ciW: 10_000, fases: 3 },
      'C1',
      'Tabela 2',
      ['Faixa B1 elevada para C1: há circuito que pede 3 fases. Confira a Tabela 6 para motores'],
    ],
    [{ ...rede, ciW: 40_000, sVA: 30_501 }, 'C3', 'Tabela 2', []],
    [
      { ...rede, ciW: 20_000 },
      undefined,
      'Tabela 2: falta a demanda provável',
      [foraDe('Tabela 2: falta a demanda provável')],
    ],
    [{ ...rede, ciW: 50_000, sVA: 80_000 }, undefined, 'Tabela 2', [foraDe('Tabela 2')]],
    [{ ...rede, ciW: 80_000, sVA: 10_000 }, undefined, 'Tabela 4', [foraDe('Tabela 4')]],
    [
      { ...rede, ciW: 9500, proposta: 1 },
      'A1',
      'Tabela 1',
      ['Alimentação proposta de 1 fase(s), faixa A1, vai até 8 kW e a carga instalada é 9,5 kW'],
    ],
    [{ ...rede, ciW: 9500, sVA: 9000, proposta: 3 }, 'C1', 'Tabela 2', []],
    [{ ...rural, ciW: 7000, fases: 2 }, 'H1', 'Tabela 3', ['Faixa G1 elevada para H1: há circuito que pede 2 fases']],
    [
      { ...rural, ciW: 20_000, sVA: 25_000, fases: 3 },
      'H3',
      'Tabela 3',
      ['Rede 120/240 V não entrega 3 fases: revise os circuitos trifásicos'],
    ],
    [
      { fn: 220, ff: 380, ciW: 5000 },
      undefined,
      '',
      ['A rede 220/380 V não está nas Tabelas 1 a 3 da ND 5.1: entrada não calculada pelo perfil'],
    ],
  ])('%j', (pedido, faixa, tabela, avisos) => {
    const r = cemig.entrada(pedido);
    // A result out of range carries no band to compare, so it is mapped to undefined, the value
    // the table expects.
    expect(r.fora ? undefined : r.faixa).toBe(faixa);
    expect(r.tabela).toBe(tabela);
    expect(r.avisos.map((a) => a.t)).toEqual(avisos);
  });
});

it('classifies generation by its AC power', () => {
  // Upper limits are inclusive: 10 kW is still micro10 and 75 kW still micro75, while 0 kW has no
  // class.
  const classes = [0, 10, 10.01, 75, 75.01].map((kW) => cemig.gd?.enquadrar(kW).classe);
  expect(classes).toEqual(['', 'micro10', 'micro75', 'micro75', 'mini']);
});

it('finds a profile by its id only', () => {
  expect(PerfisDistribuidora.obter('cemig_nd51_2026_03')).toBe(cemig);
  expect(PerfisDistribuidora.obter('cemig_nd51_2030')).toBeNull();
});
