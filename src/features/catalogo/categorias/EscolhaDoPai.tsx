import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';

type Props = {
  pais: readonly { id: number; nome: string }[];
  valor: number | null;
  aoMudar: (id: number | null) => void;
};

/** Under which category another one stands, if under any. */
export const EscolhaDoPai = ({ pais, valor, aoMudar }: Props) => (
  <Fileira>
    <Chip label="Categoria principal" selected={valor === null} onPress={() => aoMudar(null)} />
    {pais.map(({ id, nome }) => (
      <Chip key={id} label={nome} selected={id === valor} onPress={() => aoMudar(id === valor ? null : id)} />
    ))}
  </Fileira>
);
