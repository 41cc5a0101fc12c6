/** Changes to walls that keep the house together: joined walls stretch, and doors stay where they were. */
import type { Abertura, Andar, Parede, Ponto } from '@/engenharia/desenho';
import { unitario } from '@/engenharia/geometria/vetor';
import { novoUid } from './documento';
import { aberturasDe, espessuraDe, pontasDe, vaoDe } from './paredes';
import {
  type Caixa,
  cantos,
  circuloDe,
  comprimentoDoArco,
  distancia,
  lances,
  limitar,
  limpo,
  menos,
  ponta1,
  ponta2,
  produtoEscalar,
  projetarNoArco,
  segmento,
  somar,
  vetorial,
} from './plano';

/** Ends this close are one corner; cm. */
const JUNTO = 1.01;

/** Keeps an opening's centre at so many centimetres from end 1, as far as its wall allows. */
export function porAberturaEm(abertura: Abertura, parede: Parede, centro: number) {
  const total = comprimentoDoArco(parede) || 1;
  const meia = Math.min(abertura.largura, total) / 2;
  abertura.pos = Math.round((limitar(centro, meia, total - meia) / total) * 1e5) / 1e5;
}

/** Whether the opening's gap runs into that of another one in the same wall. */
export function esbarra(andar: Andar, abertura: Abertura, parede: Parede): boolean {
  const [de, ate] = vaoDe(abertura, parede);
  return aberturasDe(andar).some((outra) => {
    const [inicio, fim] = vaoDe(outra, parede);
    return outra.uid !== abertura.uid && outra.parede === parede.uid && inicio < ate - 0.5 && fim > de + 0.5;
  });
}

/** Gives a wall other ends. When only one of them moves, its openings keep their distance from the other. */
function esticar(andar: Andar, parede: Parede, a: Ponto, b: Ponto) {
  const [moveu1, moveu2] = [distancia(a, ponta1(parede)) > 0, distancia(b, ponta2(parede)) > 0];
  if (!moveu1 && !moveu2) return;
  const antes = comprimentoDoArco(parede);
  Object.assign(parede, segmento(a, b));
  if (moveu1 && moveu2) return;
  const ganho = moveu1 ? comprimentoDoArco(parede) - antes : 0;
  for (const abertura of aberturasDe(andar)) {
    if (abertura.parede === parede.uid) porAberturaEm(abertura, parede, abertura.pos * antes + ganho);
  }
}

/** Moves a corner, with every wall that ends in it. */
export function moverCanto(andar: Andar, de: Ponto, para: Ponto) {
  const novo = (p: Ponto) => (distancia(p, de) <= JUNTO ? para : p);
  for (const parede of andar.paredes) {
    const [a, b] = [novo(ponta1(parede)), novo(ponta2(parede))];
    if (!parede.travado && distancia(a, b) > JUNTO) esticar(andar, parede, a, b);
  }
}

type Pontas = [Ponto, Ponto];

const vira = (antes: Pontas, depois: Pontas) =>
  Math.abs(vetorial(unitario(menos(antes[1], antes[0])), unitario(menos(depois[1], depois[0])))) > 0.001;

/**
 * The ends of walls whose neighbours move. One that would lean stays where another wall holds its end, so that the rooms
 * behind it keep their measures; where that one would let go of it, it keeps its length instead.
 */
function pontasLevadas(paredes: readonly Parede[], levar: (p: Ponto) => Ponto) {
  const todas = paredes.map((parede) => {
    const antes = pontasDe(parede);
    const depois: Pontas = parede.travado ? [...antes] : [levar(antes[0]), levar(antes[1])];
    const passaPor = (p: Ponto, pontas: Pontas) =>
      projetarNoArco(p, { ...parede, ...segmento(...pontas) }).distancia <= JUNTO;
    return { parede, antes, depois, passaPor };
  });
  const retas = todas.filter(({ antes, depois }) => !vira(antes, depois));
  for (const torta of todas.filter((outra) => !retas.includes(outra))) {
    for (const [i, p] of torta.antes.entries()) {
      const apoio =
        retas.find(({ depois, passaPor }) => passaPor(p, depois)) ??
        retas.find(({ antes, passaPor }) => passaPor(p, antes));
      if (!apoio) continue;
      torta.depois[i] = p;
      if (apoio.passaPor(p, apoio.depois)) continue;
      apoio.depois[distancia(p, apoio.antes[0]) < distancia(p, apoio.antes[1]) ? 0 : 1] = p;
    }
  }
  return todas;
}

