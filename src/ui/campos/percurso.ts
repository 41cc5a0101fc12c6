import { createContext, useContext, useEffect, useRef } from 'react';
import type { TextInput, View } from 'react-native';

/** A field as its form knows it. */
export type Campo = { bloco: View | null; entrada: TextInput | null; comErro: boolean };

export type Percurso = {
  campos: Set<Campo>;
  /** Moves on to the field after this one; after the last, the keyboard closes. */
  avancar: (campo: Campo) => void;
  /** Scrolls to the first faulty field. */
  mostrarErro: () => void;
};

export const PercursoDoFormulario = createContext<Percurso | null>(null);

/** The forms that are mounted, the newest last. */
export const formularios = new Set<Percurso>();

/** After a refused save: brings the first field that shows an error into sight. */
export function irAoPrimeiroErro() {
  // The errors that were just set are drawn first.
  setTimeout(() => {
    const comErro = [...formularios].filter(({ campos }) => [...campos].some((campo) => campo.comErro));
    comErro.at(-1)?.mostrarErro();
  }, 80);
}

/** Makes a field known to the form around it, if there is one. The field fills in `bloco` and `entrada`. */
export function useCampo(comErro: boolean) {
  const percurso = useContext(PercursoDoFormulario);
  const campo = useRef<Campo>({ bloco: null, entrada: null, comErro }).current;
  useEffect(() => {
    campo.comErro = comErro;
    percurso?.campos.add(campo);
    return () => void percurso?.campos.delete(campo);
  }, [percurso, campo, comErro]);
  const bloco = (vista: View | null) => {
    campo.bloco = vista;
  };
  return { campo, bloco, avancar: percurso ? () => percurso.avancar(campo) : undefined };
}

/** The fields in reading order, each with its distance from the top of `conteudo`. */
export async function emOrdem(campos: Iterable<Campo>, conteudo: View) {
  const medir = (campo: Campo) =>
    new Promise<{ campo: Campo; x: number; y: number }[]>((pronto) => {
      if (!campo.bloco) return pronto([]);
      campo.bloco.measureLayout(
        conteudo,
        (x, y, largura) => pronto(largura > 0 ? [{ campo, x, y }] : []),
        () => pronto([]),
      );
    });
  const medidos = await Promise.all([...campos].map(medir));
  return medidos.flat().sort((a, b) => (Math.abs(a.y - b.y) > 16 ? a.y - b.y : a.x - b.x));
}
