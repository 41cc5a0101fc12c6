import { useCallback, useState } from 'react';
import { irAoPrimeiroErro } from './percurso';

type CampoDeTexto<T> = { [C in keyof T]: string extends T[C] ? C : never }[keyof T];

type Queixas<T> = { [C in keyof T]?: string | false | null };

/**
 * What a form holds, and what it held when it opened (`aoAbrir`): a save changes only what differs. Its parts can take all
 * of it: `<Contato {...form} />`.
 */
export function useFormulario<T extends object>(inicio: T | (() => T)) {
  const [aoAbrir] = useState(inicio);
  const [dados, setDados] = useState(aoAbrir);
  const mudar = useCallback(
    (mudancas: Partial<T> | ((antes: T) => Partial<T>)) =>
      setDados((antes) => ({ ...antes, ...(typeof mudancas === 'function' ? mudancas(antes) : mudancas) })),
    [],
  );
  // A complaint holds for the value that was refused: it goes as soon as the field changes.
  const [recusa, setRecusa] = useState<{ dados: T; queixas: Queixas<T> }>();
  const erroDe = (nome: keyof T): string | undefined => {
    const queixa = recusa?.queixas[nome];
    return queixa && typeof queixa === 'string' && recusa.dados[nome] === dados[nome] ? queixa : undefined;
  };
  /** Marks the fields that have a complaint and scrolls to the first. True when there is none. */
  const conferir = (queixas: Queixas<T>) => {
    setRecusa({ dados, queixas });
    const certo = !Object.values(queixas).some(Boolean);
    if (!certo) irAoPrimeiroErro();
    return certo;
  };
  /** Ties a text field to the form: `<Input {...campo('cep', 'CEP', maskCEP)} />`. */
  const campo = (nome: CampoDeTexto<T>, label: string, formatar = (texto: string) => texto) => ({
    label,
    value: String(dados[nome]),
    ...(erroDe(nome) ? { error: erroDe(nome) } : null),
    onChangeText: (texto: string) => mudar((antes) => ({ ...antes, [nome]: formatar(texto) })),
  });
  /** Not after a change that was taken back. */
  const alterado = (Object.keys(dados) as (keyof T)[]).some((nome) => dados[nome] !== aoAbrir[nome]);
  return { dados, aoAbrir, alterado, mudar, campo, conferir, erroDe };
}

export type EstadoDoFormulario<T extends object> = ReturnType<typeof useFormulario<T>>;
