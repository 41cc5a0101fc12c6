import { orcStatus, orcStatusDark, osStatus, osStatusDark } from '@/ui/tema/status';
import { useEscuro } from '@/ui/tema/tema';
import { Badge } from './Badge';

type Props = { type: 'os' | 'orc'; status: string };

/** The status of a service order or of a quote; an unknown one shows its key on grey. */
export function StatusBadge({ type, status }: Props) {
  const [claro, escuro] = type === 'os' ? [osStatus, osStatusDark] : [orcStatus, orcStatusDark];
  const visual = (useEscuro() ? escuro : claro)[status];
  return <Badge label={visual?.label ?? status} bg={visual?.bg} color={visual?.text} />;
}
