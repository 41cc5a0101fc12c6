import { create } from 'zustand';
import type { Botao } from '@/platform/alertas.tipos';

type Pergunta = { titulo: string; texto: string; botoes: Botao[]; imagem?: string };

/** The open questions; the last one is on top. `Perguntas` shows them. */
export const usePerguntas = create<{ abertas: Pergunta[] }>(() => ({ abertas: [] }));

/**
 * A question with any number of answers, from anywhere in the app; `alertar` holds three. A tap outside and the back
 * action count as the button of the style "cancelar"; without one, an answer is required. `imagem` is the address of
 * the picture that it is about.
 */
export function escolher(titulo: string, texto: string, botoes: Botao[], imagem?: string) {
  usePerguntas.setState(({ abertas }) => ({ abertas: [...abertas, { titulo, texto, botoes, imagem }] }));
}

export function responder(pergunta: Pergunta, botao: Botao) {
  usePerguntas.setState(({ abertas }) => ({ abertas: abertas.filter((outra) => outra !== pergunta) }));
  botao.aoPressionar?.();
}
