/** A floor as lines and texts, for CAD and for vector pictures. */
import type { Abertura, Andar, Equipamento, Ponto } from '@/engenharia/desenho';
import type { ItemDeDesenho } from '@/engenharia/documentos/itens';
import { MotorParedes } from '@/engenharia/geometria/motorParedes';
import { itemDe, tamanhoDe } from '../biblioteca/biblioteca';
import { folhasDaPorta } from '../elementos/aberturas';
import { centroDoSimbolo, ladoDoSimbolo } from '../elementos/equipamentos';
import { letreiroDe, obstaculosDe } from '../elementos/letreiros';
import { type Achado, todosDoAndar } from '../elementos/tipos';
import { instalacao } from '../eletrica/atual';
import { circuitoDe } from '../eletrica/fiacao';
import { maiorLance, marcasDosFios } from '../eletrica/marcasDosFios';
import { pisadasDe, telhadoDe } from '../modelo/estrutura';
import { batentesDe, comodosDoAndar, espessuraDe, paredeDe, pontasDe, solidosDoAndar } from '../modelo/paredes';
import { pontosDoPercurso } from '../modelo/percursos';
import {
  caixaDe,
  direcao,
  distancia,
  doPar,
  entre,
  girar,
  menos,
  numaVolta,
  retangulo,
  rumo,
  somar,
  vetorial,
} from '../modelo/plano';
import { cotado } from '../planta/cena';
import { svg } from '../ui/dom';

/** In centimetres of the plan. */
type Traco = { camada: string; pontos: Ponto[]; fechada?: boolean; peso?: number; tracejado?: boolean };
/**
 * `p` is the middle of the text; `itensDoAndar` works out where its baseline starts.
 */
type Escrito = { camada: string; texto: string; p: Ponto; altura: number; rot?: number };
type Peca = Traco | Escrito;

/** centimetres in one point, for what has no true size */
const PX = 1;
const LETRA = 11;

/**
 * Sampled paths by their path string, so that a repeated symbol is measured once. The arrays are
 * shared between calls: map them to new points, as `equipamento` does, and don't change them.
 */
const amostrados = new Map<string, Ponto[][]>();

/** A symbol's path as lines. */
function amostrar(d: string): Ponto[][] {
  // The path is cut before each capital M, so that separate strokes become separate lines and no
  // false line joins them.
  const linhas =
    amostrados.get(d) ??
    d.split(/(?=M)/).map((parte) => {
      const caminho = svg('path', { d: parte }) as SVGPathElement;
      const total = caminho.getTotalLength();
      // Two steps for each unit of length: a path of length 10 gives 20 steps and 21 points. The
      // minimum of one step keeps the division below valid for a path of no length.
      const passos = Math.max(1, Math.ceil(total * 2));
      const pontos = Array.from({ length: passos + 1 }, (_, i) => caminho.getPointAtLength((total * i) / passos));
      // Drops the samples inside a straight run, where the steps before and after a point have a
      // cross product of almost zero. Both ends stay. So does a point where the path doubles back
      // on itself: its cross product is also zero, but its two neighbours lie close together.
      return pontos.filter((p, i) => {
        const [antes, depois] = [pontos[i - 1], pontos[i + 1]];
        return (
          !antes ||
          !depois ||
          Math.abs(vetorial(menos(p, antes), menos(depois, p))) > 1e-4 ||
          distancia(antes, depois) < 0.5
        );
      });
    });
  amostrados.set(d, linhas);
  return linhas;
}

function equipamento(e: Equipamento): Peca[] {
  const { simbolo, categoria } = itemDe(e);
  const camada = categoria.camada.toUpperCase();
  const centro = centroDoSimbolo(e, PX);
  const [largura, altura] = tamanhoDe(e) ?? [ladoDoSimbolo(PX), ladoDoSimbolo(PX)];
  // Symbol coordinates are centred on zero and scaled by 32 units to the full size. On an item 60
  // cm wide, x = 16 lands 30 cm from the centre, before everything turns by the item's rotation.
  const levar = ({ x, y }: Ponto) =>
    girar(somar(centro, { x: (x * largura) / 32, y: (y * altura) / 32 }), centro, e.rot ?? 0);
  // Name and circuit, such as "Name -2-"; a part that is absent leaves no stray space.
  const rotulo = [e.nome, circuitoDe(e) && `-${circuitoDe(e)}-`].filter(Boolean).join(' ');
  return [
    ...[simbolo.fundo, simbolo.cheio, simbolo.traco]
      .flatMap((d) => (d ? amostrar(d) : []))
      .map((linha) => ({ camada, pontos: linha.map(levar) })),
    { camada, texto: simbolo.letra ?? '', p: levar({ x: 0, y: simbolo.letraY ?? 0 }), altura: 9 },
    { camada, texto: rotulo, p: somar(centro, { x: 0, y: altura / 2 + LETRA }), altura: LETRA },
  ];
}

