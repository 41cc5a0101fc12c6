import { agrupar } from '@/core/listas';
import type { StatusDoOrcamento } from '@/registros/status/orcamentos';
import { doStatus } from '@/registros/status/tabela';
import { contem } from '@/ui/textos/semAcento';

export const ETAPAS = [
  { key: 'rascunho', label: 'Rascunho', icon: 'note-edit-outline', cor: '#94a3b8' },
  { key: 'aberto', label: 'Aberto', icon: 'email-outline', cor: '#3b82f6' },
  { key: 'aprovado', label: 'Aprovado', icon: 'check-circle-outline', cor: '#22c55e' },
  { key: 'em_execucao', label: 'Em execução', icon: 'wrench-outline', cor: '#f97316' },
  { key: 'concluido', label: 'Concluído', icon: 'flag-checkered', cor: '#0891b2' },
  { key: 'faturado', label: 'Faturado', icon: 'receipt-text', cor: '#059669' },
  { key: 'perdido', label: 'Perdido', icon: 'close-circle-outline', cor: '#dc2626' },
] as const;

export type Etapa = (typeof ETAPAS)[number]['key'];

const GANHAS: readonly Etapa[] = ['aprovado', 'em_execucao', 'concluido', 'faturado'];
export const LINHAS_POR_CAIXA = 5;
const TAXA_PADRAO = 30;
const DECIDIDOS_PARA_TAXA_PROPRIA = 5;

/** A quote with what names it. */
export type Lead = {
  id: number;
  server_id: number | null;
  numero: string | null;
  status: string;
  cliente_id: number | null;
  cliente_nome: string;
  total: number;
  motivo_perda: string | null;
  origem_lead: string | null;
  criado_em: string | null;
  validade_dias: number | null;
  /** Of its validity. */
  ultimo_dia: string | null;
  has_os: number;
  has_recibo: number;
  has_contrato: number;
  os_status: string | null;
};

/** The stage to which a quote's state alone leads. Only the commonest word for an approval or a refusal counts. */
const ETAPA_DO_STATUS: Readonly<Record<StatusDoOrcamento | 'aberto', Etapa>> = {
  rascunho: 'rascunho',
  aberto: 'aberto',
  enviado: 'aberto',
  aguardando_aprovacao: 'aberto',
  aguardando: 'aberto',
  aprovado: 'aprovado',
  aceito: 'rascunho',
  reprovado: 'perdido',
  rejeitado: 'rascunho',
  recusado: 'perdido',
  cancelado: 'perdido',
  vencido: 'rascunho',
  expirado: 'rascunho',
};

export function calcStage({ status, motivo_perda, has_recibo, has_os, os_status }: Lead): Etapa {
  const etapa = doStatus(ETAPA_DO_STATUS, status) ?? 'rascunho';
  if (motivo_perda || etapa === 'perdido') return 'perdido';
  if (has_recibo) return 'faturado';
  if (has_os && os_status !== 'cancelada') return os_status === 'concluida' ? 'concluido' : 'em_execucao';
  return etapa;
}

export const naEtapa = (leads: readonly Lead[], ...etapas: readonly Etapa[]) =>
  leads.filter((lead) => etapas.includes(calcStage(lead)));

const somar = (leads: readonly Lead[]) => leads.reduce((soma, { total }) => soma + total, 0);
const porCento = (parte: number, todo: number) => Math.round((parte / todo) * 100);

export function metricas(leads: readonly Lead[]) {
  const faturados = naEtapa(leads, 'faturado');
  return { leads: leads.length, conversao: porCento(faturados.length, leads.length || 1), faturado: somar(faturados) };
}

/** What is won, and what the open quotes will bring at the company's closing rate. */
export function prever(leads: readonly Lead[]) {
  const ganhos = naEtapa(leads, ...GANHAS);
  const abertos = naEtapa(leads, 'aberto');
  const decididos = ganhos.length + naEtapa(leads, 'perdido').length;
  const propria = decididos >= DECIDIDOS_PARA_TAXA_PROPRIA;
  const taxa = propria ? porCento(ganhos.length, decididos) : TAXA_PADRAO;
  const fechado = somar(ganhos);
  const aberto = somar(abertos);
  const previsto = Math.round(aberto * taxa) / 100;
  return { fechado, aberto, qAberto: abertos.length, taxa, propria, previsto, total: fechado + previsto };
}

/** In the order of the stages, which decides between equals. */
const emGrupos = (leads: readonly Lead[], nomeDe: (lead: Lead) => string) => [
  ...agrupar(
    ETAPAS.flatMap(({ key }) => naEtapa(leads, key)),
    nomeDe,
  ),
];

export const origensDe = (leads: readonly Lead[]) =>
  emGrupos(leads, ({ origem_lead }) => origem_lead?.trim() || 'Sem origem')
    .map(([origem, seus]) => {
      const ganhos = naEtapa(seus, ...GANHAS).length;
      const perdidos = naEtapa(seus, 'perdido').length;
      const taxa = ganhos + perdidos > 0 ? porCento(ganhos, ganhos + perdidos) : null;
      return { origem, leads: seus.length, ganhos, perdidos, taxa };
    })
    .sort((a, b) => b.ganhos - a.ganhos || b.leads - a.leads);

export const perdasDe = (leads: readonly Lead[]) =>
  emGrupos(naEtapa(leads, 'perdido'), ({ motivo_perda }) => motivo_perda?.trim() || 'Sem motivo informado')
    .map(([motivo, seus]) => ({ motivo, qtd: seus.length, valor: somar(seus) }))
    .sort((a, b) => b.qtd - a.qtd || b.valor - a.valor);

export const combina = ({ cliente_nome, numero }: Lead, busca: string) =>
  !busca.trim() || [cliente_nome, numero].some((texto) => contem(texto, busca));
