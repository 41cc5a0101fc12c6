import { api } from '@/core/session/api';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { linkWhatsApp } from '@/ui/textos/links';

export type LinhaAReceber = {
  id_orcamento: number;
  cliente_nome?: string | null;
  numero?: string | null;
  total: number;
  dias: number;
  faixa: string;
  tel?: string | null;
  mensagem?: string | null;
};

export type AReceber = { linhas: LinhaAReceber[]; faixas?: Record<string, { total: number; qtd: number } | undefined> };

/** Nothing where nobody owes, and without signal. */
export async function carregarAReceber(): Promise<AReceber | null> {
  const resposta = await api.get<AReceber>('/financeiro/a-receber', { timeout: 12_000 }).catch(() => null);
  return Array.isArray(resposta?.data?.linhas) && resposta.data.linhas.length > 0 ? resposta.data : null;
}

export const cobrar = ({ tel, mensagem }: LinhaAReceber) =>
  tentarAbrirLink(linkWhatsApp(tel ?? '', mensagem ?? undefined)).catch(() =>
    alertar('Não foi possível abrir o WhatsApp'),
  );
