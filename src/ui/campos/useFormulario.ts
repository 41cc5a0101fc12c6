import { useCallback, useState } from 'react';

type CampoDeTexto<T> = { [C in keyof T]: string extends T[C] ? C : never }[keyof T];

/** What a form holds. Its parts can take all of it: `<Contato {...form} />`. */
export function useFormulario<T extends object>(inicio: T | (() => T)) {
  const [dados, setDados] = useState(inicio);
  const mudar = useCallback(
    (mudancas: Partial<T> | ((antes: T) => Partial<T>)) =>
      setDados((antes) => ({ ...antes, ...(typeof mudancas === 'function' ? mudancas(antes) : mudancas) })),
    [],
  );
  /** Ties a text field to the form: `<Input {...campo('cep', 'CEP', maskCEP)} />`. */
  const campo = (nome: CampoDeTexto<T>, label: string, formatar = (texto: string) => texto) => ({
    label,
    value: String(dados[nome]),
    onChangeText: (texto: string) => mudar((antes) => ({ ...antes, [nome]: formatar(texto) })),
  });
  return { dados, mudar, campo };
}

export type EstadoDoFormulario<T extends object> = ReturnType<typeof useFormulario<T>>;
