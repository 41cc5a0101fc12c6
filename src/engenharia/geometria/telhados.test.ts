import fc from 'fast-check';
import { describe, expect, it } from 'vitest';
import { EsqueletoTelhado } from './esqueletoTelhado';
import { MotorTelhado } from './motorTelhado';
import { area, type Par, type Poligono } from './poligono';
import type { ErroDeTelhado } from './telhado/beiral';
import type { TipoDeBorda } from './telhado/cobertura';

const poligono = (texto: string, fator = 1) => texto.split(' ').map((p) => p.split(',').map((v) => +v * fator) as Par);
const RETANGULO = '0,0 1000,0 1000,600 0,600';
const L = '0,0 1000,0 1000,400 500,400 500,900 0,900';
const U = '0,0 1200,0 1200,900 800,900 800,400 400,400 400,900 0,900';
const CRUZ = '400,0 800,0 800,400 1200,400 1200,800 800,800 800,1200 400,1200 400,800 0,800 0,400 400,400';
const perto = (v: number, casas = 3) => expect.closeTo(v, casas);

function certo<T extends object>(resultado: T | ErroDeTelhado): T {
  if ('error' in resultado) throw new Error(resultado.error);
  return resultado;
}

describe('roof of one pitch', () => {
  const { roofPlan, heightAt, facePlane } = MotorTelhado;
  const casa = poligono(RETANGULO, 10);

  it('hips a rectangle', () => {
    const plano = certo(roofPlan(casa));
    expect(plano).toMatchObject({
      kind: 'convex',
      projected: perto(70_125_212, 0),
      area: perto(78_402_336, 0),
      ridge: { length: 5 },
    });
    expect(plano.faces.map(({ poly }) => poly.length)).toEqual([4, 3, 4, 3]);
    const pontos: Par[] = [
      [5000, 3000],
      [5000, 0],
      [5000, -400],
    ];
    expect(pontos.map((p) => heightAt(plano, p))).toEqual([perto(1499.997), 0, null]);
    expect(plano.faces.map((face) => facePlane(plano, face))[0]).toEqual({ o: [0, -304.8], z0: perto(-152.4) });
  });

  it('runs the ridge out to the gables', () => {
    const { faces, ridge, gables } = certo(roofPlan(casa, { gables: [3, 1, 3, 9] }));
    expect([faces.length, gables.map(({ edge }) => edge)]).toEqual([2, [3, 1]]);
    expect(ridge.map(([x0, , x1]) => Math.abs(x1 - x0))).toEqual([perto(10_609.6)]);
  });

  it('joins the hip roofs of an L, however it is turned', () => {
    const girar = ([x, y]: Par): Par => [0.8 * x - 0.6 * y, 0.6 * x + 0.8 * y];
    const plano = certo(roofPlan(poligono(L, 10).map(girar), { pitch: 45 }));
    expect(plano).toMatchObject({ kind: 'square', rects: 2, faces: { length: 8 } });
    expect(heightAt(plano, girar([2400, 3000]))).toBeCloseTo(2400);
  });

  it.each([
    ['0,0 10,0', {}, 'model.err.roofshape'],
    ['0,0 1000,0 1000,400 500,300 0,900', {}, 'model.err.roofshape'],
    [RETANGULO, { pitch: 80 }, 'model.err.pitch'],
    [RETANGULO, { gables: [0, 1, 2] }, 'model.err.gables'],
  ])('refuses %s with %j', (contorno, opcoes, error) =>
    expect(roofPlan(poligono(contorno), opcoes)).toEqual({ error }),
  );
});

describe('skeleton roof', () => {
  const { telhadoGeometria, alturaEm, skeleton } = EsqueletoTelhado;
  const agua: TipoDeBorda = { kind: 'pitch', pitch: 30, overhang: 60 };
  const oitao: TipoDeBorda = { kind: 'gable', overhang: 60 };
  const emVolta = (contorno: Poligono, tipo = agua) =>
    telhadoGeometria(
      contorno,
      contorno.map(() => tipo),
    );

  it('measures a hip roof', () => {
    const telhado = certo(emVolta(poligono(RETANGULO)));
    expect(telhado.lines.map(({ kind }) => kind).sort()).toEqual(['hip', 'hip', 'hip', 'hip', 'ridge']);
    expect(telhado).toMatchObject({
      top: perto(173.205),
      area: perto(920_556, 0),
      projected: perto(806_400),
      comprimentos: { cumeeira: perto(400), beiral: perto(3660), agua: 0, oitao: 0 },
      soffit: Array(4).fill({ z: perto(-36.651) }),
    });
    expect([alturaEm(telhado, [500, 300]), alturaEm(telhado, [500, -58])]).toEqual([perto(173.205), null]);
  });

  it('ends in gables, and leaves an edge without roof bare', () => {
    const telhado = certo(telhadoGeometria(poligono(RETANGULO), [agua, oitao, agua, { ...oitao, kind: 'none' }]));
    expect(telhado).toMatchObject({ faces: { length: 2 }, gables: [{ edge: 1 }], soffit: [{ edge: 0 }, { edge: 2 }] });
    expect(telhado.comprimentos).toMatchObject({ cumeeira: perto(1117.5), espigao: 0, oitao: perto(1651.222) });
  });

  it.each([
    [L, 1],
    [U, 2],
    [CRUZ, 4],
  ])('has a valley at each inner corner of %s', (contorno, rincoes) => {
    const saemDoBeiral = certo(emVolta(poligono(contorno))).lines.filter(({ a }) => a[2] < 0);
    expect(saemDoBeiral.filter(({ kind }) => kind === 'valley')).toHaveLength(rincoes);
  });

  it('covers the whole outline once, whatever the pitches and overhangs', () => {
    const borda = fc.record({
      kind: fc.constant('pitch' as const),
      pitch: fc.constantFrom(15, 30, 45),
      overhang: fc.constantFrom(0, 40, 60),
    });
    const contornos = fc.constantFrom(RETANGULO, L, U, CRUZ, '0,0 900,100 1100,700 500,450 100,800');
    fc.assert(
      fc.property(contornos, fc.array(borda, { minLength: 12, maxLength: 12 }), (contorno, tipos) => {
        const { faces, eave } = certo(telhadoGeometria(poligono(contorno), tipos));
        expect(faces.reduce((soma, { poly }) => soma + area(poly), 0)).toBeCloseTo(area(eave), 0);
      }),
      { numRuns: 400, seed: 1 },
    );
  });

  it('steps between collinear edges of different speeds', () => {
    const { faces } = skeleton(
      poligono('0,0 500,0 1000,0 1000,600 0,600'),
      [2, 1, 1, 1, 1].map((speed) => ({ speed })),
    );
    expect(faces.map(({ edge }) => edge)).toEqual([0, 1, 2, 3, 4]);
    expect(faces.reduce((soma, { poly }) => soma + area(poly), 0)).toBeCloseTo(600_000);
  });

  it.each([
    [poligono(RETANGULO).reverse(), agua, 'res.err.overhang'],
    [poligono(RETANGULO), oitao, 'res.err.nopitch'],
    [poligono(RETANGULO), { ...agua, pitch: 80 }, 'model.err.pitch'],
  ])('refuses what cannot be built (%#)', (contorno, tipo, error) =>
    expect(emVolta(contorno, tipo)).toEqual({ error }),
  );
});