function abertura(andar: Andar, vao: Abertura, porta: boolean): Peca[] {
  const parede = paredeDe(andar, vao);
  // An opening whose wall can't be found draws nothing.
  if (!parede) return [];
  const [a, b] = batentesDe(vao, parede);
  const camada = porta ? 'PORTAS' : 'JANELAS';
  // A rectangle centred between the two jambs and lying along them, `esp` thick across the wall.
  const caixilho = (esp: number) => ({
    camada,
    fechada: true,
    pontos: retangulo(entre(a, b), distancia(a, b), esp, rumo(a, b)),
  });
  const esp = espessuraDe(parede);
  // Windows and sliding doors are two nested rectangles: in a wall of 15 cm they are 15 and 5 cm
  // thick.
  if (!porta || vao.modelo === 'correr') return [caixilho(esp), caixilho(esp / 3)];
  if (vao.modelo === 'vao') return [{ ...caixilho(esp), tracejado: true }];
  const folhas = folhasDaPorta(vao, parede);
  // Each leaf is an open line that follows its swing and ends at the hinge.
  return [caixilho(esp), ...folhas.map(({ giro, dobradica }) => ({ camada, pontos: [...giro, dobradica] }))];
}

/**
 * These lists have code of their own in `pecasDe`; the others are drawn by their contour. A list
 * that gains its own drawing there must be added here, or it would appear twice. Walls are the
 * exception: a fence goes by its contour, other walls by their solids.
 */
const COM_DESENHO_PROPRIO = new Set(['portas', 'janelas', 'comodos', 'equipamentos', 'escadas', 'cotas', 'textos']);
const peloContorno = ({ lista, e }: Achado) =>
  lista === 'paredes' ? 'cerca' in e && e.cerca : !COM_DESENHO_PROPRIO.has(lista);

