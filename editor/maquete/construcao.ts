/** Slabs, floor finishes, stairs, ceilings, counters and roofs. Heights count from the floor. */
import type { Andar, Bancada, Desenho, Escada, Forro, Ponto, Telhado } from '@/engenharia/desenho';
import { Comodos } from '@/engenharia/geometria/comodos';
import { EsqueletoTelhado, type GeometriaDoTelhado } from '@/engenharia/geometria/esqueletoTelhado';
import { arestas, type Poligono } from '@/engenharia/geometria/poligono';
import {
  alturaDoForro,
  andarDeBaixo,
  escadaDe,
  gradeDoForro,
  LAJE,
  medidasDaBancada,
  pisadasDe,
  telhadoDe,
  vaosDeEscada,
} from '../modelo/estrutura';
import { ambienteEm, ambientesDoAndar, comodosDoAndar, ESPESSURA } from '../modelo/paredes';
import { direcao, distancia, doPar, entre, menos, projetar, rumo, somar, vetorial } from '../modelo/plano';
import { faixa, MADEIRA, METAL, REBOCO } from './paredes';
import {
  type Acabamento,
  barra,
  disco,
  em,
  type ModeloRef,
  novaPeca,
  type Peca,
  prisma,
  rampa,
  riscar,
  tabua,
} from './pecas';

/**
 * Serves rooms without a record as well as finishes that the table does not know.
 */
const PISO_COMUM: Acabamento = { cor: '#e6e1d8', textura: 'ladrilho' };
const PISOS = new Map<string | undefined, Acabamento>([
  ['Cerâmica', { cor: '#e3c9a8', textura: 'ladrilho' }],
  ['Porcelanato', { cor: '#eceef0', textura: 'ladrilho', polido: true }],
  ['Madeira', { cor: '#c0905e', textura: 'tabuas' }],
  ['Vinílico', { cor: '#d6bd98', textura: 'tabuas' }],
  ['Cimento', { cor: '#b9bcc0' }],
  ['Pedra', { cor: '#b5aca0', textura: 'ladrilho' }],
  ['Carpete', { cor: '#8f93b0' }],
  ['Grama', { cor: '#7fae5e' }],
]);
/** A finish lies this far over its slab. */
const REVESTIMENTO = 0.6;

/** What the holes leave of an outline: each part as its rings. */
const vazado = (poly: Poligono, furos: Poligono[]) =>
  (furos.length > 0 ? Comodos.subtrair(poly, furos) : [{ poly, furos }]).map((parte) =>
    [parte.poly, ...parte.furos].map((anel) => anel.map(doPar)),
  );

/**
 * One slab piece serves the whole floor, while each visible room gets a finish piece of its own,
 * so that a room can be told apart by its reference. Stair openings are cut from both.
 */
export function assentarPisos(pecas: Peca[], desenho: Desenho, andar: Andar) {
  const vaos = vaosDeEscada(desenho, andar);
  const contornosDe = (de?: Andar) => (de ? ambientesDoAndar(de).contornos.map(({ poly }) => poly) : []);
  const proprios = contornosDe(andar);
  // Without a floor below, the comparison with 0 fails and there are no terraces. The same holds
  // when this floor has no outline of its own.
  const baixo = andarDeBaixo(desenho, andar);
  // The slab also covers what this floor leaves free of the one below, unless a roof does.
  const terracos = proprios.length > 0 && baixo?.telhados.length === 0 ? contornosDe(baixo) : [];
  const laje = novaPeca(pecas, { kind: 'laje', uid: andar.uid }, { cor: '#cfccc5' });
  for (const aneis of proprios.flatMap((poly) => vazado(poly, vaos))) prisma(laje, aneis, -LAJE, 0);
  // The floor's own outlines are taken out of those below, so that the two parts of the slab do
  // not overlap.
  for (const aneis of terracos.flatMap((poly) => vazado(poly, [...proprios, ...vaos]))) prisma(laje, aneis, -LAJE, 0);

  for (const [i, { ambiente, registro }] of comodosDoAndar(andar).entries()) {
    // Hiding a room removes its finish only; the slab was already laid from the outlines.
    if (registro?.oculto) continue;
    // A room without a record is named by its place in the list, so this name lasts only as long
    // as the order of the rooms.
    const ref: ModeloRef = { kind: 'comodo', uid: registro?.uid ?? `${andar.uid}#${i}` };
    const piso = novaPeca(pecas, ref, PISOS.get(registro?.piso) ?? PISO_COMUM);
    for (const aneis of vazado(ambiente.poly, [...ambiente.furos, ...vaos]))
      prisma(piso, aneis, 0, REVESTIMENTO, { comLinhas: false });
  }
}

