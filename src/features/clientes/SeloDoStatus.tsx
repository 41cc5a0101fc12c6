import { Badge } from '@/ui/widgets/Badge';
import { STATUS } from './regras';

export function SeloDoStatus({ status }: { status: string | null }) {
  const visual = STATUS[status ?? ''];
  return visual ? <Badge size="sm" tom={visual.cor} label={visual.rotulo} /> : null;
}
