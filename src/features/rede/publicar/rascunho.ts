import type { TIPOS_POST } from '../constantes';

export const MAXIMO_DE_MIDIAS = 6;
const MAXIMO_DE_TAGS = 10;

export type MidiaEscolhida = { uri: string; tipo: 'imagem' | 'video' };

export type Rascunho = {
  tipo: (typeof TIPOS_POST)[number]['id'];
  /** Of a poll, its question. */
  corpo: string;
  tags: string[];
  midias: MidiaEscolhida[];
  opcoes: string[];
  link: string;
};

export const RASCUNHO_VAZIO: Rascunho = { tipo: 'texto', corpo: '', tags: [], midias: [], opcoes: ['', ''], link: '' };

export const aceitaMidias = ({ tipo }: Rascunho) => tipo !== 'poll' && tipo !== 'youtube';

/** The tags with one more; the same list when it cannot be added. */
export function addTag(tags: string[], digitada: string) {
  const texto = digitada.trim();
  const tag = texto.startsWith('#') ? texto : `#${texto}`;
  return tag === '#' || tags.includes(tag) || tags.length >= MAXIMO_DE_TAGS ? tags : [...tags, tag];
}

/** The id in a link to a video's page, short link, short or player. */
export const videoDoLink = (link: string) =>
  /(?:youtu\.be\/|youtube\.com\/(?:watch\?v=|shorts\/|embed\/))([\w-]{11})/.exec(link)?.[1];

const preenchidas = (opcoes: string[]) => opcoes.filter((opcao) => opcao.trim());

/** Why it cannot be published yet. */
export function queixaDo({ tipo, corpo, midias, opcoes, link }: Rascunho): string | false {
  if (tipo === 'poll') return preenchidas(opcoes).length < 2 && 'Preencha ao menos 2 opções para a enquete.';
  if (tipo === 'youtube') return !videoDoLink(link) && 'Cole um link válido de vídeo do YouTube.';
  return !corpo.trim() && midias.length === 0 && 'Escreva algo ou adicione uma mídia para publicar.';
}

/** What is published: only what the form shows for the chosen kind. */
export function paraEnvio(rascunho: Rascunho) {
  const { tipo, corpo, tags, midias, opcoes, link } = rascunho;
  const post = {
    tipo: tipo === 'youtube' ? 'video' : tipo,
    corpo: corpo.trim() || null,
    tags,
    poll_opcoes: tipo === 'poll' ? preenchidas(opcoes) : undefined,
    youtube_url: tipo === 'youtube' ? link.trim() : undefined,
  };
  return { post, midias: aceitaMidias(rascunho) ? midias : [] };
}
