/** The drawing being edited. Every change goes through `alterar` or a gesture: they keep history and read-only mode. */
import type { Andar, Desenho } from '@/engenharia/desenho';
import { abrirDesenho } from '../modelo/documento';
import { emitir } from './eventos';

const MAXIMO_DE_PASSOS = 100;
const MAXIMO_DE_CARACTERES = 30_000_000;

/** A state of the drawing, and the floor on which it was left. */
interface Passo {
  json: string;
  andar: string;
}

let ST = abrirDesenho({ v: 1 }).desenho;
let json = '';
let uidDoAndar = '';
let bloqueado = true;
let estranho = false;
let ver = 0;
let passado: Passo[] = [];
let futuro: Passo[] = [];
let gesto: Gesto | null = null;

export function carregar(guardado: unknown, somenteLeitura: boolean) {
  ({ desenho: ST, estranho } = abrirDesenho(guardado));
  json = JSON.stringify(ST);
  bloqueado = somenteLeitura || estranho;
  uidDoAndar = '';
  passado = [];
  futuro = [];
}

export const desenho = (): Desenho => ST;
/** The drawing without what a finger is still dragging. */
export const desenhoEmJson = () => json;
/** Grows with every completed change. */
export const versao = () => ver;
export const estaBloqueado = () => bloqueado;
/** The drawing holds what this editor would lose, so it can only be looked at. */
export const ehEstranho = () => estranho;
export const emGesto = () => gesto !== null;
export const podeDesfazer = () => !bloqueado && passado.length > 0;
export const podeRefazer = () => !bloqueado && futuro.length > 0;

export const andarAtual = () => (ST.andares.find(({ uid }) => uid === uidDoAndar) ?? ST.andares[0]) as Andar;

export function irParaAndar(uid: string) {
  gesto?.cancelar();
  uidDoAndar = uid;
  emitir('andar');
}

export function destravarEdicao() {
  if (estranho) return;
  bloqueado = false;
  emitir('modo');
}

function registrar(): boolean {
  const novo = JSON.stringify(ST);
  if (novo === json) return false;
  passado.push({ json, andar: andarAtual().uid });
  passado = passado.slice(-Math.max(5, Math.min(MAXIMO_DE_PASSOS, Math.floor(MAXIMO_DE_CARACTERES / novo.length))));
  futuro = [];
  json = novo;
  ver++;
  emitir('mudou');
  return true;
}

let alterando = false;

/**
 * Changes the drawing in place, as one step of the history, and tells whether anything changed. Read-only, `mudar` does
 * not run; when it throws, nothing of it stays. Inside another `alterar` it is a part of that step.
 */
export function alterar(mudar: (andar: Andar, desenho: Desenho) => void): boolean {
  if (bloqueado) return false;
  if (alterando) {
    mudar(andarAtual(), ST);
    return true;
  }
  gesto?.cancelar();
  alterando = true;
  try {
    mudar(andarAtual(), ST);
  } catch (erro) {
    ST = JSON.parse(json);
    throw erro;
  } finally {
    alterando = false;
  }
  return registrar();
}

/** Puts another drawing in place of the whole, as one step. */
export const substituirDesenho = (novo: Desenho) =>
  alterar(() => {
    ST = novo;
  });

export interface Gesto {
  /** Shows the floor as it was at the start, changed by `mudar`. Its records are new each time: find them by uid. */
  mostrar(mudar: (andar: Andar) => void): void;
  concluir(): void;
  cancelar(): void;
}

/** A change of the current floor that follows a finger and ends as one step, or as none. Read-only: null. */
export function comecarGesto(): Gesto | null {
  if (bloqueado) return null;
  gesto?.cancelar();
  const original = andarAtual();
  const indice = ST.andares.indexOf(original);
  const inicio = JSON.stringify(original);
  const este: Gesto = {
    mostrar(mudar) {
      if (gesto !== este) return;
      const andar: Andar = JSON.parse(inicio);
      mudar(andar);
      ST.andares[indice] = andar;
      emitir('arrastando');
    },
    concluir() {
      if (gesto !== este) return;
      gesto = null;
      if (registrar()) return;
      ST.andares[indice] = original;
      emitir('arrastando');
    },
    cancelar() {
      if (gesto !== este) return;
      gesto = null;
      ST.andares[indice] = original;
      emitir('arrastando');
    },
  };
  gesto = este;
  return este;
}

function viajar(de: Passo[], para: Passo[]) {
  gesto?.cancelar();
  const passo = bloqueado ? undefined : de.pop();
  if (!passo) return;
  const andarAnterior = andarAtual().uid;
  para.push({ json, andar: passo.andar });
  json = passo.json;
  ST = JSON.parse(json);
  // The floor of the change comes into view, so that nothing is taken back unseen.
  uidDoAndar = passo.andar;
  ver++;
  emitir('historico');
  if (andarAtual().uid !== andarAnterior) emitir('andar');
  emitir('mudou');
}

export const undo = () => viajar(passado, futuro);
export const redo = () => viajar(futuro, passado);

/** Calculates from the drawing once for each version of it, never from what a finger is still dragging. */
export function porVersao<T>(calcular: (desenho: Desenho) => T): () => T {
  let guardado: { json: string; valor: T } | undefined;
  return () => {
    if (guardado?.json !== json) guardado = { json, valor: calcular(gesto ? JSON.parse(json) : ST) };
    return guardado.valor;
  };
}

const LENTO_MS = 4;

/**
 * Calculates from a floor only when the `assinatura` of what it reads has changed. With `podeEsperar`, a slow
 * calculation keeps its last result for as long as a finger drags.
 */
export function porAndar<T>(assinatura: (andar: Andar) => string, calcular: (andar: Andar) => T, podeEsperar = false) {
  const guardados = new Map<string, { chave: string; valor: T; ms: number }>();
  return (andar: Andar): T => {
    const guardado = guardados.get(andar.uid);
    if (guardado && podeEsperar && gesto && guardado.ms > LENTO_MS) return guardado.valor;
    const chave = assinatura(andar);
    if (guardado?.chave === chave) return guardado.valor;
    const inicio = performance.now();
    const valor = calcular(andar);
    guardados.set(andar.uid, { chave, valor, ms: performance.now() - inicio });
    return valor;
  };
}
