import { agoraISO } from '@/core/datas';
import { api } from '@/core/session/api';

// Only the service knows whether a quote was paid.

export const MEIOS_DE_PAGAMENTO = [
  { chave: 'pix', rotulo: 'Pix', icone: 'qrcode' },
  { chave: 'dinheiro', rotulo: 'Dinheiro', icone: 'cash' },
  { chave: 'cartao', rotulo: 'Cartão', icone: 'credit-card-outline' },
  { chave: 'transferencia', rotulo: 'Transferência', icone: 'bank-transfer' },
  { chave: 'boleto', rotulo: 'Boleto', icone: 'barcode' },
  { chave: 'outro', rotulo: 'Outro', icone: 'dots-horizontal' },
] as const;

export const rotuloDoMeio = (meio: string | null) =>
  MEIOS_DE_PAGAMENTO.find(({ chave }) => chave === meio)?.rotulo ?? meio ?? '';

export type Pagamento = { pago: boolean; meio: string | null; em: string | null };

export const NAO_PAGO: Pagamento = { pago: false, meio: null, em: null };

export async function lerPagamento(serverId: number): Promise<Pagamento> {
  const { data } = await api.get<Partial<Pagamento>>(`/orcamentos/${serverId}/pagamento/status`);
  return { pago: Boolean(data.pago), meio: data.meio ?? null, em: data.em ?? null };
}

export async function registrarPagamento(serverId: number, meio: string): Promise<Pagamento> {
  await api.post(`/orcamentos/${serverId}/pagamento/marcar`, { meio });
  return { pago: true, meio, em: agoraISO() };
}

export async function desfazerPagamento(serverId: number): Promise<Pagamento> {
  await api.post(`/orcamentos/${serverId}/pagamento/desfazer`);
  return NAO_PAGO;
}
