/*
 * Tests the drawing side of the technical sheets and the rules for views. Paper sizes, frame and
 * title block are checked through the texts of the drawn items, and the SVG and DXF writers
 * through the strings they return. The views are checked by varying one valid plan and by cutting
 * simple shapes whose sides and areas are known.
 */
import { describe, expect, it } from 'vitest';
import { DocumentacaoH } from './documentacaoH';
import type { ItemDeDesenho } from './itens';
import { PranchasTecnicas } from './pranchasTecnicas';

const { medidas, wrap, carimbo, itensMoldura, svgItens, dxf } = PranchasTecnicas;
/**
 * Items without text, such as lines, drop out of the list.
 */
const textos = (itens: ItemDeDesenho[]) => itens.flatMap(({ texto }) => texto ?? []);

describe('sheets', () => {
  // Zones are about 50 mm long: the A4 frame of 180 × 277 mm gives 3,6 and 5,54, hence 4 columns
  // and 6 rows, and A0 with 1159 × 821 gives 23 and 16. The sides come in either order.
  it.each([
    [842, 595, 'a4', 210, 0.7, 4, 6],
    [1191, 842, 'a3', 420, 0.7, 8, 6],
    [2384, 3370, 'a0', 1189, 1, 23, 16],
  ])('%s × %s points are %s', (w, h, papel, Wm, linha, colunas, faixas) => {
    expect(medidas(w, h)).toMatchObject({ papel, Wm, linha });
    // Each label is drawn on two opposite sides, so duplicates are removed first. `Number` then
    // tells the numbered columns from the lettered rows.
    const zonas = [...new Set(textos(itensMoldura(medidas(w, h))))];
    expect([zonas.filter(Number).length, zonas.length]).toEqual([colunas, colunas + faixas]);
  });

  // 601 points are about 212 mm, which is 2 mm off A4 and beyond the tolerance of 1.2 mm.
  it('refuses other paper', () => expect(() => medidas(601, 842)).toThrow('Escolha um formato técnico A0 a A4'));

  // A word longer than the width is cut, and its rest shares a line with the next word: 25 letters
  // become 10, 10 and 5. Blank lines stay, double spaces shrink to one, and empty text yields a
  // dash.
  it.each([
    ['', ['—']],
    [`um ${'x'.repeat(25)} fim`, ['um', 'x'.repeat(10), 'x'.repeat(10), 'xxxxx fim']],
    ['uma\r\n\nduas  três seis', ['uma', '', 'duas três', 'seis']],
  ])('wraps %j', (texto, linhas) => expect(wrap(texto, 10)).toEqual(linhas));

  it('fills the title block, and refuses what does not fit', () => {
    const revisoes = ['2', '1'].map((n) => ({ n, data: '', desc: '' }));
    const preencher = (empresa: string) =>
      textos(carimbo({ empresa, codigo: 'E1', revisoes }, 'Planta', 3, 120, '1:50', 'hoje').items);
    // The revision shown is the last in the list, not the highest number. The sheet number is
    // padded to two digits, the total is left as it is.
    expect(preencher('x'.repeat(85)).slice(-10).join('|')).toBe(
      'ESCALA / UNIDADE|1:50 · m|EMISSÃO|hoje|REVISÃO|1|FOLHA|03/120|ARQUIVO / IDENTIFICAÇÃO|E1 · Planta',
    );
    expect(() => preencher('x'.repeat(86))).toThrow('O campo “Empresa / titular do documento” não cabe no carimbo.');
  });

  // The view box has the same numbers as the size in millimetres, so item coordinates need no
  // conversion.
  it('writes SVG in millimetres, with its texts escaped', () => {
    const svg = svgItens(
      [
        { tipo: 'texto', x: 1, y: 2, altura: 3, texto: `<a&'">` },
        {
          tipo: 'x',
          pts: [
            [0, 0],
            [1.5, 2],
          ],
          fechada: true,
        },
      ],
      20,
      10,
    );
    for (const trecho of [
      'width="20mm" height="10mm" viewBox="0 0 20 10"',
      '>&lt;a&amp;&#39;&quot;&gt;<',
      'd="M0,0L1.5,2Z"',
    ])
      expect(svg).toContain(trecho);
  });
});

