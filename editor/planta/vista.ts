/** Which part of the plan the screen shows. */
import type { Ponto } from '@/engenharia/desenho';
import { type Caixa, centroDe, limitar } from '../modelo/plano';

const ZOOM = { minimo: 0.02, maximo: 8, aoEnquadrar: 1.1 };
const DESLIZE_MS = 220;

/** A plan point p stands at p × `escala` + (x, y) on the screen. */
export const vista = { x: 0, y: 0, escala: 0.5 };

export const paraTela = (p: Ponto): Ponto => ({ x: p.x * vista.escala + vista.x, y: p.y * vista.escala + vista.y });
export const paraPlanta = (p: Ponto): Ponto => ({
  x: (p.x - vista.x) / vista.escala,
  y: (p.y - vista.y) / vista.escala,
});
/** So many points of the screen, in centimetres. */
export const emCm = (pontos: number) => pontos / vista.escala;

let pintar = () => {};
let pedido = 0;
let deslize = 0;
/** the view from before a sheet pushed it aside, for as long as nothing else has moved it */
let anterior: typeof vista | null = null;

export function pintarCom(pintor: () => void) {
  pintar = pintor;
}

/** Paints the plan again, once, before the next frame. */
export function draw() {
  if (pedido) return;
  pedido = requestAnimationFrame(() => {
    pedido = 0;
    pintar();
  });
}

/** The part of the screen that no bar and no open sheet covers. */
export function areaLivre(): Caixa {
  const de = (id: string) => document.getElementById(id) as HTMLElement;
  const entradas = de('entradas');
  const area = {
    x0: 0,
    y0: Math.max(88, entradas.offsetTop + entradas.offsetHeight),
    x1: de('hint').offsetWidth,
    y1: de('hint').offsetTop,
  };
  for (const folha of Array.from(document.querySelectorAll<HTMLElement>('.sheet.on'))) {
    if (folha.id === 'sh-objetos' && folha.offsetLeft > 0) area.x1 = Math.min(area.x1, folha.offsetLeft);
    else area.y1 = Math.min(area.y1, folha.offsetTop);
  }
  return area;
}

function posicionar(daPlanta: Ponto, naTela: Ponto, zoom: number) {
  cancelAnimationFrame(deslize);
  vista.escala = limitar(zoom, ZOOM.minimo, ZOOM.maximo);
  vista.x = naTela.x - daPlanta.x * vista.escala;
  vista.y = naTela.y - daPlanta.y * vista.escala;
  draw();
}

/** Puts a plan point under a point of the screen, at a zoom. */
export function fixar(daPlanta: Ponto, naTela: Ponto, zoom: number) {
  anterior = null;
  posicionar(daPlanta, naTela, zoom);
}

function deslizar(daPlanta: Ponto, naTela: Ponto, zoom: number) {
  anterior = null;
  const de = paraTela(daPlanta);
  const zoomInicial = vista.escala;
  const inicio = performance.now();
  const passo = () => {
    const t = 1 - (1 - Math.min(1, (performance.now() - inicio) / DESLIZE_MS)) ** 3;
    const p = { x: de.x + (naTela.x - de.x) * t, y: de.y + (naTela.y - de.y) * t };
    posicionar(daPlanta, p, zoomInicial * (zoom / zoomInicial) ** t);
    if (t < 1) deslize = requestAnimationFrame(passo);
  };
  passo();
}

export function enquadrar(caixa: Caixa, { deUmaVez = false, zoomMaximo = ZOOM.aoEnquadrar } = {}) {
  const area = areaLivre();
  const caber = (livre: number, medida: number) => Math.max(40, livre - 56) / Math.max(1, medida);
  const zoom = Math.min(
    zoomMaximo,
    caber(area.x1 - area.x0, caixa.x1 - caixa.x0),
    caber(area.y1 - area.y0, caixa.y1 - caixa.y0),
  );
  (deUmaVez ? fixar : deslizar)(centroDe(caixa), centroDe(area), Math.max(zoom, ZOOM.minimo));
}

/** Brings a box into view when it is not, without coming closer. */
export function revelar(caixa: Caixa) {
  const area = areaLivre();
  const [a, b] = [paraTela({ x: caixa.x0, y: caixa.y0 }), paraTela({ x: caixa.x1, y: caixa.y1 })];
  if (a.x < area.x0 || a.y < area.y0 || b.x > area.x1 || b.y > area.y1) enquadrar(caixa, { zoomMaximo: vista.escala });
}

export const centroDaVista = () => paraPlanta(centroDe(areaLivre()));

/** Reveals a box beside a sheet, until `devolverVista`. */
export function revelarPorEnquanto(caixa: Caixa) {
  const antes = anterior ?? { ...vista };
  revelar(caixa);
  anterior = antes;
}

export function devolverVista() {
  if (anterior) deslizar({ x: 0, y: 0 }, anterior, anterior.escala);
}
