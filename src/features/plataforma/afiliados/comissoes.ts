/*
 * Reads affiliate commissions, posts payments and referral reviews, and holds the rules on which
 * commissions may be paid. The same tests for suspicion and waiting feed the badge, the checkbox
 * and the payment batch, so a change to one of them reaches all three.
 */
import { agoraISO } from '@/core/datas';
import { api } from '@/core/session/api';
import type { Cor } from '@/ui/tema/cores';
import { diaEMes } from '@/ui/textos/formatos';
import { lerItens } from '../consultas';
import type { Valor } from './programa';

export type Comissao = {
  id: number;
  afiliado_nome: string;
  empresa_indicada_nome: string;
  mes_do_ciclo: number;
  mes_referencia: string;
  valor_comissao: Valor;
  status: string;
  suspeita_fraude?: boolean | number | null;
  disponivel_em?: string | null;
  id_indicacao?: number | null;
};

export const buscarComissoes = (status: string) => lerItens<Comissao>('/dev/comissoes-afiliado', { status });
export const marcarPagas = (ids: number[]) => api.post('/dev/comissoes-afiliado/marcar-pago-lote', { ids });
export const revisarIndicacao = (id: number, acao: 'liberar' | 'cancelar') =>
  api.post(`/dev/afiliado-indicacoes/${id}/revisar`, { acao });

/**
 * The flag may be a boolean or a number, and counts only while the commission is pending: a paid
 * one that still carries it reads 'Paga'.
 */
export const suspeita = (comissao: Comissao) => comissao.status === 'pendente' && Boolean(comissao.suspeita_fraude);

/** Days are compared in UTC. */
const emEspera = ({ status, disponivel_em }: Comissao) =>
  status === 'pendente' && (disponivel_em ?? '').slice(0, 10) > agoraISO().slice(0, 10);

/**
 * The wait ends on the release day itself, because the date must be strictly later than today to
 * hold a commission back. A missing date holds nothing back.
 */
export const selecionavel = (comissao: Comissao) =>
  comissao.status === 'pendente' && !suspeita(comissao) && !emEspera(comissao);

/**
 * A pending commission can be both suspect and waiting, and suspicion wins because it needs a
 * decision. A status other than 'paga' or 'cancelada' ends as 'Pendente'.
 */
export function seloDaComissao(comissao: Comissao): { label: string; tom: Cor } {
  if (suspeita(comissao)) return { label: 'Suspeita: toque p/ revisar', tom: 'perigo' };
  const dia = comissao.disponivel_em ?? '';
  if (emEspera(comissao)) return { label: `Em espera até ${diaEMes(dia)}`, tom: 'aviso' };
  if (comissao.status === 'paga') return { label: 'Paga', tom: 'sucesso' };
  return comissao.status === 'cancelada' ? { label: 'Cancelada', tom: 'perigo' } : { label: 'Pendente', tom: 'aviso' };
}

/** What is counted, summed and sent: of the marked commissions, those that are listed and may still be paid. */
export function loteDe(listadas: Comissao[], marcadas: number[]) {
  const lote = listadas.filter((comissao) => marcadas.includes(comissao.id) && selecionavel(comissao));
  // Each amount is rounded to whole cents before it is added, which avoids drift: 0.1 and 0.2 give
  // 10 + 20 = 30, so 0.3 and not 0.30000000000000004. Text such as '12.50' counts as 1250, null as
  // 0.
  const centavos = lote.reduce((soma, { valor_comissao }) => soma + Math.round(Number(valor_comissao) * 100), 0);
  return { ids: lote.map(({ id }) => id), total: centavos / 100 };
}
