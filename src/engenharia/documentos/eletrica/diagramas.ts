/*
 * Draws a board's diagrams as SVG: the single-line and multi-line diagrams, the front view of its
 * modules, and the conductor marks of a conduit. The three board pictures go through `emDesenhos`,
 * which splits long ones into several. Each of them hands it a background function and a row
 * function, both working in one continuous vertical scale, so that a later picture is just a lower
 * window on the same drawing. Because of that, the row spacing, the `inicio` and `fim` heights and
 * the `y` formulas of the row functions must change together.
 */
import type { Bloco, Condutor } from '@/engenharia/documentos/entrada';
import { inteiro } from '@/engenharia/documentos/marcacao';
import {
  CENTRADO,
  COR_DO_CONDUTOR as COR,
  caixa,
  letreiro,
  NEGRITO,
  ponto,
  svg,
  TINTA,
  traco,
} from '@/engenharia/documentos/svg';
import type { LinhaCircuito, Modulo, Protecoes, QuadroResultado } from '@/engenharia/motores/eletrico/resultado';
import { juntar } from '@/ui/textos/formatos';
import { com, emMm2 } from './textos';

const NOME_DE_QUADRO = { ...NEGRITO, fill: '#16a34a' };
const VERMELHO = '#dc2626';
const BARRAMENTO = '#c026d3';
const BARRAS = ['R', 'S', 'T', 'N', 'PE'] as const;
const POLOS_POR_TRILHO = 12;
/**
 * A full rail measures 12 × 22 = 264 units. Modules start at x = 30 and so end at 294, within the
 * rail bar that runs from 24 to 300.
 */
const POLO = 22;
const COR_DO_MODULO: Record<Modulo['tipo'], string> = { geral: '#dbeafe', dr: '#ede9fe', dps: '#fee2e2', circ: '#fff' };

/**
 * The half circle is 18 units wide and starts at `x`, so the lines drawn around it leave a gap of
 * 18, such as 370 to 388 on a branch.
 */
const disjuntor = (x: number, y: number) => traco(`M${x},${y}a9,9 0 0 1 18,0`, VERMELHO, 1.5);
const amperes = (In: number | null) => `${com(In)} A`;
/**
 * Spreading the string cuts by code point, so a character made of two code units is not split.
 * `letras` may be fractional; `slice` drops the fraction.
 */
const comeco = (texto: string, letras: number) => [...texto].slice(0, letras).join('');

/**
 * The box fills x = 140 to 180, the same stretch that `unifilar` leaves out of the incoming line
 * when there is a `dr`.
 */
const simboloDoDr = ({ dr }: Protecoes) =>
  dr
    ? [
        caixa(140, 61, 40, 18, { fill: '#fff', stroke: '#7c3aed' }),
        letreiro(160, 73, 'DR', 8, CENTRADO),
        letreiro(140, 57, `${dr.polos}P ${dr.In} A 30 mA`, 8),
      ]
    : [];

function simboloDoDps({ dps }: Protecoes) {
  if (!dps) return [];
  // Without a voltage, the rated current in kA is left out too and a text stands in for both.
  const valores = dps.V ? `${dps.V} V ${dps.kA} kA` : 'tensão a definir';
  return [
    traco('M240,70V94'),
    caixa(232, 94, 16, 22, { fill: '#fff', stroke: VERMELHO }),
    traco('M241,97l-4,8l5,0l-4,8', VERMELHO),
    // To the left of the symbol: on its right the text would run through the busbar.
    letreiro(228, 108, `DPS ${dps.n}x ${valores}`, 8, { 'text-anchor': 'end' }),
  ];
}

const ENTRE_RAMAIS = 30;
const ENTRE_TRILHOS = 70;
const ALTURA_DO_DESENHO = 840;

/**
 * `passo` is the height of one row, `inicio` the top of the first row's room and `fim` the bottom
 * of the whole drawing.
 */
type Medidas = { largura: number; passo: number; inicio: number; fim: number };

/**
 * What a board holds, row under row, before what each picture draws between two heights. A page would cut a taller
 * picture anywhere, so a long drawing goes on in another one. The first row's room begins at `inicio`.
 */