describe('DXF', () => {
  // Folds the pairs of lines, a group code and its value, into `code=value` so that the
  // expectations stay readable.
  const lido = (itens: ItemDeDesenho[]) => dxf(itens).replace(/(.*)\r\n(.*)\r\n/g, '$1=$2 ');
  const traco: ItemDeDesenho = {
    tipo: 'linha',
    pts: [
      [0, 0],
      [1 / 3, 2],
    ],
  };

  it('is complete without items', () => {
    expect(lido([])).toMatch(
      /^0=SECTION 2=HEADER 9=\$ACADVER 1=AC1021 9=\$INSUNITS 70=4 .*5=20000 .*2=ENTITIES 0=ENDSEC .*0=EOF $/,
    );
  });

  it('numbers what it writes and lists each layer once', () => {
    const texto = lido([
      { ...traco, camada: 'AÇO' },
      { tipo: 'polilinha', pts: [[0, 0]] },
      { ...traco, camada: '0' },
    ]);
    // Group 5 carries a handle in DXF. The first match is the header's seed, which has to lie
    // above the handles in use.
    expect(texto.match(/5=[12]000\w /g)).toEqual(['5=20003 ', '5=10000 ', '5=10001 ']);
    // An item on layer '0' must not list that layer twice, and an item without a layer goes to
    // DESENHO.
    expect(texto.match(/(?<=AcDbLayerTableRecord 2=)\S+/g)).toEqual(['0', 'A\\U+00C7O', 'DESENHO']);
  });

  // The expected groups show the conversions: y changes its sign because DXF counts upwards, and
  // so does the rotation. Numbers keep six decimals, a line break in a text becomes a space, and
  // the heavy line weight ends at 211, the highest value DXF knows.
  it.each<[ItemDeDesenho, string]>([
    [traco, '8=DESENHO 370=18 100=AcDbLine 10=0 20=0 30=0 11=0.333333 21=-2 31=0 '],
    [
      { ...traco, tipo: 'arco', peso: 3, tracejado: true, fechada: true },
      '6=DASHED 48=1 370=211 100=AcDbPolyline 90=2 70=1 ',
    ],
    [
      { tipo: 'texto', x: 1, y: 12.5, altura: 3, rot: 90, texto: 'ç = 1\r\n0' },
      '20=-12.5 30=0 40=3 1=\\U+00E7 = 1 0 50=-90 ',
    ],
    [
      {
        ...traco,
        tipo: 'hachura',
        loops: [
          [
            [0, 0],
            [1, 0],
            [1, 1],
          ],
        ],
      },
      '91=1 92=2 72=0 73=1 93=3 10=0 20=0 10=1 20=0 10=1 20=-1 97=0 ',
    ],
    [{ ...traco, tipo: 'hachura' }, '45=-1.414214 46=1.414214 '],
  ])('writes %j', (item, grupos) => expect(lido([item])).toContain(grupos));

  // A NaN has to stop the export, since written out it would spoil the file.
  it('stops at a number that is none', () => {
    expect(() =>
      dxf([
        {
          tipo: 'linha',
          pts: [
            [0, 0],
            [Number.NaN, 1],
          ],
        },
      ]),
    ).toThrow('Coordenada DXF inválida');
  });
});

