/*
 * Checks the geometry tools with small cases whose results can be worked out by hand. The first
 * groups go through the `FerramentasBim` facade: walls and openings from imported lines and
 * blocks, stairs, and aids such as grids, sun position and smallest rectangle. The last one calls
 * the curved-wall functions directly and builds real three.js meshes, without a renderer. Point
 * lists are compared as short strings, so a failure shows the coordinates at once.
 */
import * as THREE from 'three';
import { describe, expect, it } from 'vitest';
import { prismaCurvoV, tampaOcultaV, trechosCurvaV, unirParedesCurvasV } from './curvas3d';
import { FerramentasBim as Bim } from './ferramentasBim';
import type { BlocoInserido, Linha, ParedeAchada } from './importacao';
import { type Par, type Poligono, radianos } from './poligono';

/**
 * An asymmetric matcher, so it can stand inside the objects given to `toMatchObject`.
 */
const perto = (v: number, casas = 3) => expect.closeTo(v, casas);
/**
 * Rounds to two decimals and drops trailing zeros, so 7.499999 and 7.5 both read "7.5".
 */
const texto = (pontos: readonly Par[] = []) => pontos.map((p) => p.map((v) => +v.toFixed(2) + 0)).join(' ');
const quadrado = (a: number, b: number): Poligono => [
  [a, a],
  [b, a],
  [b, b],
  [a, b],
];

describe('imported lines', () => {
  const deitada = (y: number, de = 0, ate = 400): Linha => [de, y, ate, y];

  it.each([
    ['pairs the first two of three', [deitada(0), deitada(15), deitada(30)], {}, ['0,7.5 400,7.5'], [2]],
    ['too near or too far', [deitada(0), deitada(4), deitada(65)], {}, [], [0, 1, 2]],
    ['too little overlap', [deitada(0), deitada(15, 201, 700)], {}, [], [0, 1]],
    ['a left face', [deitada(0)], { modo: 'left' }, ['0,-7.5 400,-7.5'], []],
    ['a corner within reach', [deitada(0, 5), [0, 5, 0, 300]], { modo: 'eixo' }, ['0,0 400,0', '0,0 0,300'], []],
    ['a corner out of reach', [deitada(0, 11.4), [0, 0, 0, 300]], { modo: 'eixo' }, ['11.4,0 400,0', '0,0 0,300'], []],
    ['a wall drawn twice', [deitada(0), deitada(0, 400, 0)], { modo: 'eixo' }, ['0,0 400,0'], []],
  ] satisfies [string, ...Parameters<typeof Bim.paredesDeLinhas>, string[], number[]][])(
    '%s',
    (_, linhas, op, eixos, soltas) => {
      const achado = Bim.paredesDeLinhas(linhas, op);
      expect([achado.paredes.map(({ a, b }) => texto([a, b])), achado.soltas]).toEqual([eixos, soltas]);
    },
  );

  const parede: ParedeAchada = { a: [0, 0], b: [200, 0], esp: 15 };
  // The first block's box is centred on x = 100 of a 200 cm wall, hence `pos` 0.5. The next ones
  // show widths being limited: 150 becomes 120, 250 becomes 195 and 20 becomes 40. A window
  // centred 50 cm off the wall is dropped. The name "constructor" guards the lookup by name, since
  // every plain object inherits a property called that.
  it.each<[BlocoInserido, object[]]>([
    [{ nome: 'P', caixa: [50, 0, 150, 100], ang: 90 }, [{ tipo: 'porta', pos: 0.5, largura: 100, flip: false }]],
    [{ nome: 'P', caixa: [0, 0, 150, 100], ang: 90, espelhado: true }, [{ largura: 120, flip: true }]],
    [{ nome: 'J', caixa: [-25, -5, 225, 5], ang: -90 }, [{ tipo: 'janela', largura: 195, flip: false }]],
    [{ nome: 'J', caixa: [-10, -5, 10, 5] }, [{ pos: 0.02, largura: 40 }]],
    [{ nome: 'J', caixa: [50, 0, 150, 100] }, []],
    [{ nome: 'constructor', caixa: [50, -5, 150, 5] }, []],
  ])('places the block %j', (bloco, aberturas) => {
    // `toMatchObject` still compares array lengths, so an empty list means that nothing was
    // placed.
    expect(Bim.aberturasDeBlocos([bloco], { P: 'porta', J: 'janela' }, [parede])).toMatchObject(aberturas);
  });
});

