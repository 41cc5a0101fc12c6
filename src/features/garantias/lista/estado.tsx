import { diasRestantes } from '@/core/datas';
import { Badge } from '@/ui/widgets/Badge';
import type { Garantia } from '../garantias';
import { statusCor } from '../regras';

/** How urgent an end is: the days left, and its colour. */
export function prazoDe(fim: string | null) {
  const dias = diasRestantes(fim);
  return { dias, vencida: dias !== null && dias < 0, cor: statusCor(dias).cor };
}

export function SeloDaGarantia({ garantia }: { garantia: Garantia }) {
  const { vencida, cor } = prazoDe(garantia.data_fim);
  const texto = vencida ? 'VENCIDA' : (garantia.status ?? '').toUpperCase();
  return <Badge size="sm" label={texto} tom={cor} />;
}

export const ehServico = ({ tipo }: { tipo: string | null }) => tipo === 'servico';
