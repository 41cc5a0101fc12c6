import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';

/** A quiet line in place of a list's rows; it stands high, clear of the keyboard. */
export const Vazio = ({ icone, texto }: { icone: NomeIcone; texto: string }) => (
  <Coluna gap="md" centro style={{ padding: spacing['4xl'] }}>
    <Ico name={icone} size={44} color="apagado" />
    <Texto cor="secundario" centro>
      {texto}
    </Texto>
  </Coluna>
);