describe('views', () => {
  const { validar, cabe, aceitar, lados, caixa, recortarCaixa } = DocumentacaoH;
  // A valid plan at the largest accepted scale number; each case below spoils it or varies it.
  const planta = {
    tipo: 'planta',
    escala: 5000,
    template: 'eletrica',
    faixa: { fundo: 0, corte: 120, topo: 300, profundidade: 0 },
  } as const;

  // `null` means valid. The cases sit just past a limit where there is one: scale 5001, a cut of
  // 4.9 cm, a crop without width. 'constructor' would pass a lookup that also sees inherited
  // names.
  it.each([
    [{}, null],
    [{ tipo: 'fachada', faixa: undefined }, null],
    [{ escala: 5001 }, 'Tipo ou escala inválida'],
    [{ template: 'constructor' }, 'Template inválido'],
    [{ crop: { x0: 1, x1: 1, y0: 0, y1: 1 } }, 'Recorte inválido'],
    [{ faixa: { ...planta.faixa, corte: 320 } }, 'Faixa inválida: fundo ≤ corte ≤ topo'],
    [{ tipo: 'corte', a: { x: 0, y: 0 }, b: { x: 4.9, y: 0 } }, 'Linha de corte deve ter pelo menos 5 cm'],
    [{ profundidade: -1 }, 'Profundidade inválida'],
    [{ anotacoes: {} }, 'Anotações inválidas'],
  ])('judges %j', (mudanca, erro) => expect(validar({ ...planta, ...mudanca })).toBe(erro));

  // A4 leaves 180 - 8 = 172 mm of width. At 1:100, 1720 cm fill it exactly and 1720.2 cm exceed it
  // by 0.02 mm.
  it('fits a sheet to the hundredth of a millimetre', () => {
    expect([1720, 1720.2].map((larguraCm) => cabe({ larguraCm, alturaCm: 1650, escala: 100 }, 595, 842))).toEqual([
      true,
      false,
    ]);
  });

  // Starting from the electrical plan, a listed uid hides its element, a category adds elements
  // that the template leaves out, and the ceiling appears only in a ceiling view.
  it.each<[Partial<Parameters<typeof aceitar>[0]>, string, object, boolean]>([
    [{}, 'equip', { tipo: 'tomada' }, true],
    [{ ocultos: ['u'] }, 'equip', { tipo: 'tomada' }, false],
    [{}, 'equip', { tipo: 'simbolo_instalacao', sub: 'tv' }, false],
    [{ categorias: ['moveis'] }, 'equip', { tipo: 'sofa' }, true],
    [{}, 'forro', {}, false],
    [{ tipo: 'teto' }, 'forro', {}, true],
  ])('with %j, shows the %s %j: %s', (vista, kind, elemento, mostra) => {
    expect(aceitar({ ...planta, ...vista }, { kind, uid: 'u' }, elemento)).toBe(mostra);
  });

  // The point at 5,0 lies on a straight side and the last point repeats the first, so six points
  // make four sides.
  it('finds the sides of an outline', () => {
    expect(
      lados([
        [0, 0],
        [5, 0],
        [9, 0],
        [9, 9],
        [0, 9],
        [0, 0],
      ]).map(({ b }) => `${b.x},${b.y}`),
    ).toEqual(['9,0', '9,9', '0,9', '0,0']);
  });

  it('parts a triangle into what lies inside a box and what outside', () => {
    const area = (inverter: boolean) => {
      // The triangle covers 50 and lies at z = 0, within the box's height. The 3 × 3 square of the
      // box lies wholly inside it, so 9 are kept and 41 remain outside.
      const t = recortarCaixa([0, 0, 0, 10, 0, 0, 0, 10, 0], { min: [1, 1, -1], max: [4, 4, 1] }, inverter);
      let soma = 0;
      for (let i = 0; i < t.length; i += 9) {
        const [ax = 0, ay = 0, , bx = 0, by = 0, , cx = 0, cy = 0] = t.slice(i);
        // The area is signed, so pieces with reversed winding would lower the sum and fail the
        // test.
        soma += ((bx - ax) * (cy - ay) - (by - ay) * (cx - ax)) / 2;
      }
      return soma;
    };
    expect([area(false), area(true)]).toEqual([expect.closeTo(9), expect.closeTo(41)]);
    // One unit in each direction is the least a box may have, and 0.9 in z is refused.
    expect([1, 0.9].map((z) => caixa({ min: { x: 0, y: 0, z: 0 }, max: { x: 1, y: 1, z } }))).toEqual([true, false]);
  });
});
