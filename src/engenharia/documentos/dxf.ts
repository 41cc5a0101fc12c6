// An ASCII DXF of version AC1021, in millimetres. A group is written here as code=value.
import { limitar, type Par } from '@/engenharia/geometria/poligono';
import { type ItemDeDesenho, PESO_PADRAO } from './itens';

/** Groups parted by blanks; one whose value may hold a blank is written apart. */
const grupos = (lista: string) => lista.split(' ');

/**
 * Rounds to six decimals, and the way back through `Number` drops trailing zeros: 2.5 stays 2.5.
 * Failing here keeps NaN out of the file.
 */
function numero(valor: number | undefined) {
  if (valor === undefined || !Number.isFinite(valor)) throw new Error('Coordenada DXF inválida');
  return String(Number(valor.toFixed(6)));
}

/**
 * A line break would end the value and throw the code and value pairs out of step, so it becomes a
 * blank. Other characters beyond printable ASCII are escaped: é becomes \U+00E9.
 */
const emAscii = (texto: string | undefined) =>
  String(texto ?? '')
    .replace(/[\r\n]+/g, ' ')
    .replace(/[^ -~]/g, (letra) => `\\U+${letra.charCodeAt(0).toString(16).toUpperCase().padStart(4, '0')}`);

const camadaDe = (item: ItemDeDesenho) => item.camada || 'DESENHO';
/** The y axis of a DXF points up. */
const ponto = ([x, y]: Par, codigo = 10) => `${codigo}=${numero(x)} ${codigo + 10}=${numero(-y)}`;
const vertices = (pontos: Par[]) => pontos.flatMap((p) => grupos(ponto(p)));

const secao = (nome: string, conteudo: string[]) => ['0=SECTION', `2=${nome}`, ...conteudo, '0=ENDSEC'];
/**
 * The digits of `handle` are printed as they stand, and a DXF reads them as hexadecimal. `quantos`
 * must match the number of records given.
 */
const tabela = (nome: string, handle: number, quantos: number, registros: string[] = []) => [
  ...grupos(`0=TABLE 2=${nome} 5=${handle} 330=0 100=AcDbSymbolTable 70=${quantos}`),
  ...registros,
  '0=ENDTAB',
];
const registro = (inicio: string, classe: string) =>
  grupos(`${inicio} 100=AcDbSymbolTableRecord 100=AcDb${classe}TableRecord`);
const tipoDeLinha = (handles: string, nome: string, descricao = '', padrao = '73=0 40=0') => [
  ...registro(`0=LTYPE ${handles}`, 'Linetype'),
  `2=${nome}`,
  '70=0',
  `3=${descricao}`,
  '72=65',
  ...grupos(padrao),
];

/**
 * `dono` is the handle of the space's block record. It ties together the records in `tabelas`, the
 * blocks in `BLOCOS` and the entities, which name 29 as their owner. Handles must stay unique
 * across the file.
 */
const ESPACOS = [
  { nome: '*Model_Space', dono: '29', inicio: 30, fim: 31 },
  { nome: '*Paper_Space', dono: '2A', inicio: 32, fim: 33 },
];

/**
 * Layer handles count up from hexadecimal 1000, clear of the fixed ones and below the entities,
 * which start at 10000. Layer names are written apart from `grupos` because they may hold blanks.
 */
const tabelas = (camadas: string[]) => [
  ...tabela('VPORT', 20, 1, [
    ...registro('0=VPORT 5=21 330=20', 'Viewport'),
    ...grupos('2=*Active 70=0 10=0 20=0 11=1 21=1 12=0 22=0 40=1000 41=1.5'),
  ]),
  ...tabela('LTYPE', 1, 4, [
    ...tipoDeLinha('5=13 330=1', 'ByBlock'),
    ...tipoDeLinha('5=14 330=1', 'ByLayer'),
    ...tipoDeLinha('5=10', 'CONTINUOUS', 'Solid line'),
    ...tipoDeLinha('5=12', 'DASHED', 'Dashed line', '73=2 40=6 49=4 74=0 49=-2 74=0'),
  ]),
  ...tabela(
    'LAYER',
    2,
    camadas.length,
    camadas.flatMap((nome, i) => [
      ...registro(`0=LAYER 5=${(0x1000 + i).toString(16)}`, 'Layer'),
      `2=${emAscii(nome)}`,
      ...grupos('70=0 62=7 6=CONTINUOUS 370=25'),
    ]),
  ),
  ...tabela('STYLE', 3, 1, [
    ...registro('0=STYLE 5=11', 'TextStyle'),
    ...grupos('2=STANDARD 70=0 40=0 41=1 50=0 71=0 42=2.5 3=Arial.ttf 4='),
  ]),
  ...tabela('VIEW', 22, 0),
  ...tabela('UCS', 23, 0),
  ...tabela('APPID', 24, 1, [...registro('0=APPID 5=25 330=24', 'RegApp'), '2=ACAD', '70=0']),
  ...tabela('DIMSTYLE', 26, 1, [
    ...registro('100=AcDbDimStyleTable 71=0 0=DIMSTYLE 105=27 330=26', 'DimStyle'),
    '2=STANDARD',
    '70=0',
  ]),
  ...tabela(
    'BLOCK_RECORD',
    28,
    2,
    ESPACOS.flatMap(({ nome, dono }) => [
      ...registro(`0=BLOCK_RECORD 5=${dono} 330=28`, 'Block'),
      ...grupos(`2=${nome} 340=0 70=0 280=1 281=0`),
    ]),
  ),
];

