/*
 * Describes what the service tells about the company's site, and reads and changes it through a
 * single address, `/meu-site`.
 */
import { api } from '@/core/session/api';

export type Dominio = {
  rotulo: { cor: string; texto: string; ajuda: string };
  erro?: string | null;
  instrucoes?: { tipo: string; nome: string; valor: string }[];
};

export type Colecao = { id: number; nome: string; tipo: string; ativo: boolean; total: number; limite: number };

export type Contato = {
  id_lead: number;
  nome: string;
  created_at: string | null;
  telefone?: string | null;
  email?: string | null;
  mensagem?: string | null;
  id_orcamento?: number | null;
};

export type MeuSiteResposta = {
  site: { status: string; url: string; slug: string; dominio_proprio: string | null; publicado_em: string | null };
  metricas: { dias: number; visitas: number; leads: number; com_orcamento: number; conversao: number | null };
  dominio?: Dominio | null;
  colecoes?: Colecao[];
  nao_lidos: number;
  leads?: Contato[];
};

export type MudancaDoSite =
  { acao: 'publicar' | 'despublicar' | 'verificar_dominio' } | { slug: string } | { dominio_proprio: string };

/**
 * An answer without `site` becomes an error here, so callers can read `site` without checking it.
 * The optional parts, such as `dominio` and `leads`, may still be missing.
 */
export async function buscarSite(): Promise<MeuSiteResposta> {
  const { data } = await api.get<MeuSiteResposta>('/meu-site');
  if (!data.site) throw new Error('O servidor não entregou o site.');
  return data;
}

export const mudarSite = (mudanca: MudancaDoSite) => api.put('/meu-site', mudanca);

/**
 * Drops whatever is not a plain letter, digit or hyphen instead of replacing it: "Pão & Cia-2"
 * becomes "pocia-2".
 */
export const limparSlug = (texto: string) => texto.toLowerCase().replace(/[^a-z0-9-]/g, '');
