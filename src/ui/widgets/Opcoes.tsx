import { Chip, GrupoDeChips } from './Chip';

type Opcao<V> = { valor: V; rotulo: string; cor?: string };
type Lista<V> = readonly (Opcao<V> | readonly [valor: V, label: string])[];

type Props<V> = {
  rotulo?: string;
  dica?: string;
  /** Labels by their values; as a list where the values may be numbers, which an object would sort. */
  opcoes: Readonly<Record<string, string>> | Lista<V>;
  /** A value that is not among the choices marks none. */
  valor: NoInfer<V> | null | undefined;
  aoMudar: (valor: NoInfer<V>) => void;
  disabled?: boolean;
};

function emLista<V>(opcoes: Props<V>['opcoes']): Opcao<V>[] {
  const lista = (Array.isArray(opcoes) ? opcoes : Object.entries(opcoes)) as Lista<V>;
  return lista.map((opcao) => ('valor' in opcao ? opcao : { valor: opcao[0], rotulo: opcao[1] }));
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
    {emLista(opcoes).map((opcao) => (
      <Chip
        key={String(opcao.valor)}
        label={opcao.rotulo}
        cor={opcao.cor}
        selected={opcao.valor === valor}
        disabled={disabled}
        onPress={() => aoMudar(opcao.valor)}
      />
    ))}
  </GrupoDeChips>
);
