/** Equipment, furniture, cables and conduits. Heights count from the floor. */
import type { Andar, Equipamento, Percurso, Ponto } from '@/engenharia/desenho';
import { arestas } from '@/engenharia/geometria/poligono';
import { alturaDe, itemDe, tamanhoDe } from '../biblioteca/biblioteca';
import { frenteDe, opticaDe } from '../modelo/cobertura';
import { alturaDoForro } from '../modelo/estrutura';
import { ambienteEm } from '../modelo/paredes';
import { pontosDoPercurso } from '../modelo/percursos';
import { cantos, direcao, girar, radianos, retangulo, somar } from '../modelo/plano';
import { telhasSobre } from './construcao';
import { MOVEIS } from './moveis';
import { METAL, VIDRO } from './paredes';
import { type Acabamento, barra, disco, em, type ModeloRef, novaPeca, type Peca, prisma } from './pecas';

/** Width, depth and height of what the plan shows as a symbol. */
const APARELHOS: Record<string, [number, number, number]> = {
  tomada: [8, 2, 12],
  interruptor: [8, 2, 12],
  ponto_forca: [12, 3, 12],
  quadro: [36, 8, 46],
  inversor: [42, 18, 52],
  central: [26, 9, 30],
  rack: [55, 45, 60],
  dvr: [32, 24, 6],
  nvr: [32, 24, 6],
  switch: [30, 16, 5],
  roteador: [22, 14, 5],
  monitor: [50, 4, 32],
  servidor: [22, 48, 44],
  nobreak: [16, 34, 24],
  motor: [30, 24, 28],
  entrada_servico: [16, 16, 400],
};
/**
 * Stands in for a type that the table above does not list.
 */
const APARELHO_COMUM: [number, number, number] = [12, 7, 12];
const PLASTICO: Acabamento = { cor: '#f8fafc' };

/** The height of an equipment's middle, or of the foot of what stands. Ceiling fittings hang under the room's lining. */
export function alturaNaMaquete(e: Equipamento, andar: Andar) {
  // A height set on the equipment wins, even 0; only null or undefined lets the place be worked
  // out.
  if (e.z != null || itemDe(e).z !== 'teto') return alturaDe(e, andar);
  // A solar module stays 8 above the tiles under its centre, or above the wall height where there
  // is no roof.
  if (itemDe(e).categoria.nome === 'Solar') return (telhasSobre(andar, e)?.(e) ?? andar.altura) + 8;
  const ambiente = andar.forros.length > 0 && ambienteEm(andar, e);
  // Rooms are compared by identity, so this relies on ambienteEm giving the same object for two
  // points of one room.
  const forro = ambiente && andar.forros.find((outro) => ambienteEm(andar, outro) === ambiente);
  return forro ? alturaDoForro(forro, andar) : andar.altura;
}

/** Where a camera's lens is, and the unit vector along which it looks. */
export function lenteDe(camera: Equipamento, andar: Andar) {
  // Vectors here are x, height, y. A positive inclination looks down: at 30° the middle component
  // is -0.5, so a(20) lies 10 lower than a(0) and 17.3 further out. The squares of sine and cosine
  // keep the length at 1.
  const frente = direcao(frenteDe(camera));
  const queda = radianos(opticaDe(camera).inclinacao);
  const mira = [frente.x * Math.cos(queda), -Math.sin(queda), frente.y * Math.cos(queda)] as const;
  const altura = alturaNaMaquete(camera, andar);
  const a = (cm: number) => em(somar(camera, frente, cm * Math.cos(queda)), altura + cm * mira[1]);
  return { mira, a };
}

