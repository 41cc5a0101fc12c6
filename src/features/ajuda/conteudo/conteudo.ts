/*
 * Reads and writes the banners and articles through the service, and defines the shapes the forms
 * edit. Both save functions first read the current record again, when it has an id, and combine it
 * with the form and the record as first opened, so that a colleague's change to a field the user
 * left alone survives. They then send a fixed list of fields.
 */
import { api, getErrorMessage } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import type { Bloco, Colecao, Destino } from '../formatos';

/** An `id` of 0 is a record that was not saved yet. */
export type BannerEditavel = Destino & {
  id: number;
  titulo: string;
  imagem: string;
  imagem_url: string;
  posicao: number | null;
  ativo: boolean;
  /** Wall-clock times without a zone. */
  inicio_em: string | null;
  fim_em: string | null;
  /**
   * Read by the list of banners; salvarBanner does not send it.
   */
  situacao?: string;
};

export type ArtigoEditavel = {
  id: number;
  titulo: string;
  resumo: string | null;
  slug: string;
  capa: string | null;
  capa_url: string | null;
  colecao: string | null;
  publicado: boolean;
  /**
   * A string while it is being typed in the form, and a number again once salvarArtigo has parsed
   * it.
   */
  ordem: number | string;
  blocos: Bloco[];
};

export type GrupoDeTelas = { grupo: string; itens: { chave: string; rotulo: string }[] };

export type Conteudo = {
  banners: BannerEditavel[];
  artigos: ArtigoEditavel[];
  telas: Readonly<Record<string, string>>;
  telas_grupos?: GrupoDeTelas[];
  colecoes: Pick<Colecao, 'chave' | 'titulo'>[];
};

/**
 * Also the defaults of buscarConteudo: a list that the answer lacks becomes empty instead of
 * undefined.
 */
export const SEM_CONTEUDO: Conteudo = { banners: [], artigos: [], telas: {}, colecoes: [] };
export const COLECAO_PADRAO = 'tutoriais';

/**
 * The service's own explanation comes first; an empty or absent one falls back to the general
 * message.
 */
export const erroDe = (erro: unknown) => lerRecusa(erro).corpo?.erro || getErrorMessage(erro);

export const buscarConteudo = async (): Promise<Conteudo> => ({
  ...SEM_CONTEUDO,
  ...(await api.get<Partial<Conteudo>>('/dev/conteudo')).data,
});

/**
 * An id of 7 gives '/dev/conteudo/banners/7'; an id of 0 leaves the number out, which addresses
 * the list itself and creates a record.
 */
const caminho = (lista: 'banners' | 'artigos', id: number) => `/dev/conteudo/${lista}${id ? `/${id}` : ''}`;

// The service takes banners and articles whole: what the user left alone is a colleague's, if he changed it.

const comDestino = ({ destino_tipo, destino_valor, ...banner }: BannerEditavel) => ({
  ...banner,
  destino: { destino_tipo, destino_valor },
});

export async function salvarBanner(form: BannerEditavel, aoAbrir: BannerEditavel) {
  const atual = form.id ? (await buscarConteudo()).banners.find((outro) => outro.id === form.id) : undefined;
  // The destination goes in as one field, so that one person's type is not paired with another's
  // value.
  const { id, titulo, imagem, destino, ...banner } = formularioSobreAtual(
    atual && comDestino(atual),
    comDestino(form),
    comDestino(aoAbrir),
  );
  await api.post(caminho('banners', id), {
    titulo,
    imagem,
    ...destino,
    posicao: Number(banner.posicao) || null,
    ativo: Boolean(banner.ativo),
    inicio_em: banner.inicio_em || null,
    fim_em: banner.fim_em || null,
  });
}

export async function salvarArtigo(form: ArtigoEditavel, aoAbrir: ArtigoEditavel) {
  const atual = form.id ? (await buscarConteudo()).artigos.find((outro) => outro.id === form.id) : undefined;
  const { id, titulo, resumo, slug, capa, blocos, ...artigo } = formularioSobreAtual(atual, form, aoAbrir);
  // An ordem of '12' is sent as 12, and text without a leading number as 0.
  await api.post(caminho('artigos', id), {
    titulo,
    resumo,
    slug,
    capa,
    blocos,
    colecao: artigo.colecao || COLECAO_PADRAO,
    publicado: Boolean(artigo.publicado),
    ordem: Number.parseInt(String(artigo.ordem), 10) || 0,
  });
}

export const moverBanner = (id: number, direcao: 'subir' | 'descer') =>
  api.post(`${caminho('banners', id)}/mover`, { direcao });
export const excluirConteudo = (lista: 'banners' | 'artigos', id: number) => api.post(`${caminho(lista, id)}/excluir`);
