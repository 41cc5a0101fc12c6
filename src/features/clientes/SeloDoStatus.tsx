import { STATUS_CLIENTE } from '@/registros/status/clientes';
import { doStatus } from '@/registros/status/tabela';
import { Badge } from '@/ui/widgets/Badge';

export function SeloDoStatus({ status }: { status: string | null }) {
  const visual = doStatus(STATUS_CLIENTE, status);
  return visual ? <Badge size="sm" tom={visual.cor} label={visual.rotulo} /> : null;
}