function emDesenhos<T>(
  fileiras: readonly T[],
  { largura, passo, inicio, fim }: Medidas,
  fundo: (de: number, ate: number) => string[],
  desenhar: (fileira: T, i: number) => string[],
) {
  // Whole rows per picture: 840 / 30 = 28 circuits, or 840 / 70 = 12 rails.
  const porDesenho = Math.floor(ALTURA_DO_DESENHO / passo);
  const desenhos: string[] = [];
  // The test for `i === 0` gives an empty board one picture too, with its background. With 30
  // circuits the loop runs for 0 and 28, so the second picture holds the last two.
  for (let i = 0; i === 0 || i < fileiras.length; i += porDesenho) {
    const proximo = i + porDesenho;
    // The first picture starts at 0 to take in what is drawn above the first row. In the
    // single-line diagram the second one starts at 62 + 30 × 28 = 902, exactly where the first
    // ended.
    const de = i === 0 ? 0 : inicio + passo * i;
    const ate = proximo < fileiras.length ? inicio + passo * proximo : fim;
    // The row function gets the index within the whole board, not within the picture; with a
    // restarted index the rows would fall outside the window that starts at `de`.
    const desenhadas = fileiras.slice(i, proximo).flatMap((fileira, n) => desenhar(fileira, i + n));
    desenhos.push(svg(largura, ate - de, [...fundo(de, ate), ...desenhadas], de));
  }
  return desenhos.join('');
}

function ramalUnifilar(l: LinhaCircuito, i: number) {
  // A row's room runs from 62 + 30i to 92 + 30i. The branch sits low in it because the current is
  // written 12 units above the line and would otherwise be cut at a picture's edge.
  const y = 84 + ENTRE_RAMAIS * i;
  return [
    traco(`M300,${y}H370M388,${y}H500`),
    ponto(300, y, 3, BARRAMENTO),
    disjuntor(370, y),
    letreiro(364, y - 12, amperes(l.In), 9),
    letreiro(396, y - 4, juntar([emMm2(l), l.brovela, l.curva && `curva ${l.curva}`]), 8),
    letreiro(506, y + 3, l.id, 9, NEGRITO),
    letreiro(530, y + 3, `${comeco(l.desc, 20)} (${inteiro(l.P)} W)`, 8),
  ];
}

export function unifilar({ nome, linhas, alim, geralIn, prot }: QuadroResultado): Bloco {
  // With three circuits the last branch is at 84 + 60 = 144 and `fim` is 160; the busbar stops at
  // 168 and the picture at 190.
  const fim = 70 + ENTRE_RAMAIS * linhas.length;
  // The incoming line runs at y = 70 from the source symbol to the busbar at x = 300. A board
  // without a feeder names its source `QM` and shows no cable text.
  const entrada = [
    letreiro(6, 44, alim?.desde ?? 'QM', 12, NOME_DE_QUADRO),
    caixa(6, 54, 30, 30, { fill: 'none', stroke: TINTA }),
    traco('M6,84L36,54M36,70H80'),
    alim ? letreiro(40, 84, juntar([alim.brovela, emMm2(alim)], ' '), 8) : '',
    disjuntor(80, 70),
    letreiro(74, 58, amperes(geralIn), 9),
    traco(`M98,70H140M${prot.dr ? 180 : 140},70H300`),
    ...simboloDoDr(prot),
    ...simboloDoDps(prot),
    letreiro(290, 40, nome, 11, NOME_DE_QUADRO),
    letreiro(290, 52, `Cap. interr. inform. ${com(prot.icc)} kA`, 8),
  ];
  // The entrance belongs to the first picture alone, while the busbar is clipped to the window, so
  // it reaches a picture's lower edge and goes on from the top of the next.
  const barras = (de: number, ate: number) => [
    ...(de === 0 ? entrada : []),
    traco(`M300,${Math.max(62, de)}V${Math.min(fim + 8, ate)}`, BARRAMENTO, 3),
  ];
  const html = emDesenhos(
    linhas,
    { largura: 660, passo: ENTRE_RAMAIS, inicio: 62, fim: fim + 30 },
    barras,
    ramalUnifilar,
  );
  return { titulo: `Diagrama unifilar — ${nome}`, html, mm: 20 + 9 * linhas.length };
}

