import fc from 'fast-check';
import { describe, expect, it } from 'vitest';
import type { Andar, Equipamento, Parede, Ponto } from '@/engenharia/desenho';
import { unitario } from '@/engenharia/geometria/vetor';
import { casaDeExemplo } from '../casaDeExemplo';
import { listaDeMateriais } from '../materiais/lista';
import { exibicao } from '../nucleo/exibicao';
import { alcanceDe, pontosCegosDoAndar } from './cobertura';
import { abrirDesenho, novoAndar } from './documento';
import { acrescentarParede, alongar, cercar, levarVizinhos } from './editarParedes';
import { batentesDe, comodosDoAndar, medidaInterna } from './paredes';
import { curvaPor, esquerda, menos, noArco, ponta1, ponta2, segmento, somar } from './plano';

/** Rows of rooms by their widths, each 3 m deep, between the walls' axes. */
function casaDeFileiras(...fileiras: number[][]) {
  const andar = novoAndar('Térreo');
  for (const [i, larguras] of fileiras.entries()) {
    let x0 = 0;
    for (const metros of larguras) {
      cercar(andar, { x0, y0: 300 * i, x1: x0 + metros * 100, y1: 300 * (i + 1) }, 15);
      x0 += metros * 100;
    }
  }
  return andar;
}

const areas = (andar: Andar) => comodosDoAndar(andar).map(({ ambiente }) => Math.round(ambiente.area / 100) / 100);

/** 4 × 3 m inside. */
function sala(...equipamentos: Equipamento[]) {
  const andar = { ...novoAndar('Térreo'), equipamentos };
  cercar(andar, { x0: 0, y0: 0, x1: 415, y1: 315 }, 15);
  return andar;
}

describe('walls', () => {
  it('shares a wall between two rooms', () => {
    const andar = sala();
    cercar(andar, { x0: 415, y0: 0, x1: 630, y1: 415 }, 15);
    expect(areas(andar)).toEqual([12, 8]);
    expect(andar.paredes.filter(({ x1, x2 }) => x1 === 415 && x2 === 415)).toMatchObject([
      { y1: 0, y2: 315 },
      { y1: 415, y2: 315 },
    ]);
  });

  it('keeps the room square and its door in place when a wall gets another length', () => {
    const andar = sala();
    const [norte, , sul] = andar.paredes as [Parede, Parede, Parede];
    const porta = { uid: 'porta', parede: sul.uid, pos: 315 / 415, largura: 80 };
    andar.portas.push(porta);
    alongar(andar, norte, 500 - medidaInterna(andar, norte));
    expect(areas(andar)).toEqual([15]);
    expect(batentesDe(porta, sul).map(({ x }) => Math.round(x))).toEqual([140, 60]);
  });

  it('measures the room where the next wall goes on in one line, and leaves the rooms behind it as they were', () => {
    const andar = casaDeFileiras([5.15, 3.15], [5.15, 3.15]);
    const norte = andar.paredes[0] as Parede;
    expect(medidaInterna(andar, norte)).toBeCloseTo(500);
    alongar(andar, norte, 20);
    expect(medidaInterna(andar, norte)).toBeCloseTo(520);
    expect(areas(andar)).toEqual([14.82, 7.98, 14.25, 8.55]);
  });

  it('never leans nor opens a room of a house whose walls get other lengths or places', () => {
    const metros = fc.integer({ min: 2, max: 5 });
    const fileiras = fc.array(fc.array(metros, { minLength: 1, maxLength: 4 }), { minLength: 1, maxLength: 3 });
    fc.assert(
      fc.property(fileiras, fc.nat(), fc.constantFrom(-40, 30), fc.boolean(), (casa, n, cm, arrastada) => {
        const andar = casaDeFileiras(...casa);
        const parede = andar.paredes[n % andar.paredes.length] as Parede;
        const d = esquerda(unitario(menos(ponta2(parede), ponta1(parede))));
        const levar = (p: Ponto) => somar(p, d, cm);
        if (arrastada) {
          levarVizinhos(andar, [parede], new Set([parede.uid]), levar);
          Object.assign(parede, segmento(levar(ponta1(parede)), levar(ponta2(parede))));
        } else alongar(andar, parede, cm);
        expect(andar.paredes.filter(({ x1, y1, x2, y2 }) => x1 !== x2 && y1 !== y2)).toEqual([]);
        expect(areas(andar)).toHaveLength(casa.flat().length);
      }),
    );
  });

  it('bends a wall through the point that was touched, and finds the room behind it', () => {
    const andar = sala();
    const norte = andar.paredes[0] as Parede;
    norte.curva = curvaPor({ x: 0, y: 0 }, { x: 415, y: 0 }, { x: 100, y: -207.5 });
    expect(noArco(norte, 0.5).p.y).toBeCloseTo(-207.5);
    expect(areas(andar)[0]).toBeCloseTo(4 * 3.075 + (Math.PI * 2 ** 2) / 2, 1);
  });
});

