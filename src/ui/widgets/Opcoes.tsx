import { Chip, GrupoDeChips } from './Chip';
import type { NomeIcone } from './Ico';

type Opcao<V> = { key: V; label: string; icone?: NomeIcone; cor?: string };
type Lista<V> = readonly (Opcao<V> | readonly [valor: V, label: string])[];

type Props<V> = {
  rotulo?: string;
  dica?: string;
  /** Labels by their values; as a list where the values may be numbers, which an object would sort. */
  opcoes: Readonly<Record<string, string>> | Lista<V>;
  /** A value that is not among the choices marks none. */
  valor: string | number | null | undefined;
  aoMudar: (valor: NoInfer<V>) => void;
  disabled?: boolean;
};

function emLista<V>(opcoes: Props<V>['opcoes']): Opcao<V>[] {
  const lista = (Array.isArray(opcoes) ? opcoes : Object.entries(opcoes)) as Lista<V>;
  return lista.map((opcao) => ('key' in opcao ? opcao : { key: opcao[0], label: opcao[1] }));
}

/** One of several, as chips. */
export const Opcoes = <V extends string | number | null = string>({
  opcoes,
  valor,
  aoMudar,
  disabled,
  ...grupo
}: Props<V>) => (
  <GrupoDeChips {...grupo}>
    {emLista(opcoes).map(({ key, label, icone, cor }) => (
      <Chip
        key={String(key)}
        label={label}
        icone={icone}
        cor={cor}
        selected={key === valor}
        disabled={disabled}
        onPress={() => aoMudar(key)}
      />
    ))}
  </GrupoDeChips>
);
