import { Texto } from '@/ui/widgets/Texto';
import { senhaSegura } from './senhaSegura';

type Props = { senha: string; confirmacao: string };

/** What a new password needs; a warning once it is typed to its end and may be refused. */
export const DicaDaSenha = ({ senha, confirmacao }: Props) =>
  confirmacao === '' || senhaSegura(senha) ? (
    <Texto tipo="legenda">Uma senha segura tem 8 caracteres ou mais, com letras e números.</Texto>
  ) : (
    <Texto tipo="legenda" cor="aviso" anuncia>
      Esta senha pode ser recusada. Use 8 caracteres ou mais, com letras e números.
    </Texto>
  );
