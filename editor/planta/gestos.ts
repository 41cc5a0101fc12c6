/** Fingers and the mouse on the plan: one works with the tool or pans, two move and zoom. */
import type { Ponto } from '@/engenharia/desenho';
import { type Arrasto, ferramentaAtiva } from '../ferramentas/ferramenta';
import { distancia, entre } from '../modelo/plano';
import { esquecerEncaixe } from './encaixe';
import { draw, fixar, paraPlanta, vista } from './vista';

const TREMOR = 7;
const TOQUE_LONGO_MS = 450;

/** What a finger does that comes down on some control. Points are of the plan. */
export interface Destino {
  tocar?(p: Ponto): void;
  /** Nothing pans the plan. */
  arrastar?(inicio: Ponto): Arrasto | null;
  segurar?(inicio: Ponto): Arrasto | null;
}

type Fase =
  | { nome: 'toque'; inicio: Ponto; destino: Destino; espera: ReturnType<typeof setTimeout> }
  | { nome: 'arrasto'; arrasto: Arrasto }
  | { nome: 'vista'; ancora: Ponto; zoom: number; abertura: number };

const dedos = new Map<number, Ponto>();
let fase: Fase | null = null;

const lugar = (e: MouseEvent): Ponto => ({ x: e.clientX, y: e.clientY });

function pegada() {
  const [a = { x: 0, y: 0 }, b = a] = dedos.values();
  return { centro: entre(a, b), abertura: distancia(a, b) };
}

function mudarFase(nova: Fase | null) {
  if (fase?.nome === 'toque') clearTimeout(fase.espera);
  if (nova?.nome !== 'arrasto') esquecerEncaixe();
  fase = nova;
  draw();
}

function moverVista(centro = pegada().centro) {
  if (fase?.nome === 'arrasto') fase.arrasto.cancelar();
  mudarFase({ nome: 'vista', ancora: paraPlanta(centro), zoom: vista.escala, abertura: pegada().abertura });
}

export const dedoNaPlanta = () => fase !== null && fase.nome !== 'toque';

function pressionar(e: PointerEvent, destino: Destino) {
  // A first finger: whatever is remembered of others was never told to have lifted.
  if (e.isPrimary) dedos.clear();
  dedos.set(e.pointerId, lugar(e));
  if (dedos.size > 1 || e.button > 0) return moverVista();
  if (fase?.nome === 'arrasto') fase.arrasto.cancelar();
  const espera = setTimeout(() => {
    const arrasto = destino.segurar?.(paraPlanta(lugar(e)));
    if (arrasto) mudarFase({ nome: 'arrasto', arrasto });
  }, TOQUE_LONGO_MS);
  mudarFase({ nome: 'toque', inicio: lugar(e), destino, espera });
}

function mover(e: PointerEvent) {
  if (!dedos.has(e.pointerId)) return;
  dedos.set(e.pointerId, lugar(e));
  if (fase?.nome === 'toque') {
    if (distancia(fase.inicio, lugar(e)) < TREMOR) return;
    const arrasto = fase.destino.arrastar?.(paraPlanta(fase.inicio));
    if (arrasto) mudarFase({ nome: 'arrasto', arrasto });
    else moverVista(fase.inicio);
  }
  if (fase?.nome === 'arrasto') {
    esquecerEncaixe();
    fase.arrasto.mover(paraPlanta(lugar(e)));
    draw();
  } else if (fase?.nome === 'vista') {
    const { centro, abertura } = pegada();
    fixar(fase.ancora, centro, fase.abertura > 0 ? (fase.zoom * abertura) / fase.abertura : fase.zoom);
  }
}

function levantar(e: PointerEvent) {
  if (!dedos.delete(e.pointerId)) return;
  if (dedos.size > 0) return moverVista();
  const terminada = fase;
  mudarFase(null);
  if (terminada?.nome === 'arrasto') terminada.arrasto[e.type === 'pointerup' ? 'soltar' : 'cancelar']();
  if (terminada?.nome === 'toque' && e.type === 'pointerup') terminada.destino.tocar?.(paraPlanta(terminada.inicio));
  esquecerEncaixe();
}

/** Lets a control start gestures that go on anywhere on the page. */
export function receberGestos(el: HTMLElement, destino: () => Destino) {
  el.addEventListener('pointerdown', (e) => {
    // A field that is being typed in gives its value before the finger changes anything.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    pressionar(e, destino());
  });
  // The click that follows a tap would land on whatever the tap has just brought up.
  el.addEventListener('touchend', (e) => e.cancelable && e.preventDefault());
  el.addEventListener('contextmenu', (e) => e.preventDefault());
}

export function instalarGestos(cv: HTMLCanvasElement) {
  receberGestos(cv, ferramentaAtiva);
  addEventListener('pointermove', mover);
  addEventListener('pointerup', levantar);
  addEventListener('pointercancel', levantar);
  cv.addEventListener('pointermove', (e) => {
    if (dedos.size > 0 || !ferramentaAtiva().apontar) return;
    ferramentaAtiva().apontar?.(paraPlanta(lugar(e)));
    draw();
  });
  const rolar = (e: WheelEvent) => {
    e.preventDefault();
    fixar(paraPlanta(lugar(e)), lugar(e), vista.escala * Math.exp(-e.deltaY / (e.ctrlKey ? 100 : 500)));
  };
  cv.addEventListener('wheel', rolar, { passive: false });
}
