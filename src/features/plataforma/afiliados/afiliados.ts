/*
 * Reads affiliates page by page and the tiers as one list, and saves edited tier percentages.
 * PERCENTUAIS is the source of the percentage keys, so an entry added there also becomes a field
 * of Tier and EdicaoDoTier.
 */
import { api } from '@/core/session/api';
import { lerItens, lerPagina } from '../consultas';
import type { Valor } from './programa';

export type Afiliado = {
  id: number;
  id_empresa: number;
  nome: string | null;
  codigo_cupom: string;
  tier_atual: number | null;
  total_indicacoes_convertidas: number;
  saldo_pendente: Valor;
  total_pago: Valor;
};

export const PERCENTUAIS = [
  ['pct_primeiros_3_meses', '% nos 3 primeiros meses'],
  ['pct_meses_4_a_12', '% do mês 4 ao 12'],
  ['pct_desconto_cliente', '% desconto do cliente novo'],
] as const;

type Percentual = (typeof PERCENTUAIS)[number][0];
export type Tier = { nivel: number; nome: string; min_indicacoes_convertidas: number } & Record<Percentual, Valor>;
/** The fields that were typed in, as typed: the service reads and checks them. */
export type EdicaoDoTier = Partial<Record<Percentual, string>>;

/**
 * Levels count from 1: 2 reads index 1, 'Prata'. Null becomes 0 and reads index -1, which finds
 * nothing and falls back to 'Bronze', as does level 4.
 */
export const nomeDoTier = (nivel: number | null) => ['Bronze', 'Prata', 'Ouro'][Number(nivel) - 1] ?? 'Bronze';

export const buscarAfiliados = (busca: string, pagina: number) =>
  lerPagina<Afiliado>('/dev/afiliados', pagina, { busca });
export const buscarTiers = () => lerItens<Tier>('/dev/afiliado-tiers');
export const salvarTier = (nivel: number, edicao: EdicaoDoTier) => api.put(`/dev/afiliado-tiers/${nivel}`, edicao);
