/*
 * Describes a company's page as the service sends it, fetches it, and turns its raw figures into
 * what the screens draw: texts, stars and the width of the logo's frame.
 */
import { comVirgula } from '@/core/numeros';
import { api } from '@/core/session/api';
import type { LinkSocial } from '../perfil/perfil';

/** A company's page in the network. */
export type PaginaDaEmpresa = {
  nome: string;
  slogan?: string | null;
  bio?: string | null;
  tipo: string;
  local?: string | null;
  desde?: string | null;
  /**
   * The cor goes straight to the badge as its tone, so it must be one of the tones Badge knows.
   */
  nivel: { nome: string; cor: string; pontos?: number };
  capa_url?: string | null;
  capa_cor?: string | null;
  /** A complete address. */
  logo_url?: string | null;
  especialidades: string[];
  contato: { whatsapp?: string | null; email?: string | null; site?: string | null };
  redes: LinkSocial[];
  /** Only for its own people. */
  stats?: { servicos: number; avaliacao?: number | null; pecas: number; respostas: number } | null;
  area_atendimento?: string | null;
  horario_atendimento?: string | null;
  equipe: { id: number; nome: string; foto_url?: string | null; cargo?: string | null }[];
  posts: { id: number; autor: string; corpo?: string | null }[];
  avaliacoes: { nome: string; nota: number; comentario?: string | null }[];
  avaliacao_media?: number | null;
  proprio?: boolean;
  publico?: boolean;
  pode_editar?: boolean;
};

/** Without a slug, the user's own company. */
export const buscarPagina = async (slug?: string) =>
  (
    await api.get<{ empresa: PaginaDaEmpresa }>(
      slug ? `/empresa-perfil/${encodeURIComponent(slug)}` : '/empresa-perfil-meu',
    )
  ).data.empresa;

/** The figures that have something to tell. */
export function numerosDe({ stats }: PaginaDaEmpresa) {
  // Visitors get no stats, and an empty list lets the caller drop the whole block.
  if (!stats) return [];
  const { servicos, avaliacao, pecas, respostas } = stats;
  // A count of 0 becomes false and is left out. The average is tested against null instead, so
  // that 0 is not taken for a missing value.
  const numeros = [
    [servicos > 0 && String(servicos), 'serviços concluídos', 'wrench-outline'],
    [avaliacao != null && comVirgula(avaliacao), 'avaliação média', 'star-outline'],
    [pecas > 0 && String(pecas), 'peças vendidas', 'package-variant-closed'],
    [respostas > 0 && String(respostas), 'respostas aceitas', 'comment-check-outline'],
  ] as const;
  // Drops the false entries and narrows valor to a string in one pass, which a plain filter would
  // not do for the type.
  return numeros.flatMap(([valor, rotulo, icone]) => (valor ? [{ valor, rotulo, icone }] : []));
}

/**
 * A star is filled only when the mark reaches it, with no rounding: 3.5 gives ★★★☆☆. The result
 * has five symbols whatever the mark.
 */
export const estrelas = (nota: number) => [1, 2, 3, 4, 5].map((n) => (n <= nota ? '★' : '☆')).join('');

/** Never narrower than it is high, and never wider than 150. */
export const larguraDaMoldura = (altura: number, proporcao: number) =>
  Math.min(150, Math.max(altura, Math.round((altura - 8) * proporcao) + 8));
