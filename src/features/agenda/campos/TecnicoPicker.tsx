import { Coluna } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import type { TecnicoAgenda } from '../tecnicos';

type Props = { tecnicos: readonly TecnicoAgenda[]; valor: number | null; onChange: (id: number | null) => void };

/** @param nenhum The first chip, which chooses nobody; so does a tap on the one who is chosen. */
export const FileiraDeTecnicos = ({ tecnicos, valor, onChange, nenhum }: Props & { nenhum: string }) => (
  <Fileira>
    <Chip label={nenhum} selected={valor === null} onPress={() => onChange(null)} />
    {tecnicos.map(({ id, nome, cor, iniciais }) => (
      <Chip
        key={id}
        label={nome}
        cor={cor}
        sinal={<Avatar letras={iniciais} bg={cor} size={20} />}
        selected={id === valor}
        onPress={() => onChange(id === valor ? null : id)}
      />
    ))}
  </Fileira>
);

export const TecnicoPicker = (props: Props) =>
  props.tecnicos.length > 0 && (
    <Coluna>
      <Texto tipo="rotulo">RESPONSÁVEL</Texto>
      <FileiraDeTecnicos {...props} nenhum="Sem responsável" />
    </Coluna>
  );