/**
 * Takes along what hangs on walls that are about to move: the ends of other walls, and what is mounted on their faces.
 * The uids in `juntos` move by themselves.
 */
export function levarVizinhos(andar: Andar, movidas: Parede[], juntos: Set<string>, levar: (p: Ponto) => Ponto) {
  const toca = (p: Ponto, folga: (parede: Parede) => number) =>
    movidas.some((parede) => projetarNoArco(p, parede).distancia <= folga(parede));
  const novo = (p: Ponto) => (toca(p, () => JUNTO) ? levar(p) : p);
  const livre = ({ uid, travado }: { uid: string; travado?: boolean | null }) => !juntos.has(uid) && !travado;
  const vizinhas = andar.paredes.filter(({ uid }) => !juntos.has(uid));
  for (const { parede, depois } of pontasLevadas(vizinhas, novo)) esticar(andar, parede, ...depois);
  for (const e of andar.equipamentos.filter(livre)) {
    if (toca(e, (parede) => espessuraDe(parede) / 2 + 2)) Object.assign(e, limpo(levar(e)));
  }
}

/** Makes a wall longer or shorter at its end 2. A wall that stands square there goes along, so the room stays square. */
export function alongar(andar: Andar, parede: Parede, ganho: number) {
  const [a, b] = pontasDe(parede);
  const d = unitario(menos(b, a));
  const naCorda = (ganho * distancia(a, b)) / (comprimentoDoArco(parede) || 1);
  if (distancia(a, b) + naCorda <= JUNTO) return;
  const levar = (p: Ponto) => somar(p, d, naCorda);
  const emEsquadro = andar.paredes.filter(
    (outra) =>
      !outra.travado &&
      Math.abs(produtoEscalar(d, unitario(menos(ponta2(outra), ponta1(outra))))) < 0.02 &&
      projetarNoArco(b, outra).distancia <= JUNTO,
  );
  if (emEsquadro.length === 0) return moverCanto(andar, b, levar(b));
  levarVizinhos(andar, emEsquadro, new Set(emEsquadro.map(({ uid }) => uid)), levar);
  for (const outra of emEsquadro) Object.assign(outra, segmento(levar(ponta1(outra)), levar(ponta2(outra))));
}

/** Adds the parts of a straight wall that no wall covers yet: two rooms share the wall between them. */
export function acrescentarParede(andar: Andar, a: Ponto, b: Ponto, modelo: Partial<Parede>) {
  const d = unitario(menos(b, a));
  let livres: [number, number][] = [[0, distancia(a, b)]];
  for (const outra of andar.paredes) {
    const pontas = pontasDe(outra).map((p) => menos(p, a));
    if (outra.cerca && !modelo.cerca) continue;
    if (circuloDe(outra) || pontas.some((p) => Math.abs(vetorial(d, p)) > JUNTO)) continue;
    const aoLongo = pontas.map((p) => produtoEscalar(d, p));
    livres = livres
      .flatMap(([de, ate]): [number, number][] => [
        [de, Math.min(ate, ...aoLongo)],
        [Math.max(de, ...aoLongo), ate],
      ])
      .filter(([de, ate]) => ate - de > JUNTO);
  }
  for (const [de, ate] of livres) {
    if (ate - de > JUNTO)
      andar.paredes.push({ uid: novoUid(), ...segmento(somar(a, d, de), somar(a, d, ate)), ...modelo });
  }
}

/** Four walls along the box's sides. */
export function cercar(andar: Andar, eixos: Caixa, esp: number) {
  for (const [a, b] of lances(cantos(eixos), true)) acrescentarParede(andar, a, b, { esp });
}
