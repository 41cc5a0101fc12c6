import { lacosDe, type Solido } from './lacos';
import { area, centroide, dentro, noAnel, type Par, type Poligono, perimetro, vaosNaLinha } from './poligono';

/** The outer boundary of one connected group of walls. */
export type Contorno = { poly: Poligono; area: number; perimetro: number };
/** Area and perimeter count the holes; the centre does not. */
export type Ambiente = Contorno & { furos: Poligono[]; centro: Par };
type Opcoes = { snap?: number; contem?: Solido; solidos?: boolean };

const medir = (poly: Poligono): Contorno => ({ poly, area: area(poly), perimetro: perimetro(poly) });

/** The smallest record that holds the point outside its holes. */
function noPonto<T extends { poly: Poligono; area: number; furos?: Poligono[] }>(lista: readonly T[], [x, y]: Par) {
  let menor: T | null = null;
  for (const item of lista) {
    if (!dentro(x, y, item.poly) || item.furos?.some((furo) => dentro(x, y, furo))) continue;
    if (!menor || Math.abs(item.area) < Math.abs(menor.area)) menor = item;
  }
  return menor;
}

/** Rooms in one row differ in their centres' heights only by rounding noise, which must not decide their order. */
const alturaDoCentro = ({ centro }: Ambiente) => Math.round(centro[1] * 1e6);

/** The rooms and building outlines of one floor, from its walls' polygons without openings. */
function ambientes(polys: Poligono[], opc: Opcoes = {}) {
  const comodos: Ambiente[] = [];
  const ilhas: Poligono[] = [];
  for (const laco of lacosDe(polys, opc.snap || 0.001, opc.contem)) {
    if (opc.solidos) laco.reverse();
    const medida = medir(laco);
    if (medida.area > 1) comodos.push({ ...medida, furos: [], centro: centroide(laco) });
    else if (medida.area < -1) ilhas.push(laco);
  }

  const contornos: Contorno[] = [];
  const semFuros = comodos.map((comodo) => ({ poly: comodo.poly, area: comodo.area, comodo }));
  for (const ilha of ilhas) {
    const dono = noPonto(semFuros, noAnel(ilha, 0));
    const contorno = medir(ilha.reverse());
    if (dono && contorno.area < dono.area) {
      dono.comodo.furos.push(contorno.poly);
      dono.comodo.area -= contorno.area;
      dono.comodo.perimetro += contorno.perimetro;
    } else contornos.push(contorno);
  }
  comodos.sort((a, b) => alturaDoCentro(a) - alturaDoCentro(b) || a.centro[0] - b.centro[0]);
  return { comodos, contornos };
}

/** A point inside the polygon, for its label. */
function pontoRotulo(poly: Poligono): Par {
  const centro = centroide(poly);
  if (dentro(centro[0], centro[1], poly)) return centro;
  let maior: Par | undefined;
  for (const vao of vaosNaLinha([poly], 1, centro[1])) if (!maior || vao[1] - vao[0] > maior[1] - maior[0]) maior = vao;
  return maior ? [(maior[0] + maior[1]) / 2, centro[1]] : centro;
}

/** The parts of the polygon that the holes leave. */
function subtrair(poly: Poligono, furos: Poligono[]) {
  const contem: Solido = (x, y) => dentro(x, y, poly) && !furos.some((furo) => dentro(x, y, furo));
  return ambientes([poly, ...furos], { solidos: true, contem }).comodos;
}

export const Comodos = { ambientes, noPonto, pontoRotulo, subtrair, dentro, area, perimetro };
