import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import { motivoDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { ehAprovado } from '@/registros/status/orcamentos';
import { useAcao } from '@/ui/tela/useAcao';
import type { Formulario } from '../formulario';
import type { Editor, Estado } from './editor';
import { Recusa, recusaDeAprovado } from './orcamento';

export const EditorAberto = createContext<Editor | null>(null);

export function useEditor(): Editor {
  const editor = useContext(EditorAberto);
  if (!editor) throw new Error('No quote is open here.');
  return editor;
}

/** A slice of the open quote: the component is drawn again only when that changes. */
export const useEstado = <T>(fatia: (estado: Estado) => T) => useStore(useEditor().loja, fatia);

export function useValor<Campo extends keyof Formulario>(campo: Campo) {
  const { mudar } = useEditor();
  const valor = useEstado(({ form }) => form[campo]);
  return [valor, (novo: Formulario[Campo]) => mudar({ [campo]: novo })] as const;
}

/** Tells a refusal under its own title, and any other failure by its message; `fixa` takes that message's place. */
export function contarFalha(erro: unknown, { padrao = 'Não foi possível salvar.', fixa = '' } = {}) {
  if (erro instanceof Recusa) alertar(erro.titulo, erro.message);
  else alertar('Erro', fixa || motivoDaFalha(erro, padrao));
}

/** `useAcao` for what the editor may refuse. */
export const useGravacao = <Argumentos extends unknown[] = []>(
  tarefa: (...argumentos: Argumentos) => unknown,
  frases?: Parameters<typeof contarFalha>[1],
) => useAcao(tarefa, { aoFalhar: (erro) => contarFalha(erro, frases) });

/** Runs what would open a sheet, unless the quote is approved: nobody should type what cannot be stored. */
export function seEditavel({ loja }: Editor, abrir: () => void) {
  if (ehAprovado(loja.getState().orcamento.status)) contarFalha(recusaDeAprovado());
  else abrir();
}
