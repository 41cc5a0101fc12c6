import { Chip, GrupoDeChips } from './Chip';

type Props = {
  rotulo?: string;
  dica?: string;
  /** Labels by their values; as pairs where the values may be numbers, which an object would sort. */
  opcoes: Readonly<Record<string, string>> | [valor: string, label: string][];
  valor: string | undefined;
  aoMudar: (valor: string) => void;
  disabled?: boolean;
};

/** One of several, as chips. */
export const Opcoes = ({ rotulo, dica, opcoes, valor, aoMudar, disabled }: Props) => (
  <GrupoDeChips rotulo={rotulo} dica={dica}>
    {(Array.isArray(opcoes) ? opcoes : Object.entries(opcoes)).map(([chave, label]) => (
      <Chip key={chave} label={label} selected={chave === valor} disabled={disabled} onPress={() => aoMudar(chave)} />
    ))}
  </GrupoDeChips>
);