describe('stairs', () => {
  it('designs the default one', () => {
    const escada = Bim.calcularEscada();
    expect(escada).toMatchObject({
      erro: null,
      n: 17,
      piso: 29.5,
      blondel: perto(63.853),
      alturaLivre: perto(211.294),
    });
    // The fifth tread is the first above 80 cm and starts at 4 × 29.5 = 118. With the 5 cm margin
    // the opening runs from 113 to 16 × 29.5 + 5 = 477, and 45 + 5 to each side.
    expect(texto(escada.abertura)).toBe('113,-50 477,-50 477,50 113,50');
    expect(Object.values(escada.confere)).not.toContain(false);
  });

  // All have 16 treads; 15 means that one of them is a landing. The L ends at 45 + 7 × 29.5 =
  // 251.5, and the winders leave only five treads after the turn: 192.5.
  it.each([
    [{ tipo: 'L' }, 15, '0,0 281,0 281,251.5'],
    [{ tipo: 'L', lado: 'esquerda', ang: 90, x: 10 }, 15, '10,0 10,281 261.5,281'],
    [{ tipo: 'U' }, 15, '0,0 281,0 281,100 29.5,100'],
    [{ tipo: 'leque' }, 16, '0,0 281,0 281,192.5'],
    [{ tipo: 'caracol', voltas: 0.75, lado: 'esquerda' }, 16, '52.5,0 0,52.5'],
  ])('lays out %j', (op, degraus, linha) => {
    const escada = Bim.calcularEscada(op);
    expect([escada.degraus.length, texto(escada.linha)]).toEqual([degraus, linha]);
    // The landing is the ninth tread, so it lies nine risers up.
    expect(escada.patamares.map(({ nivel }) => nivel)).toEqual(degraus === 15 ? [perto((9 * 292) / 17)] : []);
  });

  it('fills the corner with its winders', () => {
    // Eight straight treads come first, then the three winders, whose areas must add up to the
    // square of the turn.
    const leque = Bim.calcularEscada({ tipo: 'leque' }).degraus.slice(8, 11);
    expect(leque.reduce((soma, { poly }) => soma + Bim.areaPoligono(poly), 0)).toBeCloseTo(90 * 90);
  });

  it('says what is wrong', () => {
    // A height of 50 gives three risers and two treads, too few to go on after the landing.
    expect(Bim.calcularEscada({ tipo: 'U', altura: 50 }).erro).toMatch(/^Poucos degraus/);
    // Blondel's sum falls to 2 × 17.18 + 25 = 59.35. Without an opening the top tread is some 5 cm
    // under the slab.
    expect(Bim.calcularEscada({ piso: 25, largura: 70, cortarPiso: false })).toMatchObject({
      abertura: [],
      confere: { espelho: true, piso: false, blondel: false, largura: false, alturaLivre: false },
    });
  });
});

describe('drawing aids', () => {
  it('letters and crosses the axes', () => {
    expect([0, 8, 13, 23, 24, 48, 599, 600].map(Bim.rotuloLetraEixo).join()).toBe('A,J,P,Z,AA,BA,ZZ,AAA');
    const { numeradas, letradas } = Bim.gerarGrade({ vaosX: [300, 400], vaosY: [500], alem: 100 });
    expect([numeradas[2], letradas[1]]).toEqual([
      { x1: 700, y1: 100, x2: 700, y2: -600 },
      { x1: -100, y1: -500, x2: 800, y2: -500 },
    ]);
    // Three axes cross two others in six points; the repeated set must not add more.
    expect(Bim.cruzamentosEixos([...numeradas, ...letradas, ...letradas])).toHaveLength(6);
  });

  it('keeps a ceiling grid out of the holes', () => {
    // Only x = 60 and y = 60 pass through the hole from 40 to 70, so only they are split.
    const linhas = Bim.linhasGradeForro(quadrado(0, 100), [quadrado(40, 70)], 30, 60);
    expect(linhas.map(texto)).toEqual([
      '30,0 30,100',
      '60,0 60,40',
      '60,70 60,100',
      '90,0 90,100',
      '0,60 40,60',
      '70,60 100,60',
    ]);
    // A step of 0 must give no lines rather than loop without end.
    expect(Bim.linhasGradeForro(quadrado(0, 100), [], 0, 30)).toEqual([]);
  });

  it('finds the sun', () => {
    // cos 43.2° = 0.729, so at noon the whole horizontal part of the direction lies along `n`.
    expect(Bim.posicaoSol(-23.5, 6, 12)).toMatchObject({ n: perto(0.729), altitude: perto(43.2, 1) });
    expect(Bim.posicaoSol(-23.5, 12, 9).e).toBeGreaterThan(0);
  });

  // At 60° the same rectangle is described as -30° with its sides exchanged.
  it.each([
    [30, { ang: 30, w: 400, h: 200 }],
    [60, { ang: -30, w: 200, h: 400 }],
  ])('covers a rectangle turned by %s°', (graus, { ang, w, h }) => {
    const [c, s] = [Math.cos(radianos(graus)), Math.sin(radianos(graus))];
    // Half sides of 200 and 100, moved by 7 so that the centre is tested as well.
    const pontos = quadrado(-1, 1).map(([x, y]): Par => [7 + 200 * x * c - 100 * y * s, 200 * x * s + 100 * y * c]);
    expect(Bim.retanguloMinimo(pontos)).toMatchObject({ ang: perto(ang), w: perto(w), h: perto(h), cx: perto(7) });
    expect(Bim.retanguloMinimo(pontos.slice(2))).toBeNull();
  });
});

