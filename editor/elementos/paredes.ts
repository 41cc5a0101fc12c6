/*
 * Draws the walls and fences of a floor and defines how they are dragged, measured and edited.
 * Painting fills all wall bodies as one path and strokes their faces as another, and both are kept
 * until the solids or the set of shown walls change. Fences, and then the measures, are drawn on
 * top. Edits go through shared operations that work on the whole floor, because moving or
 * stretching one wall also affects those joined to it.
 */
import type { Andar, Parede, Ponto } from '@/engenharia/desenho';
import { alongar, moverCanto } from '../modelo/editarParedes';
import { faixaDoArco } from '../modelo/estrutura';
import { emMetros } from '../modelo/medidas';
import {
  ambientesDoAndar,
  batentesDe,
  cordasDe,
  espessuraDe,
  medidaInterna,
  pontasDe,
  solidosDoAndar,
} from '../modelo/paredes';
import {
  circuloDe,
  comprimentoDoArco,
  direcao,
  emPassos,
  esquerda,
  graus,
  menos,
  noArco,
  ponta1,
  ponta2,
  pontosDoArco,
  produtoEscalar,
  projetarNoArco,
  radianos,
  somar,
  vetorial,
} from '../modelo/plano';
import { alterar, emGesto } from '../nucleo/estado';
import { precisao } from '../nucleo/exibicao';
import { achar } from '../nucleo/selecao';
import {
  bolinha,
  type Cena,
  CORES,
  cotado,
  destacarMedida,
  escrever,
  escreverMedida,
  linha,
  tracar,
} from '../planta/cena';
import { encaixar } from '../planta/encaixe';
import { pedirNumero } from '../ui/avisos';
import { campoLista, campoNumero, emGrade } from '../ui/campos';
import { ICONES } from '../ui/icones';
import { alcaDaCurva, levarSegmento } from './comuns';
import { transformar } from './edicao';
import type { Alca, TipoDeElemento } from './tipos';

const ENTRE_MOUROES = 100;
const CORES_DE_PAREDE = [
  ['', 'Branco'],
  ['#efe3cf', 'Areia'],
  ['#d4d7dc', 'Cinza'],
  ['#c9dcea', 'Azul'],
  ['#cfe0c8', 'Verde'],
  ['#f3dfa2', 'Amarelo'],
  ['#b9714f', 'Tijolo'],
] as const;

let ultimo: { solidos: unknown; uids: string; massa: Path2D; faces: Path2D } | undefined;

/** All walls as two paths, which last for as long as the walls do. */
function caminhosDe(andar: Andar, paredes: Parede[]) {
  const solidos = solidosDoAndar(andar);
  const aVista = new Set(paredes.map(({ uid }) => uid));
  const uids = [...aVista].join();
  // The solids are compared by identity, so the paths are reused only while `solidosDoAndar` hands
  // out the same object. The uids catch a change in which walls are shown.
  if (ultimo?.solidos === solidos && ultimo.uids === uids) return ultimo;
  ultimo = { solidos, uids, massa: new Path2D(), faces: new Path2D() };
  for (const { w, poly, faces } of solidos.trechos) {
    if (!aVista.has(w.parede.uid)) continue;
    tracar(ultimo.massa, poly, true);
    for (const face of faces) tracar(ultimo.faces, face);
  }
  // Three walls in a Y leave the middle of their joint open.
  for (const corda of cordasDe(paredes)) {
    const { ini, fim } = solidos.pontas[corda.uid] ?? {};
    for (const [cantos, no] of [
      [ini, ponta1(corda)],
      [fim, ponta2(corda)],
    ] as const) {
      // The cross product's size tells whether the triangle has any area worth filling, and its
      // sign which way it winds. Arms (10, 0) and (0, 10) give 100, so the order is node, left,
      // right.
      const lado = cantos ? vetorial(menos(cantos.esq, no), menos(cantos.dir, no)) : 0;
      // Wound as the walls are, or it would cut a hole where it overlaps them.
      if (cantos && Math.abs(lado) > 1)
        tracar(ultimo.massa, lado > 0 ? [no, cantos.esq, cantos.dir] : [no, cantos.dir, cantos.esq], true);
    }
  }
  return ultimo;
}

