import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';

type Props<V> = {
  rotulo?: string;
  dica?: string;
  opcoes: readonly { rotulo: string; valor: V; cor?: string }[];
  /** A value that is not among the choices marks none. */
  valor: V | null | undefined;
  aoMudar: (valor: V) => void;
  disabled?: boolean;
};

/** One of several, as chips. */
export const Opcoes = <V extends string | number | null>({ opcoes, valor, aoMudar, disabled, ...grupo }: Props<V>) => (
  <GrupoDeChips {...grupo}>
    {opcoes.map((opcao) => (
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