describe('curved walls in 3D', () => {
  // A box centred on the origin, with the arc's centre beyond one long side. That side faces the
  // centre and the other faces away, so the radial normals need both signs.
  const prisma = (semTampas: boolean) =>
    prismaCurvoV(
      { cx: 0, cy: 200 },
      [
        { x: -10, y: -5 },
        { x: 10, y: -5 },
        { x: 10, y: 5 },
        { x: -10, y: 5 },
      ],
      -50,
      [50, 50, 50, 50],
      semTampas,
      semTampas,
    );

  // The first row takes 23 from 90 / 4, more than the 10 from its length. In the third, 20 / 2
  // caps the 45 of its angle at 10. The last two meet the limits of 48 and 96.
  it.each([
    [300, 90, 23],
    [100, 180, 45],
    [20, 180, 10],
    [240, 30, 8],
    [1500, 10, 48],
    [6000, 720, 96],
  ])('%s cm over %s° take %s chords', (La, graus, cordas) => {
    expect(trechosCurvaV({ La, sw: radianos(graus) })).toBe(cordas);
  });

  it('turns every normal out of the chord, and keeps only ends and jambs', () => {
    const { pos, nor } = prisma(false);
    // Six faces of two triangles make 36 vertices, and four faces 24, with three numbers for each
    // vertex.
    expect([pos.length, prisma(true).pos.length]).toEqual([36 * 3, 24 * 3]);
    for (let i = 0; i < pos.length; i += 3) {
      // The box is convex around the origin, so a normal points outwards exactly when its product
      // with the vertex is positive.
      expect(new THREE.Vector3().fromArray(pos, i).dot(new THREE.Vector3().fromArray(nor, i))).toBeGreaterThan(0);
    }
    // 0 is an end and 1/3 of 300 falls on the jamb at 100, so both show. The middle of an opening
    // is not a jamb.
    expect([0, 1 / 3, 0.5].map((t) => tampaOcultaV(t, 300, [[100, 190]]))).toEqual([false, false, true]);
  });

  it('merges the chords of a wall by material', () => {
    const { pos, nor } = prisma(true);
    const corda = (color: string, uid: string) => {
      const geometria = new THREE.BufferGeometry()
        .setAttribute('position', new THREE.Float32BufferAttribute(pos, 3))
        .setAttribute('normal', new THREE.Float32BufferAttribute(nor, 3));
      const malha = new THREE.Mesh(geometria, new THREE.MeshStandardMaterial({ color }));
      malha.userData = { curvaV: 'w', modeloRef: { kind: 'parede', uid } };
      return malha;
    };
    // The plain mesh has no `curvaV` and must stay. The two red chords merge into 48 vertices and
    // the blue one keeps its 24, which leaves three children. Both merged walls report "w", not
    // the uids of their chords.
    const grupo = new THREE.Group().add(corda('red', 'a'), new THREE.Mesh(), corda('blue', 'b'), corda('red', 'c'));
    const unidas: unknown[] = [];
    unirParedesCurvasV(THREE, grupo, (malha, uid) =>
      unidas.push([uid, malha.userData.modeloRef.uid, malha.geometry.attributes.normal?.count]),
    );
    expect([grupo.children.length, unidas]).toEqual([
      3,
      [
        ['w', 'w', 48],
        ['w', 'w', 24],
      ],
    ]);
  });
});
