import { useEscuro } from '@/ui/tema/tema';
import { Badge } from '@/ui/widgets/Badge';
import { aparenciaDoStatus } from './regras';

/** It shows the status as it is stored. */
export function SeloDoStatus({ status }: { status: string }) {
  const { bg, cor, icone } = aparenciaDoStatus(status);
  return <Badge size="sm" label={status} icone={icone} bg={bg} color={cor} tom={useEscuro() ? cor : undefined} />;
}
