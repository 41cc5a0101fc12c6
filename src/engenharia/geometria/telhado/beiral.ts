import {
  arestas,
  avancar,
  cruz,
  direcao,
  noAnel,
  normal,
  type Par,
  type Poligono,
  sub,
} from '@/engenharia/geometria/poligono';

export type ErroDeTelhado = {
  error:
    | 'model.err.roofshape'
    | 'model.err.pitch'
    | 'model.err.gables'
    | 'res.err.nopitch'
    | 'res.err.overhang'
    | 'res.err.shape';
};

export const inclinacaoValida = (graus: number | undefined) => graus !== undefined && graus > 1 && graus < 80;

/** The edges of an outline, each with its direction and its inward normal. */
export const ladosDe = (contorno: Poligono) =>
  arestas(contorno).map(([a, b], edge) => {
    const u = direcao(a, b);
    return { edge, a, b, u, n: normal(u) };
  });

/** The outline with each edge pushed outwards by its own distance. */
export function afastar(contorno: Poligono, distancia: (edge: number) => number, paralelas: number): Poligono {
  const retas = ladosDe(contorno).map(({ edge, a, u, n }) => ({ p: avancar(a, n, -distancia(edge)), u }));
  return retas.map(({ p, u }, i): Par => {
    const anterior = noAnel(retas, i - 1);
    const den = cruz(anterior.u, u);
    return Math.abs(den) < paralelas ? p : avancar(anterior.p, anterior.u, cruz(sub(p, anterior.p), u) / den);
  });
}