describe('coverage', () => {
  const noCanto = { uid: 'c', tipo: 'camera', x: 7.5, y: 7.5, rot: 315, pixels: 1920, angulo: 90 };
  const cegos = (andar: Andar) => pontosCegosDoAndar(andar).cega / 10_000;

  it('reaches as far as the pixels allow', () => {
    expect([25, 62.5, 125, 250].map((densidade) => Math.round(alcanceDe(noCanto, densidade)))).toEqual([
      3840, 1536, 768, 384,
    ]);
  });

  it('leaves blind what is behind a wall, beside the cone, or beyond the infrared at night', () => {
    expect(cegos(sala(noCanto))).toBe(0);
    expect(cegos(sala({ ...noCanto, rot: 0 }))).toBeCloseTo(12 - 4.5, 1);
    const dividida = sala(noCanto);
    acrescentarParede(dividida, { x: 300, y: 0 }, { x: 300, y: 315 }, { esp: 15 });
    expect(cegos(dividida)).toBeCloseTo(3, 1);
    exibicao.noite = true;
    expect(cegos(sala({ ...noCanto, alcanceIV: 2 }))).toBeCloseTo(12 - Math.PI, 1);
    exibicao.noite = false;
  });
});

describe('bill of materials', () => {
  const casa = (mais = {}) => abrirDesenho({ ...casaDeExemplo(), ...mais }).desenho;

  it('adds slack to cables, sizes the disk, and leaves furniture out', () => {
    const { linhas, alertas } = listaDeMateriais(casa({ folga: 50, diasRetencao: 120 }), {});
    // 4.95 m of cable; two cameras of 0.5 Mbps record 1,266 GB in 120 days.
    expect(linhas.slice(-2).map(({ chave, qtd }) => [chave, qtd])).toEqual([
      ['cabo:utp', 8],
      ['hd:2tb', 1],
    ]);
    expect(linhas.map(({ nome }) => nome)).not.toContain('Sofá');
    expect(alertas).toEqual(['Sem cabo: CAM 1.']);
  });

  it("prefers an equipment's product to the project's, and that to the company's", () => {
    const desenho = casa({ materiais: { 'cabo:utp': { id_item_local: -2 }, 'hd:1tb': {} } });
    for (const e of desenho.andares[0]?.equipamentos ?? []) if (e.tipo === 'camera') e.id_item = 9;
    const padrao = { id_item: 5, id_item_local: null, nome: 'Padrão' };
    const { linhas } = listaDeMateriais(desenho, { 'cabo:utp': padrao, 'hd:1tb': padrao, 'equip:nvr': padrao });
    const vinculadas = linhas.flatMap(({ chave, qtd, vinculo }) =>
      vinculo ? [[chave, qtd, vinculo.id_item ?? vinculo.id_item_local]] : [],
    );
    expect(vinculadas).toEqual([
      ['produto:9', 2, 9],
      ['equip:nvr', 1, 5],
      ['cabo:utp', 6, -2],
    ]);
  });
});

it('gives an element without a uid none that another one got at an earlier opening', () => {
  const tomada = { tipo: 'tomada', x: 0, y: 0 };
  const [, segunda] = abrirDesenho({ equipamentos: [tomada, tomada] }).desenho.andares[0]?.equipamentos ?? [];
  const [andar] = abrirDesenho({ andares: [{ equipamentos: [segunda, tomada] }] }).desenho.andares;
  expect(andar?.equipamentos.map(({ uid }) => uid === segunda?.uid)).toEqual([true, false]);
});
