/*
 * Runs a generated house through reading, the initial options and conversion, and checks the
 * walls, rooms and openings that come out. The same house is written in several units, so the
 * results in centimetres must agree. A second test feeds the reader input that gives no lines or
 * never bottoms out.
 */
import { expect, it } from 'vitest';
import { novoAndar } from '../modelo/documento';
import { ambientesDoAndar } from '../modelo/paredes';
import { casaEmDxf } from './casaEmDxf';
import { converter, opcoesIniciais } from './converter';
import { lerDxf } from './lerDxf';

const importar = (texto: string) => {
  const dxf = lerDxf(texto);
  return converter(dxf, opcoesIniciais(dxf), { x: 0, y: 0 });
};

// The columns are drawing units per centimetre and the header's unit code. In the third row the
// house is 7.45 units long, which at 0.1 cm each is too small for a building, so metres are
// assumed.
it.each([
  ['millimetres', 10, 4],
  ['metres', 0.01, 6],
  ['metres, under a header that says millimetres', 0.01, 4],
  ['centimetres, without a unit', 1, 0],
])('a house drawn in %s becomes joined walls with their openings', (_, porCm, unidade) => {
  const casa = importar(casaEmDxf(porCm, unidade));
  const andar = { ...novoAndar('Térreo'), ...casa };
  // Five and not eight: the rooms share a wall, and the long sides run past both.
  expect(andar.paredes.map(({ esp }) => esp)).toEqual([15, 15, 15, 15, 15]);
  expect(ambientesDoAndar(andar).comodos.map(({ area }) => Math.round(area / 100) / 100)).toEqual([12, 9]);
  expect([andar.portas, andar.janelas]).toMatchObject([[{ largura: 80 }], [{ largura: 120 }]]);
  // The file's y points up, so its lowest wall is the last on the screen; the door swings into the house.
  const sul = andar.paredes.find(({ uid }) => uid === andar.portas[0]?.parede);
  // The faces at 0 and 15 in the file land at 330 and 315, and the axis between them at 322.5.
  // Which `flip` means inwards depends on the direction in which the wall runs.
  expect([sul?.y1, andar.portas[0]?.flip]).toEqual([322.5, Number(sul?.x1) < Number(sul?.x2)]);
});

it('finds nothing in what is no DXF, and ends on a block that holds itself', () => {
  expect(lerDxf('%PDF-1.4\n1 0 obj').linhas).toEqual([]);
  const circular = '0 SECTION 2 BLOCKS 0 BLOCK 2 A 0 INSERT 2 A 0 ENDSEC 0 SECTION 2 ENTITIES 0 INSERT 2 A 0 ENDSEC';
  expect(lerDxf(circular.replaceAll(' ', '\n')).insercoes).toEqual([]);
});
