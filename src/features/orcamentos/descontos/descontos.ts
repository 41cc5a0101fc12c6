import { arredondar, comVirgula } from '@/core/numeros';
import { api } from '@/core/session/api';

// Requests for a discount beyond a seller's limit. They live at the service alone.

export type PedidoDeDesconto = {
  id: number;
  numero: string | null;
  cliente_nome: string | null;
  desconto_pct_solicitado: unknown;
  total: unknown;
  usuario_nome: string | null;
  created_at: string | null;
};

export type Decisao = 'aprovar' | 'rejeitar';

const ENDERECO = '/orcamentos/aprovacoes-desconto';

export async function lerPedidosDeDesconto() {
  const { data } = await api.get<{ pendencias?: PedidoDeDesconto[]; total?: unknown }>(ENDERECO);
  return { pendencias: data.pendencias ?? [], total: Number(data.total) || 0 };
}

export const decidirDesconto = (id: number, decisao: Decisao) => api.post(`${ENDERECO}/${id}/${decisao}`);

/** "12,5%". */
export function percentual(valor: unknown) {
  const numero = Number(valor);
  return Number.isFinite(numero) ? `${comVirgula(arredondar(numero))}%` : '—';
}
