/*
 * Reads an affiliate's dashboard, materials, referrals and ranking, and turns amounts and referral
 * phases into display text. Each reader unwraps one named field of the reply, and the two that
 * give lists pass it through exigirLista first.
 */
import { exigirLista } from '@/core/session/api';
import type { Cor } from '@/ui/tema/cores';
import { ler } from '../consultas';
import { daTabela } from '../formatos';

/** A number, which the service may have written as text. */
export type Valor = number | string | null | undefined;

/** The programme's amounts: "R$ 1234.50". */
export const reais = (valor: Valor) => `R$ ${(Number(valor) || 0).toFixed(2)}`;

/**
 * The three counters are plain numbers, but the Valor fields may arrive as text or null, so
 * convert them before doing arithmetic.
 */
type Painel = { tier_nome?: string | null } & Record<'cliques' | 'cadastros' | 'conversoes', number> &
  Record<'pct_atual' | 'ganhos_mes' | 'proximo_pagamento' | 'em_espera' | 'pagantes' | 'acumulado', Valor>;

type Materiais = { codigo_cupom: string; link: string; textos: string[] };

type Indicacao = {
  id: number;
  empresa_nome: string;
  data_signup: string;
  origem?: string | null;
  fase?: string | null;
  status?: string | null;
  total_gerado: Valor;
};

type Colocado = { nome: string; sou_eu: boolean | number; total_indicacoes_convertidas: number };

export const buscarPainel = async () => (await ler<{ dashboard: Painel }>('/afiliado/dashboard')).dashboard;
export const buscarMateriais = async () => (await ler<{ materiais: Materiais }>('/afiliado/materiais')).materiais;
/**
 * The field is optional in the reply's type, so exigirLista sees it before callers treat it as a
 * list.
 */
export const buscarIndicacoes = async () =>
  exigirLista((await ler<{ indicacoes?: Indicacao[] }>('/afiliado/indicacoes')).indicacoes);
export const buscarRanking = async () =>
  exigirLista((await ler<{ ranking?: Colocado[] }>('/afiliado/ranking')).ranking);

/**
 * Shared by two phases and by the fallback in faseDe, so a new label or tone here shows in all
 * three cases.
 */
const AGUARDANDO = { label: 'Aguardando pagamento', tom: 'aviso' };
const GERANDO = { label: 'Gerando comissão', tom: 'sucesso' };
const FASES: Record<string, { label: string; tom: Cor }> = {
  pendente_ativacao: AGUARDANDO,
  aguardando_pagamento: AGUARDANDO,
  pagante: GERANDO,
  comissionando: GERANDO,
  encerrada: { label: 'Ciclo encerrado', tom: 'neutro' },
  cancelada: { label: 'Cancelada', tom: 'perigo' },
};

/**
 * The phase wins, and the status is looked up only when the phase is null or undefined: no phase
 * with status 'cancelada' gives 'Cancelada'. A key for which the table yields nothing is shown as
 * awaiting payment.
 */
export const faseDe = ({ fase, status }: Indicacao) => daTabela(FASES, fase ?? status) ?? AGUARDANDO;