function pintarCerca(cena: Cena, cerca: Parede) {
  // Posts are spread evenly, about 1 m apart but never planned closer than 14 points. A 430 cm
  // fence at 1 cm per point gets 4 gaps of 107.5 cm, so 5 posts; there is at least one gap.
  const vaos = Math.max(1, Math.round(comprimentoDoArco(cerca) / Math.max(ENTRE_MOUROES, 14 * cena.px)));
  linha(cena, pontosDoArco(cerca), { cor: CORES.parede, peso: 1.5, dash: [7, 4] });
  for (let i = 0; i <= Math.min(vaos, 500); i++) bolinha(cena, noArco(cerca, i / vaos).p, 2.5, CORES.parede);
  // Gates are gaps painted in the background's colour, so they must come after the fence's line
  // and posts.
  for (const portao of cena.andar.portas.filter(({ parede }) => parede === cerca.uid)) {
    linha(cena, batentesDe(portao, cerca), { cor: cena.naTela ? CORES.fundo : CORES.papel, peso: 6 });
  }
}

function pintar(cena: Cena, paredes: Parede[]) {
  const { ctx, andar, px } = cena;
  const { massa, faces } = caminhosDe(andar, paredes);
  ctx.fillStyle = CORES.parede;
  ctx.fill(massa);
  // One point thick until a point covers 2.5 cm; farther out the line stops growing, so that it
  // does not swallow thin walls.
  Object.assign(ctx, { strokeStyle: CORES.tinta, lineWidth: Math.min(px, 2.5), lineCap: 'butt' });
  ctx.stroke(faces);
  for (const parede of paredes) if (parede.cerca) pintarCerca(cena, parede);
  if (!cena.cotasDasParedes) return;
  // A room writes the measures of its own walls, on the inside.
  const { deComodo } = ambientesDoAndar(andar);
  for (const parede of paredes) {
    // A curved wall has its length written along the curve, 9 points beyond its face; the sign of
    // the bend picks the side. A straight one is measured here only if no room does it.
    if (circuloDe(parede)) {
      const { p, rumo } = noArco(parede, 0.5);
      const fora = somar(
        p,
        esquerda(direcao(rumo)),
        -Math.sign(parede.curva ?? 0) * (espessuraDe(parede) / 2 + 9 * px),
      );
      escrever(cena, cotado(comprimentoDoArco(parede)), fora, { angulo: rumo, cor: CORES.suave, tamanho: 10.5 });
    } else if (!deComodo.has(parede.uid)) escreverMedida(cena, [pontasDe(parede)], espessuraDe(parede) / 2);
  }
}

/** As the plan writes it: inside the room, or along the axis of a wall that stands alone. */
const medidaDe = (andar: Andar, parede: Parede) =>
  ambientesDoAndar(andar).deComodo.has(parede.uid) ? medidaInterna(andar, parede) : comprimentoDoArco(parede);

/**
 * Only the uid is held across the wait, and the wall is looked up again afterwards, since it may
 * be gone or replaced by then. The change is a difference: from 400 cm, typing 4.25 lengthens it
 * by 25. Cancelling changes nothing.
 */
async function digitarMedida({ uid }: Parede, atual: number) {
  const metros = await pedirNumero('Medida da parede (m)', atual / 100, 0.05, 1000);
  if (metros === null) return;
  alterar((andar) => {
    const parede = achar(andar, { lista: 'paredes', uid });
    if (parede) alongar(andar, parede, metros * 100 - atual);
  });
}

