/** For tests: rooms of 4 × 3 and 3 × 3 m as an architect draws them, with faces that stop at the door and the window. */
export function casaEmDxf(porCm: number, unidade: number) {
  // DXF keeps y under the code of x plus 10: 10 goes with 20, and 11 with 21.
  const xy = (x: number, y: number, codigo = 10) => `${codigo} ${x * porCm} ${codigo + 10} ${y * porCm}`;
  const linha = (camada: string, x1: number, y1: number, x2: number, y2: number) =>
    `0 LINE 8 ${camada} ${xy(x1, y1)} ${xy(x2, y2, 11)}`;
  const leve = (...pontos: [number, number][]) =>
    `0 LWPOLYLINE 8 PAREDES 70 0 ${pontos.map((p) => xy(...p)).join(' ')}`;
  // The point in the head and the 70 of each vertex are there to be ignored: taken as the line's
  // own, they would add a corner at 0,0 or close the line.
  const antiga = (...pontos: [number, number][]) =>
    `0 POLYLINE 8 PAREDES 10 0 20 0 70 0 ${pontos.map((p) => `0 VERTEX 8 PAREDES ${xy(...p)} 70 1`).join(' ')} 0 SEQEND`;
  // Codes and values are parted by spaces until the end, when each space becomes a line break. So
  // no layer or block name here may contain one.
  return [
    `0 SECTION 2 HEADER 9 $INSUNITS 70 ${unidade} 0 ENDSEC 0 SECTION 2 BLOCKS`,
    `0 BLOCK 2 PORTA80 ${xy(0, 0)} ${linha('0', 0, 0, 0, 80)} 0 ARC ${xy(0, 0)} 40 ${80 * porCm} 50 0 51 90 0 ENDBLK`,
    `0 BLOCK 2 Janela ${xy(0, 0)} ${linha('0', 0, 0, 120, 0)} ${linha('0', 0, 15, 120, 15)} 0 ENDBLK`,
    '0 ENDSEC 0 SECTION 2 ENTITIES',
    leve([100, 15], [100, 0], [0, 0], [0, 330], [745, 330], [745, 220], [730, 220]),
    leve([180, 15], [180, 0], [745, 0], [745, 100], [730, 100]),
    antiga([100, 15], [15, 15], [15, 315], [415, 315], [415, 15], [180, 15]),
    antiga([730, 100], [730, 15], [430, 15], [430, 315], [730, 315], [730, 220]),
    linha('MOVEIS', 50, 200, 250, 200),
    linha('MOVEIS', 50, 230, 250, 230),
    `0 INSERT 2 PORTA80 ${xy(100, 15)} 0 INSERT 2 Janela ${xy(745, 100)} 50 90`,
    '0 ENDSEC 0 EOF',
  ]
    .join(' ')
    .replaceAll(' ', '\r\n');
}
