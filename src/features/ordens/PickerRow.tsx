import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';

type Props<K> = {
  rotulo: string;
  opcoes: readonly { key: K; label: string; cor?: string }[];
  valor: string;
  aoMudar: (key: K) => void;
};

/** One of a list, as chips beneath their name. */
export const PickerRow = <K extends string>({ rotulo, opcoes, valor, aoMudar }: Props<K>) => (
  <GrupoDeChips rotulo={rotulo}>
    {opcoes.map(({ key, label, cor }) => (
      <Chip key={key} label={label} cor={cor} selected={key === valor} onPress={() => aoMudar(key)} />
    ))}
  </GrupoDeChips>
);