/**
 * The order of `BARRAS` sets the positions: R at 30, S at 54, T at 78, N at 102 and PE at 126.
 */
const xDaBarra = (barra: (typeof BARRAS)[number]) => 30 + 24 * BARRAS.indexOf(barra);

function ramalMultifilar(l: LinhaCircuito, i: number) {
  const y = 34 + ENTRE_RAMAIS * i;
  // Filtering through `BARRAS` drops the `false` of a circuit without neutral and any phase name
  // that has no bar, so the position and colour lookups below find an entry. `R+S` with an `N` in
  // `brovela` gives R, S, N and PE, drawn at y, y + 4, y + 8 and y + 12.
  const fios = [...l.fases.split('+'), l.brovela.includes('N') && 'N', 'PE'].flatMap((fio) =>
    BARRAS.filter((barra) => barra === fio),
  );
  return [
    ...fios.map(
      (fio, j) =>
        ponto(xDaBarra(fio), y + 4 * j, 2.3, COR[fio]) + traco(`M${xDaBarra(fio)},${y + 4 * j}H190`, COR[fio]),
    ),
    disjuntor(190, y),
    letreiro(214, y + 4, l.id, 9, NEGRITO),
    letreiro(236, y + 4, juntar([amperes(l.In), emMm2(l), comeco(l.desc, 26)]), 8),
  ];
}

export function multifilar({ nome, linhas }: QuadroResultado): Bloco {
  // The last row is at 34 + 30(n − 1), and its fifth wire, if it has five, 16 lower at 20 + 30n.
  // The bars end at H − 4 = 32 + 30n, below that wire.
  const H = 36 + ENTRE_RAMAIS * linhas.length;
  const barras = (de: number, ate: number) =>
    BARRAS.map(
      (barra) =>
        traco(`M${xDaBarra(barra)},${Math.max(18, de)}V${Math.min(H - 4, ate)}`, COR[barra], 2) +
        (de === 0 ? letreiro(xDaBarra(barra) - 6, 12, barra, 9, { ...NEGRITO, fill: COR[barra] }) : ''),
    );
  return {
    titulo: `Diagrama multifilar — ${nome}`,
    html: emDesenhos(linhas, { largura: 660, passo: ENTRE_RAMAIS, inicio: 22, fim: H }, barras, ramalMultifilar),
    mm: 14 + 9 * linhas.length,
  };
}

function moduloNoTrilho(modulo: Modulo, x: number, y: number) {
  const largura = modulo.polos * POLO;
  const centro = x + largura / 2;
  // Surge modules show no current, nor does a module whose `In` is null or zero.
  const corrente = modulo.tipo !== 'dps' && modulo.In ? `${modulo.In}A` : '';
  const inteira = juntar([modulo.rot, corrente], ' ');
  // Two lines where the label would run over the module's edges, and for a circuit: "1 6A" reads as 16 A.
  const emDuas = corrente && (modulo.tipo === 'circ' || inteira.length * 4 > largura - 3);
  // In two lines the name is cut to about a quarter of the width in characters: a single pole is
  // 22 wide, 22 / 4 = 5.5, so five characters remain. The current is kept whole.
  const rotulos = emDuas ? [comeco(modulo.rot, largura / 4), corrente] : [inteira];
  // The labels are centred around y + 32: one line sits there, two at y + 28.25 and y + 35.75. The
  // box is drawn 2 units narrower than its poles, which leaves a gap between neighbours and
  // explains the centre at `centro - 1`.
  return [
    caixa(x, y, largura - 2, 40, { rx: 3, fill: COR_DO_MODULO[modulo.tipo], stroke: '#334155' }),
    caixa(centro - 5, y + 8, 8, 12, { fill: '#334155' }),
    ...rotulos.map((rotulo, i) =>
      letreiro(centro - 1, y + 32 + (i - (rotulos.length - 1) / 2) * 7.5, rotulo, 7, CENTRADO),
    ),
  ].join('');
}