export const PAREDES: TipoDeElemento<'paredes'> = {
  lista: 'paredes',
  titulo: 'Paredes',
  icone: ICONES.parede,
  ordem: 40,
  forma: 'area',
  camada: () => 'arquitetura',
  rotulo: (p, andar) => p.nome || `${p.cerca ? 'Cerca' : 'Parede'} de ${emMetros(medidaDe(andar, p))}`,
  pintar,
  contorno: (parede) => faixaDoArco(parede, espessuraDe(parede)),
  transformar: levarSegmento,
  /** A wall that is joined to others slides square to itself, so that they only stretch. */
  arrastar(parede, deslocamento, andar) {
    // Joined means that one of its ends lies within 1 cm of another wall, at a corner or anywhere
    // along it.
    const unida = andar.paredes.some(
      (outra) => outra !== parede && pontasDe(parede).some((p) => projetarNoArco(p, outra).distancia <= 1),
    );
    const normal = esquerda(direcao(noArco(parede, 0.5).rumo));
    const eixos = unida ? [normal] : [direcao(0), direcao(90)];
    // The drag is split along each allowed axis and rounded there. With a step of 5, a drag of
    // (13, 22) moves a free wall by (15, 20), while a joined horizontal one moves only the 20
    // across it.
    const levar = (p: Ponto) =>
      eixos.reduce((q, d) => somar(q, d, emPassos(produtoEscalar(deslocamento, d), precisao.passo)), p);
    // Goes through the common move so that neighbours come along and a locked wall stays put.
    transformar(andar, [{ lista: 'paredes', uid: parede.uid }], levar);
  },
  alcas(parede) {
    const [a, b] = pontasDe(parede);
    const noCanto = (canto: Ponto, de: Ponto): Alca<Parede> => ({
      p: canto,
      // The corner is given by its place and not by this wall, so the move is made on the floor as
      // a whole.
      arrastar: (_, p, andar) => moverCanto(andar, canto, encaixar(andar, p, { de, exceto: canto }).p),
    });
    return [noCanto(a, b), noCanto(b, a), ...(circuloDe(parede) ? [alcaDaCurva(parede)] : [])];
  },
  realcar(cena, parede) {
    const { p, rumo } = noArco(parede, 0.5);
    // The measure stands out only while a gesture is under way, not for a mere selection.
    if (emGesto()) destacarMedida(cena, cotado(medidaDe(cena.andar, parede)), p, rumo);
  },
  acoes(parede, andar) {
    const medida = medidaDe(andar, parede);
    return [{ texto: emMetros(medida), fazer: () => void digitarMedida(parede, medida) }];
  },
  propriedades(parede, andar) {
    // Shown to the millimetre, but the change is counted from the exact length: 423.46 cm shows as
    // 4.235, and typing 4.5 adds 26.54 cm.
    const medida = (rotulo: string, cm: number) =>
      campoNumero(rotulo, Math.round(cm * 10) / 1000, (metros) => alongar(andar, parede, metros * 100 - cm), {
        min: 0.05,
        max: 1000,
      });
    // The bend is stored in radians and edited in whole degrees.
    const curva = Math.round(graus(parede.curva ?? 0));
    return emGrade(
      !parede.cerca && medida('Medida interna (m)', medidaInterna(andar, parede)),
      medida('Medida no eixo (m)', comprimentoDoArco(parede)),
      campoNumero('Espessura (cm)', espessuraDe(parede), (esp) => (parede.esp = esp), { min: 2, max: 200 }),
      campoNumero('Altura (cm)', parede.altura, (altura) => (parede.altura = altura), {
        min: 10,
        max: 3000,
        exemplo: `${andar.altura} (do andar)`,
        // Without a height of its own the wall goes back to that of the floor, which the field
        // shows as its example.
        limpar: () => delete parede.altura,
      }),
      campoNumero('Curva (°)', curva, (angulo) => (parede.curva = radianos(angulo)), { min: -300, max: 300 }),
      campoLista<string>('Cor no 3D', parede.cor ?? '', CORES_DE_PAREDE, (cor) => (parede.cor = cor || undefined)),
    );
  },
};
