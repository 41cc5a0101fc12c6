import { useCallback, useState } from 'react';
import type { DadosDoCliente } from '../formulario';

type Mudancas = Partial<DadosDoCliente>;
type CampoDeTexto = { [C in keyof DadosDoCliente]: string extends DadosDoCliente[C] ? C : never }[keyof DadosDoCliente];

/** The state of a client's form. Its parts take all of it: `<Contato {...form} />`. */
export function useDadosDoCliente(inicio: () => DadosDoCliente) {
  const [dados, setDados] = useState(inicio);
  const mudar = useCallback(
    (mudancas: Mudancas | ((antes: DadosDoCliente) => Mudancas)) =>
      setDados((antes) => ({ ...antes, ...(typeof mudancas === 'function' ? mudancas(antes) : mudancas) })),
    [],
  );
  /** Ties a text field to the form: `<Input {...campo('bairro', 'Bairro')} />`. */
  const campo = (nome: CampoDeTexto, label: string) => ({
    label,
    value: dados[nome],
    onChangeText: (texto: string) => mudar({ [nome]: texto }),
  });
  return { dados, mudar, campo };
}

export type FormDoCliente = ReturnType<typeof useDadosDoCliente>;
