import { useEscuro } from '@/ui/tema/tema';
import { Badge } from '@/ui/widgets/Badge';
import type { Garantia } from '../garantias';
import { diasRestantes, statusCor } from '../regras';

/** How urgent an end is: the days left, and the colour for shapes and for text. */
export function usePrazo(fim: string | null) {
  const escuro = useEscuro();
  const dias = diasRestantes(fim);
  const { cor, ...textos } = statusCor(dias);
  return { dias, vencida: dias !== null && dias < 0, cor, corTexto: escuro ? textos.escuro : textos.claro };
}

export function SeloDaGarantia({ garantia }: { garantia: Garantia }) {
  const { vencida, cor, corTexto } = usePrazo(garantia.data_fim);
  const texto = vencida ? 'VENCIDA' : (garantia.status ?? '').toUpperCase();
  return <Badge size="sm" label={texto} bg={`${cor}26`} color={corTexto} />;
}

export const ehServico = ({ tipo }: { tipo: string | null }) => tipo === 'servico';
