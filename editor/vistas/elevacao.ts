/** A section, a facade or an interior elevation, in millimetres on the sheet. */

import type { Ponto, Vista } from '@/engenharia/desenho';
import { DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import { type ItemDeDesenho, linha, naCamada, texto } from '@/engenharia/documentos/itens';
import type { Par } from '@/engenharia/geometria/poligono';
import { fixo } from '@/engenharia/motores/numeros';
import type { Pavimento } from '../maquete/maquete';
import type { Peca, Vertice } from '../maquete/pecas';
import { caixaDe, direcao, distancia, menos, produtoEscalar, rumo } from '../modelo/plano';
import { projetarSolidos, type Solido, type Traco } from './projecao';

/** On the sheet, mm: the margin around the drawing, and the room of the levels' labels. */
const MARGEM = 3;
const NIVEIS = 22;
/**
 * Gap between hatch lines in millimetres of paper, turned into centimetres of the building when
 * the solids are projected.
 */
const HACHURA = 1.2;
const SEM_LIMITE = 100_000;

/** From a to b is from left to right for who looks; this is the way he looks. */
export const olharDe = (a: Ponto, b: Ponto) => direcao(rumo(a, b) - 90);

/** A line across the plan, below all that is built. */
function pelaFrente(pavimentos: Pavimento[]) {
  // Only the walls' ends count. A drawing without walls falls back on the origin, so that the box
  // still has finite sides.
  const paredes = pavimentos.flatMap(({ andar }) => andar.paredes);
  const pontas = paredes.flatMap(({ x1, y1, x2, y2 }) => [
    { x: x1, y: y1 },
    { x: x2, y: y2 },
  ]);
  const { x0, x1, y1 } = caixaDe(pontas.length > 0 ? pontas : [{ x: 0, y: 0 }], 150);
  // Both ends share the largest y, and y grows down the plan, so going from a to b the look is
  // towards the top of the plan.
  return { a: { x: x0, y: y1 }, b: { x: x1, y: y1 } };
}

/**
 * Turns every piece into the viewer's own axes: to the right of a, height, and depth away from the
 * line. The sheet's size is known at once; the lines are computed only when `itens` is called.
 */
export function elevacaoDe(vista: Vista, todos: Pavimento[]) {
  const { a, b } = vista.a && vista.b ? { a: vista.a, b: vista.b } : pelaFrente(todos);
  const direita = direcao(rumo(a, b));
  const frente = olharDe(a, b);
  // An interior view shows a single floor, and takes the first one when its own is not found.
  const interno =
    vista.tipo === 'interna' ? (todos.find(({ andar }) => andar.uid === vista.andar) ?? todos[0]) : undefined;
  const pavimentos = interno ? [interno] : todos;

  const aDireita = ([x, , y]: Vertice) => produtoEscalar({ x, y }, direita);
  // A curved surface has no edge of its own, so a generatrix is drawn where the surface turns
  // back: both neighbours lie on the same side. With the foot at 10 and neighbours at 8 and 7 the
  // product is 6 and it stays; with 8 and 12 it is −4 and it goes.
  const silhuetas = (geratrizes: Peca['geratrizes']) =>
    geratrizes
      .filter(({ pe, antes, depois }) => (aDireita(antes) - aDireita(pe)) * (aDireita(depois) - aDireita(pe)) >= 0)
      .flatMap(({ pe, topo }) => [...pe, ...topo]);

  // Widened by `levar` while the solids are built, so nothing may read them before that. Starting
  // from 0 keeps the ground level inside the range.
  let baixo = 0;
  let cima = 0;
  const solidos = pavimentos.flatMap(({ andar, nivel, pecas }) => {
    const equipamentos = new Map(andar.equipamentos.map((e) => [e.uid, e]));
    // The numbers come in threes: x, height, y. With a at (100, 500), the look towards smaller y
    // and the floor at 280, the point 150, 90, 300 becomes 50 to the right, 370 high and 200 deep.
    const levar = (numeros: number[]) => {
      const levados: number[] = [];
      for (let i = 0; i < numeros.length; i += 3) {
        const [x = 0, altura = 0, y = 0] = numeros.slice(i, i + 3);
        const p = menos({ x, y }, a);
        levados.push(produtoEscalar(p, direita), nivel + altura, produtoEscalar(p, frente));
        [baixo, cima] = [Math.min(baixo, nivel + altura), Math.max(cima, nivel + altura)];
      }
      return levados;
    };
    return pecas
      .filter(({ ref }) => ref.kind !== 'cabo' && ref.kind !== 'conduto' && ref.kind !== 'comodo')
      .filter(({ ref }) => DocumentacaoH.aceitar(vista, ref, equipamentos.get(ref.uid)))
      .map(
        ({ pos, linhas, geratrizes }): Solido => ({
          pos: levar(pos),
          linhas: levar([...linhas, ...silhuetas(geratrizes)]),
        }),
      );
  });
  // The room's view is framed by its floor's height, whatever the pieces reach.
  if (interno) [baixo, cima] = [interno.nivel, interno.nivel + interno.andar.altura];

  const largura = distancia(a, b);
  // Millimetres of paper for each centimetre built: 0.2 at 1:50, so a 300 wall takes 60 mm.
  const mm = 10 / vista.escala;
  // A depth that is missing or 0 means no limit. The 0.1 leaves slack for what lies exactly on the
  // top or bottom edge.
  const janela = { largura, baixo: baixo - 0.1, cima: cima + 0.1, profundidade: vista.profundidade || SEM_LIMITE };
  const [W, H] = [largura * mm + 2 * MARGEM + NIVEIS, (cima - baixo) * mm + 2 * MARGEM];
  // The sheet's y grows downwards, so heights are flipped: `cima` lands on the top margin.
  const naFolha = ([x, y]: Par): Par => [+(MARGEM + x * mm).toFixed(2), +(MARGEM + (cima - y) * mm).toFixed(2)];
  const tracar = (camada: string, tracos: Traco[], peso: number) =>
    naCamada(
      camada,
      tracos.map(([p, q]) => linha(naFolha(p), naFolha(q), peso)),
    );

  /** Finding what is hidden takes a moment, so it waits until the lines are wanted. */
  function itens(): ItemDeDesenho[] {
    // Dividing by `mm` keeps the hatching equally dense on paper at any scale: 1.2 mm at 1:50 is 6
    // cm built.
    const { vistos, cortados, hachuras } = projetarSolidos(solidos, janela, HACHURA / mm);
    // The last number shifts the text from its line: a floor's name sits just above it, the
    // ceiling's height below, so that they do not collide where one floor's ceiling is the next
    // one's level.
    const marcas = pavimentos.flatMap(({ andar, nivel }) => [
      [nivel, andar.nome.slice(0, 14), -1] as const,
      [nivel + andar.altura, '', 2.6] as const,
    ]);
    const niveis = marcas
      .filter(([nivel]) => nivel <= cima)
      .flatMap(([nivel, nome, desvio]) => {
        const [x, y] = naFolha([largura, nivel]);
        return [
          linha([x + 1, y], [W - 1, y], 0.13),
          texto(x + 2, y + desvio, `+${fixo(nivel / 100)} ${nome}`.trim(), 2),
        ];
      });
    // The ground is drawn at the lowest point of the drawing, which is not always level 0.
    const terreno: Traco = [
      [0, baixo],
      [largura, baixo],
    ];
    return [
      ...tracar('VISTA', vistos, 0.18),
      ...tracar('HACHURA', hachuras, 0.09),
      ...tracar('CORTE', [...cortados, terreno], 0.35),
      ...naCamada('NIVEIS', niveis),
    ];
  }
  // The centimetre sizes are the whole sheet, margins and labels included, measured at the
  // building's scale.
  return { W, H, larguraCm: W / mm, alturaCm: H / mm, itens };
}