function pecasDe(andar: Andar): Peca[] {
  const aVista = <E extends { oculto?: boolean | null }>(lista: E[]) => lista.filter(({ oculto }) => !oculto);
  // The solids are computed from the whole floor and filtered afterwards by the uids of the
  // visible walls.
  const paredes = new Set(aVista(andar.paredes).map(({ uid }) => uid));
  const obstaculos = obstaculosDe(andar, PX, () => true);
  return [
    ...solidosDoAndar(andar)
      .trechos.filter(({ w }) => paredes.has(w.parede.uid))
      .flatMap(({ faces }) => faces.map((pontos) => ({ camada: 'PAREDES', pontos, peso: 0.5 }))),
    ...aVista(andar.portas).flatMap((porta) => abertura(andar, porta, true)),
    ...aVista(andar.janelas).flatMap((janela) => abertura(andar, janela, false)),
    ...comodosDoAndar(andar).flatMap((comodo) => {
      const letreiro = letreiroDe(comodo, PX, obstaculos, true);
      if (!letreiro) return [];
      const linha = (texto: string, y: number, altura: number) => ({
        camada: 'AMBIENTES',
        texto,
        p: somar(letreiro.p, { x: 0, y }),
        altura,
      });
      return [linha(letreiro.nome, -9, 15), linha(letreiro.area, 9, LETRA)];
    }),
    ...aVista(andar.equipamentos).flatMap(equipamento),
    ...todosDoAndar(andar)
      .filter((achado) => !achado.e.oculto && peloContorno(achado))
      .map(({ lista, tipo, e }) => ({
        camada: lista === 'paredes' ? 'CERCAS' : lista.toUpperCase(),
        pontos: tipo.contorno(e, andar, PX),
        fechada: tipo.forma !== 'linha',
        tracejado: ['telhados', 'forros', 'eixos'].includes(lista) || ('local' in e && e.local === 'piso'),
      })),
    ...aVista(andar.escadas)
      .flatMap((escada) => pisadasDe(escada, andar))
      .map(({ poly }) => ({ camada: 'ESCADAS', pontos: poly.map(doPar), fechada: true })),
    ...aVista(andar.telhados)
      .map(telhadoDe)
      .flatMap((telhado) => ('error' in telhado ? [] : telhado.ridge))
      .map(([x0, y0, x1, y1]) => ({ camada: 'TELHADOS', pontos: [doPar([x0, y0]), doPar([x1, y1])], tracejado: true })),
    ...aVista(andar.eixos).map(({ rotulo, x1, y1 }) => ({
      camada: 'EIXOS',
      texto: String(rotulo ?? ''),
      p: { x: x1, y: y1 },
      altura: 20,
    })),
    ...aVista(andar.condutos).flatMap((conduto): Peca[] => {
      // The wire marks go on a single stretch of the conduit; without one there are no marks.
      const lance = maiorLance(pontosDoPercurso(andar, conduto));
      const marcas = lance && marcasDosFios(instalacao().fios.get(conduto.uid) ?? [], lance, PX);
      return [
        ...(marcas?.tracos ?? []).map(({ pontos }) => ({ camada: 'FIOS', pontos })),
        ...(marcas?.nomes ?? []).map((nome) => ({ camada: 'FIOS', ...nome, altura: 9 })),
      ];
    }),
    ...aVista(andar.cotas).flatMap((cota): Peca[] => {
      const { a, b, ea, eb, m } = MotorParedes.cota(...pontasDe(cota), cota.afast ?? 0);
      const volta = numaVolta(rumo(a, b));
      // Turns the text by half a turn where it would read upside down: a direction of 200° becomes
      // 20° and 90° becomes -90°, while 270° stays.
      const rot = volta >= 90 && volta < 270 ? volta - 180 : volta;
      // The offset follows the corrected rotation, not the direction of the dimension, so the text
      // sits on the same side of its line as the reader sees it, whichever end was placed first.
      const p = somar(entre(a, b), direcao(rot - 90), LETRA);
      return [
        { camada: 'COTAS', pontos: [ea, a, b, eb] },
        { camada: 'COTAS', texto: cota.nome || cotado(m * 100), p, altura: LETRA, rot },
      ];
    }),
    ...aVista(andar.textos).map((t) => ({
      camada: 'TEXTOS',
      texto: t.texto,
      p: t,
      altura: t.tamanho ?? 20,
      rot: t.rot,
    })),
  ];
}

/** The floor at 1:`escala`, in millimetres from its upper left corner; null when nothing is drawn. */
export function itensDoAndar(andar: Andar, escala: number) {
  // Blank texts go before the box is measured, so they neither enlarge it nor make an empty floor
  // count as drawn.
  const pecas = pecasDe(andar).filter((peca) => !('texto' in peca) || peca.texto);
  if (pecas.length === 0) return null;
  // A text enters the box by its point alone; its width is not counted.
  const caixa = caixaDe(
    pecas.flatMap((peca) => ('texto' in peca ? [peca.p] : peca.pontos)),
    60,
  );
  // Plan centimetres to paper millimetres, rounded to thousandths: 250 cm at 1:50 gives 50 mm.
  const mm = (cm: number) => Math.round((cm * 10_000) / escala) / 1000;
  const noPapel = ({ x, y }: Ponto): [number, number] => [mm(x - caixa.x0), mm(y - caixa.y0)];
  const itens = pecas.map((peca): ItemDeDesenho => {
    if (!('texto' in peca)) {
      // Only the points change to paper units. The layer, the closing, the weight and the dashing
      // pass through as they are, so `peso` does not depend on the scale.
      const { pontos, ...resto } = peca;
      return { tipo: 'polilinha', pts: pontos.map(noPapel), escalaTracejado: mm(3), ...resto };
    }
    // A letter is taken as 0.54 of the height wide, so half the text is 0.27 per letter. Ten
    // letters 20 cm high start 54 cm left of `p` and 7 cm below it; turning that offset about `p`
    // keeps rotated text centred there.
    const { camada, texto, p, altura, rot = 0 } = peca;
    // A text is placed by the start of its baseline.
    const [x, y] = noPapel(girar(somar(p, { x: -0.27 * altura * texto.length, y: 0.35 * altura }), p, rot));
    return { tipo: 'texto', camada, texto, x, y, altura: mm(altura), rot };
  });
  return { itens, W: mm(caixa.x1 - caixa.x0), H: mm(caixa.y1 - caixa.y0) };
}