/** The modules in their order; one that finds no room begins another rail. */
function emTrilhos(modulos: readonly Modulo[]) {
  const trilhos: Modulo[][] = [];
  // Starting with no free poles makes the first module open the first rail. Modules of 4, 4, 2 and
  // 3 poles put ten on one rail; the last does not fit in the remaining two and opens another.
  // Space left behind is not filled later, since that would break the order.
  let livres = 0;
  for (const modulo of modulos) {
    if (modulo.polos > livres) {
      trilhos.push([]);
      livres = POLOS_POR_TRILHO;
    }
    trilhos.at(-1)?.push(modulo);
    livres -= modulo.polos;
  }
  return trilhos;
}

/**
 * `x` advances by each module's poles, so the modules must be mapped in order. The rail bar comes
 * first in the list and the modules are painted over it.
 */
function desenharTrilho(modulos: readonly Modulo[], i: number) {
  const y = 24 + ENTRE_TRILHOS * i;
  let x = 30;
  const desenhados = modulos.map((modulo) => {
    const aqui = x;
    x += modulo.polos * POLO;
    return moduloNoTrilho(modulo, aqui, y);
  });
  return [caixa(24, y + 16, 276, 8, { fill: '#cbd5e1' }), ...desenhados];
}

export function quadroExecutivo({ nome, modulos, tamanhoQuadro }: QuadroResultado): Bloco {
  const trilhos = emTrilhos(modulos);
  const H = ENTRE_TRILHOS * trilhos.length + 60;
  const barramentos = `Barramento de neutro e de terra · quadro de ${tamanhoQuadro} módulos (reserva de 20%)`;
  // Each picture gets a frame of its own. The busbar text sits at the bottom of the last one, the
  // only picture whose lower edge equals `H`.
  const fundo = (de: number, ate: number) => [
    caixa(2, de + 2, 320, ate - de - 4, { rx: 6, fill: '#f8fafc', stroke: '#475569' }),
    ate === H ? letreiro(24, H - 14, barramentos, 8) : '',
  ];
  return {
    titulo: `Quadro executivo — ${nome}`,
    html: emDesenhos(trilhos, { largura: 324, passo: ENTRE_TRILHOS, inicio: 9, fim: H }, fundo, desenharTrilho),
    mm: 12 + 22 * trilhos.length,
  };
}

/**
 * Any type other than phase, neutral and earth is drawn as a switch return. A phase without a
 * colour takes the ink colour, and an empty `s` leaves its label blank instead of showing a dash.
 */
function marcaDoFio({ t, cor, s, r }: Condutor, x: number) {
  if (t === 'fase') return traco(`M${x},13V31`, cor || TINTA, 2) + letreiro(x, 41, com(s, '', ''), 7.5, CENTRADO);
  if (t === 'neutro') return traco(`M${x},31V13h-4`, COR.N, 2);
  if (t === 'terra') return traco(`M${x},26V12m-4,0h8`, COR.PE, 2);
  return traco(`M${x},16V28`, COR.retorno, 2) + letreiro(x, 41, r ?? '', 7.5, CENTRADO);
}

/** The marks of the conductors in one conduit, each circuit named once. */
export function fiosSvg(condutores: readonly Condutor[]) {
  const largura = Math.max(60, 14 * condutores.length + 20);
  // Holds the last circuit name written. Conductors of one circuit must be neighbours to share a
  // name: circuits 1, 1, 2 write 1 over the first mark and 2 over the third. A conductor without a
  // circuit leaves it unchanged.
  let escrito = '';
  const marcas = condutores.map((fio, i) => {
    const x = 14 + 14 * i;
    const circuito = String(fio.c ?? '');
    if (!circuito || circuito === escrito) return marcaDoFio(fio, x);
    escrito = circuito;
    return marcaDoFio(fio, x) + letreiro(x, 9, circuito, 8, { ...NEGRITO, ...CENTRADO });
  });
  return svg(largura, 44, [traco(`M4,22H${largura - 4}`, '#475569'), ...marcas]);
}
