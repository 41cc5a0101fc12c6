import { Badge } from '@/ui/widgets/Badge';
import { SELO_CONFIG, seloDe } from '../selos';

/** The pill beside a name. A newcomer has none, except where `sempre` asks for it. */
export function Selo({ selo, sempre }: { selo?: string | null; sempre?: boolean }) {
  const nivel = seloDe(selo);
  return sempre || nivel !== SELO_CONFIG.novato ? <Badge size="sm" label={nivel.label} tom={nivel.color} /> : null;
}