/**
 * Each tread is a board 3 thick whose top is at its level, with a block of masonry beneath it.
 * With risers of 18, the tread at 54 has its block from 24 to 51: 12 lower than the tread before,
 * at 36, so that the blocks overlap into one sloping body. Near the floor the block stops at 0. A
 * spiral stair has no blocks but a central pole as high as all its risers.
 */
export function erguerEscada(pecas: Peca[], escada: Escada, andar: Andar) {
  const ref: ModeloRef = { kind: 'escada', uid: escada.uid };
  const { espelho, n } = escadaDe(escada, andar);
  const corpo = novaPeca(pecas, ref, REBOCO);
  const pisos = novaPeca(pecas, ref, MADEIRA);
  for (const { poly, nivel } of pisadasDe(escada, andar)) {
    prisma(pisos, [poly.map(doPar)], nivel - 3, nivel);
    if (escada.tipo !== 'caracol') prisma(corpo, [poly.map(doPar)], Math.max(0, nivel - espelho - 12), nivel - 3);
  }
  if (escada.tipo === 'caracol') prisma(novaPeca(pecas, ref, METAL), [disco(escada, 15)], 0, n * espelho);
}

/**
 * The lining takes the shape of the room in which its point lies; outside a room nothing is built.
 */
export function forrar(pecas: Peca[], forro: Forro, andar: Andar, vaos: Poligono[]) {
  const ambiente = ambienteEm(andar, forro);
  if (!ambiente) return;
  const altura = alturaDoForro(forro, andar);
  const peca = novaPeca(
    pecas,
    { kind: 'forro', uid: forro.uid },
    { cor: forro.material === 'Madeira' ? '#c0905e' : '#ffffff' },
  );
  for (const aneis of vazado(ambiente.poly, [...ambiente.furos, ...vaos])) prisma(peca, aneis, altura, altura + 2);
  // The grid is drawn 0.2 below the underside, so that its lines do not coincide with the surface.
  for (const pontas of gradeDoForro(forro, andar))
    riscar(
      peca,
      pontas.map((p) => em(doPar(p), altura - 0.2)),
    );
}

/**
 * The top is 4 thick and deeper than its base: at a depth of 60 and a height of 90, the base is
 * 52.8 deep and ends at 86.
 */
export function erguerBancada(pecas: Peca[], bancada: Bancada) {
  const ref: ModeloRef = { kind: 'bancada', uid: bancada.uid };
  const { profundidade, altura } = medidasDaBancada(bancada);
  const tampo = { cor: bancada.cor || '#7d8187', polido: true };
  faixa(pecas, { ref, acabamento: { cor: '#e9e2d6' } }, bancada, profundidade * 0.88, [0, altura - 4]);
  faixa(pecas, { ref, acabamento: tampo }, bancada, profundidade, [altura - 4, altura]);
}

/** The wall under a gable: it follows the roof from one face to the next. */
function oitao(peca: Peca, geometria: GeometriaDoTelhado, a: Ponto, b: Ponto, respaldo: number) {
  const paraDentro = direcao(rumo(a, b) + 90);
  // Signed distance from the line a–b, positive towards the inside, less 0.1. The shift leaves out
  // edges that run along the gable itself, and catches a ridge that merely ends on it: at
  // distances 0 and 200 the values are -0.1 and 199.9, of opposite signs.
  const ladoDe = (p: Ponto) => vetorial(menos(b, a), menos(p, a)) / distancia(a, b) - 0.1;
  const quebras = geometria.faces
    .flatMap(({ poly }) => arestas(poly.map(doPar)))
    .filter(([p, q]) => ladoDe(p) * ladoDe(q) < 0)
    .map(([p, q]) => projetar(entre(p, q, ladoDe(p) / (ladoDe(p) - ladoDe(q))), a, b));
  // Measured 0.1 inside the edge, where a face can be found; a point without one gets the height
  // of the wall's top.
  const alturaEm = (t: number) => {
    const { x, y } = somar(entre(a, b, t), paraDentro, 0.1);
    return respaldo + Math.max(0, EsqueletoTelhado.alturaEm(geometria, [x, y]) ?? 0);
  };
  // Neighbouring faces share an edge, so a break comes twice, and arestas also joins the last
  // value to the first. A ridge in the middle gives 0, 0.5, 0.5, 1: the empty span and the one
  // from 1 back to 0 are skipped below.
  for (const [t0, t1] of arestas([0, ...quebras, 1].sort((s, t) => s - t))) {
    if (t1 - t0 < 1e-3) continue;
    const [p, q] = [t0, t1].map((t) => somar(entre(a, b, t), paraDentro, ESPESSURA / 2)) as [Ponto, Ponto];
    // The heights are read just inside the span, so that each end belongs to the face of this span
    // and not to its neighbour.
    const topo = rampa(p, alturaEm(t0 + 1e-4), q, alturaEm(t1 - 1e-4));
    prisma(peca, [tabua(p, q, ESPESSURA)], respaldo, topo, { comLinhas: false });
  }
}