const BLOCOS = ESPACOS.flatMap(({ nome, dono, inicio, fim }) => [
  ...grupos(
    `0=BLOCK 5=${inicio} 330=${dono} 100=AcDbEntity 8=0 100=AcDbBlockBegin 2=${nome} 70=0 10=0 20=0 30=0 3=${nome} 1=`,
  ),
  ...grupos(`0=ENDBLK 5=${fim} 330=${dono} 100=AcDbEntity 8=0 100=AcDbBlockEnd`),
]);
const OBJETOS = [
  ...grupos('0=DICTIONARY 5=40 330=0 100=AcDbDictionary 281=1 3=ACAD_GROUP 350=41'),
  ...grupos('0=DICTIONARY 5=41 330=40 100=AcDbDictionary 281=1'),
];

/**
 * Without `loops` the outline `pts` is the only loop. Groups 45 and 46 are the step between lines
 * drawn at 45 degrees: a spacing of 2 gives (-1.414214, 1.414214), whose length is 2 again.
 */
function hachura({ pts = [], loops = [pts], espacamento = 2 }: ItemDeDesenho) {
  const passo = espacamento / Math.SQRT2;
  return [
    ...grupos(`100=AcDbHatch 10=0 20=0 30=0 210=0 220=0 230=1 2=ANSI31 70=0 71=0 91=${loops.length}`),
    ...loops.flatMap((laco) => [...grupos(`92=2 72=0 73=1 93=${laco.length}`), ...vertices(laco), '97=0']),
    ...grupos(`75=0 76=1 52=45 41=1 77=0 78=1 53=45 43=0 44=0 45=${numero(-passo)} 46=${numero(passo)} 79=0 98=0`),
  ];
}

/** The entity's type and its own groups; nothing for a line of fewer than two points. */
function corpo(item: ItemDeDesenho): [string, string[]] | null {
  // The NaN defaults make `numero` throw for a text without a position instead of placing it at
  // the origin.
  const { tipo, pts = [], x = Number.NaN, y = Number.NaN } = item;
  if (tipo === 'texto') {
    const antes = grupos(`100=AcDbText ${ponto([x, y])} 30=0 40=${numero(item.altura)}`);
    // The angle changes sign along with the y axis: a `rot` of 90 is written as -90.
    return [
      'TEXT',
      [...antes, `1=${emAscii(item.texto)}`, ...grupos(`50=${numero(-(item.rot ?? 0))} 7=STANDARD 100=AcDbText`)],
    ];
  }
  // Texts are dealt with above because they have no points. A `linha` uses just its first two, and
  // a type not named here becomes a polyline.
  const [de, ate] = pts;
  if (!de || !ate) return null;
  if (tipo === 'hachura') return ['HATCH', hachura(item)];
  if (tipo === 'linha') return ['LINE', grupos(`100=AcDbLine ${ponto(de)} 30=0 ${ponto(ate, 11)} 31=0`)];
  return ['LWPOLYLINE', [...grupos(`100=AcDbPolyline 90=${pts.length} 70=${item.fechada ? 1 : 0}`), ...vertices(pts)]];
}

function entidades(itens: readonly ItemDeDesenho[]) {
  // Starts afresh on each call, which keeps the output repeatable. An item without an entity uses
  // up no handle.
  let handle = 0x10000;
  return itens.flatMap((item) => {
    const entidade = corpo(item);
    if (!entidade) return [];
    // Weights go out in hundredths of a millimetre, held between 5 and 211: 0.25 becomes 25 and 3
    // becomes 211. A weight of 0 takes the default.
    return [
      ...grupos(`0=${entidade[0]} 5=${(handle++).toString(16)} 330=29 100=AcDbEntity`),
      `8=${emAscii(camadaDe(item))}`,
      ...(item.tracejado ? ['6=DASHED', `48=${numero(item.escalaTracejado ?? 1)}`] : []),
      `370=${limitar(Math.round((item.peso || PESO_PADRAO) * 100), 5, 211)}`,
      ...entidade[1],
    ];
  });
}

/** The same items always give the same text. Throws on a number that is not finite. */
export function dxf(itens: readonly ItemDeDesenho[]) {
  const variaveis = '9=$ACADVER 1=AC1021 9=$INSUNITS 70=4 9=$MEASUREMENT 70=1 9=$LUNITS 70=2 9=$LWDISPLAY 290=1';
  // The handle seed, 20000 hexadecimal plus the item count, lies above every entity handle.
  // `camadaDe` names the layers both here and in the entities, so each layer used is declared,
  // once, after layer 0. At the end only the first = of a group turns into a line break, so a text
  // such as a=b keeps its own.
  return [
    ...secao('HEADER', grupos(`${variaveis} 9=$HANDSEED 5=${(0x20000 + itens.length).toString(16)}`)),
    ...secao('CLASSES', []),
    ...secao('TABLES', tabelas([...new Set(['0', ...itens.map(camadaDe)])])),
    ...secao('BLOCKS', BLOCOS),
    ...secao('ENTITIES', entidades(itens)),
    ...secao('OBJECTS', OBJETOS),
    '0=EOF',
  ]
    .map((grupo) => `${grupo.replace('=', '\r\n')}\r\n`)
    .join('');
}