export function instalarEquipamento(pecas: Peca[], e: Equipamento, andar: Andar) {
  const item = itemDe(e);
  const tamanho = tamanhoDe(e);
  const z = alturaNaMaquete(e, andar);
  // Parts of one colour share a piece. The colour alone is the key, so a later finish of the same
  // colour takes on the texture and polish of the first.
  const porCor = new Map<string, Peca>();
  const peca = (acabamento: Acabamento) => {
    const achada = porCor.get(acabamento.cor) ?? novaPeca(pecas, { kind: 'equip', uid: e.uid }, acabamento);
    porCor.set(acabamento.cor, achada);
    return achada;
  };
  // Takes shapes drawn around the origin, moves them to the equipment and then turns them about
  // it. What retangulo and disco build from e is already in place and must not pass through here.
  const naPlanta = (pontos: Ponto[]) => [pontos.map((p) => girar(somar(e, p), e, e.rot ?? 0))];
  const daCategoria = { cor: item.categoria.cor };

  // Own keys only, so that a type named like an inherited property of objects finds no furniture.
  if (tamanho && Object.hasOwn(MOVEIS, e.tipo)) {
    // The table of furniture counts in hundredths of the size: an x of 50 in a piece 120 wide lies
    // 60 from the centre.
    const [l, p, a] = tamanho.map((cm) => cm / 100) as typeof tamanho;
    for (const [x0, x1, y0, y1, z0, z1, cor, redondo] of MOVEIS[e.tipo] ?? []) {
      const base = redondo
        ? disco({ x: ((x0 + x1) / 2) * l, y: ((y0 + y1) / 2) * p }, ((x1 - x0) / 2) * l, ((y1 - y0) / 2) * p)
        : cantos({ x0: x0 * l, x1: x1 * l, y0: y0 * p, y1: y1 * p });
      prisma(peca({ cor }), naPlanta(base), z + z0 * a, z + z1 * a);
    }
    if (e.tipo === 'box')
      prisma(peca(VIDRO), [retangulo(e, tamanho[0] - 2, tamanho[1] - 2, e.rot)], z + 6, z + tamanho[2]);
  } else if (tamanho) {
    // A solar module lies along the roof under it.
    const telhas = telhasSobre(andar, e) ?? (() => 0);
    // Only the difference between the tiles at p and at the centre is added, because z already
    // holds the centre's height. A corner where the tiles are 30 higher rises by 30, so the module
    // stays parallel to the roof; without a roof it is level.
    const nivel = (acima: number) => (p: Ponto) => z + telhas(p) - telhas(e) + acima;
    prisma(
      peca({ cor: '#1b2f5e', polido: true }),
      [retangulo(e, tamanho[0], tamanho[1], e.rot)],
      nivel(0),
      nivel(tamanho[2]),
    );
  } else if (e.tipo === 'camera') {
    const { a } = lenteDe(e, andar);
    const redonda = e.sub === 'dome' || e.sub === 'ptz';
    prisma(peca(daCategoria), [disco(e, redonda ? 10 : 6)], z + 2, z + 9);
    // The tube starts at the camera's point and follows the view, so it tilts with the
    // inclination; the lens is the last 3 of it.
    barra(peca(PLASTICO), a(0), a(redonda ? 8 : 20), 10);
    barra(peca(METAL), a(redonda ? 8 : 20), a(redonda ? 11 : 23), 8);
  } else if (item.z === 'teto') {
    // Ceiling fittings hang from z downwards, and the gap of 0.5 keeps them off the surface above.
    const base = e.sub === 'tubular' ? retangulo(e, 120, 12, e.rot) : disco(e, e.sub === 'teto' ? 16 : 9);
    prisma(peca(e.tipo === 'lampada' ? { cor: '#fff1c2', aceso: true } : daCategoria), [base], z - 5, z - 0.5);
  } else {
    const [l, p, a] = (Object.hasOwn(APARELHOS, e.tipo) && APARELHOS[e.tipo]) || APARELHO_COMUM;
    // On a wall the back goes 1 behind the point and the rest comes forward; elsewhere the body is
    // centred on it.
    const tras = item.naParede ? -1 : -p / 2;
    // For what stands, z is the foot; otherwise it is the middle. A socket 12 high at 30 spans 24
    // to 36, and nothing sinks below the floor.
    const baixo = Math.max(0, item.z === 0 ? z : z - a / 2);
    const corpo = e.tipo === 'lampada' ? { cor: '#fff1c2', aceso: true } : item.naParede ? PLASTICO : METAL;
    prisma(peca(corpo), naPlanta(cantos({ x0: -l / 2, x1: l / 2, y0: tras, y1: tras + p })), baixo, baixo + a);
    const frente = cantos({ x0: -l * 0.3, x1: l * 0.3, y0: tras + p, y1: tras + p + 0.6 });
    prisma(peca(daCategoria), naPlanta(frente), baixo + a * 0.25, baixo + a * 0.75, { comLinhas: false });
  }
}

/** A course at one height, with its drops to the equipment at its ends. */
export function passarPercurso(
  pecas: Peca[],
  kind: ModeloRef['kind'],
  percurso: Percurso,
  andar: Andar,
  { altura, cor }: { altura: number; cor: string },
) {
  const peca = novaPeca(pecas, { kind, uid: percurso.uid }, { cor });
  // An end without an equipment, or whose equipment is gone, gives an empty list, and the course
  // simply has no drop there.
  const ponta = (uid?: string | null) =>
    andar.equipamentos.filter((e) => e.uid === uid).map((e) => em(e, alturaNaMaquete(e, andar)));
  const caminho = pontosDoPercurso(andar, percurso).map((p) => em(p, altura));
  // arestas closes the ring, so its last edge, from the end back to the start, is cut off. Three
  // points with equipment at both ends make 5 points and 4 bars.
  for (const [de, ate] of arestas([...ponta(percurso.ancA), ...caminho, ...ponta(percurso.ancB)]).slice(0, -1))
    barra(peca, de, ate, kind === 'cabo' ? 2.2 : 3.2, { comLinhas: false });
}