type Agua = GeometriaDoTelhado['faces'][number];
const sobAsTelhas = (agua: Agua, andar: Andar) => (p: Ponto) => andar.altura + EsqueletoTelhado.faceZ(agua, [p.x, p.y]);
/**
 * The thickness is measured square to the slope, so its upright measure is larger: 10 at a slope
 * of 1 becomes 14.14.
 */
const sobreAsTelhas = (agua: Agua, andar: Andar, espessura: number) => (p: Ponto) =>
  sobAsTelhas(agua, andar)(p) + espessura * Math.hypot(1, agua.slope);

/** The plane of the tiles over a point; undefined where the floor has no roof. */
export function telhasSobre(andar: Andar, { x, y }: Ponto) {
  // The first roof with a face over the point wins. What is returned is the plane of that face,
  // which can also be asked about points beyond its edge.
  for (const geometria of andar.telhados.map(telhadoDe)) {
    if ('error' in geometria) continue;
    const agua = geometria.faces.find(({ poly }) => Comodos.dentro(x, y, poly));
    if (agua) return sobreAsTelhas(agua, andar, geometria.espessura);
  }
}

/**
 * A roof whose geometry fails draws nothing. Otherwise four pieces, one for each finish, share the
 * roof's uid.
 */
export function cobrir(pecas: Peca[], telhado: Telhado, andar: Andar) {
  const geometria = telhadoDe(telhado);
  if ('error' in geometria) return;
  const nova = (acabamento: Acabamento) => novaPeca(pecas, { kind: 'telhado', uid: telhado.uid }, acabamento);
  const cor = telhado.cor || '#b9603c';
  const telhas = nova({ cor, textura: 'telhas' });
  const capas = nova({ cor });
  const tabeiras = nova(MADEIRA);
  const reboco = nova(REBOCO);
  for (const agua of geometria.faces) {
    const base = [agua.poly.map(doPar)];
    const sob = sobAsTelhas(agua, andar);
    // The tiles begin 2 above the lower plane, exactly where the plaster of the next line ends, so
    // the two layers touch without overlapping.
    prisma(telhas, base, (p) => sob(p) + 2, sobreAsTelhas(agua, andar, geometria.espessura));
    prisma(reboco, base, sob, (p) => sob(p) + 2, { comLinhas: false });
  }
  for (const { a, b } of geometria.lines.filter(({ kind }) => kind !== 'valley')) {
    const acima = andar.altura + geometria.espessura;
    // The geometry gives x, y, height, but a bar wants x, height, y, hence the swapped indices.
    barra(capas, [a[0], a[2] + acima, a[1]], [b[0], b[2] + acima, b[1]], 12, { comLinhas: false });
  }
  for (const { a, b, n } of geometria.fascia) {
    // The board is 2.5 thick, so its middle moves half of that against the normal. Its upper edge
    // follows the heights of both ends, and the lower one runs 15 beneath.
    const [p, q] = [a, b].map(([x, y]) => somar({ x, y }, doPar(n), -1.25)) as [Ponto, Ponto];
    const nivel = (abaixo: number) => rampa(p, andar.altura + a[2] - abaixo, q, andar.altura + b[2] - abaixo);
    prisma(tabeiras, [tabua(p, q, 2.5)], nivel(15), nivel(0));
  }
  for (const { poly, z } of geometria.soffit) prisma(reboco, [poly.map(doPar)], andar.altura + z, andar.altura + z + 1);
  for (const { a, b } of geometria.gables) oitao(reboco, geometria, doPar(a), doPar(b), andar.altura);
}
