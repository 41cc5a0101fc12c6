import { ehArquivoLocal } from '@/core/arquivoLocal';
import { SERVER_URL } from '@/core/session/api';
import { midiaExigeAutenticacao } from '@/core/session/midia';
import { resolverImagemParaPdf } from './imagemParaPdf';

const IMAGEM = /(<img\b[^<>]*?\ssrc=")([^"]*)/g;

const foraDeAlcance = (endereco: string) =>
  ehArquivoLocal(endereco) || endereco.startsWith('/') || midiaExigeAutenticacao(endereco, SERVER_URL);

/** The pictures of a document that a page cannot fetch by itself: this phone's files, and the service's own. */
export const imagensAEmbutir = (html: string) => [
  ...new Set([...html.matchAll(IMAGEM)].map(([, , endereco = '']) => endereco).filter(foraDeAlcance)),
];

/** What goes in the place of an address as it stands in the document; empty when the picture cannot be had. */
export const lerParaEmbutir = async (endereco: string) =>
  (await resolverImagemParaPdf(endereco.replaceAll('&#39;', "'").replaceAll('&amp;', '&'))).uri ?? '';

export const embutirImagens = (html: string, lidas: Readonly<Record<string, string>>) =>
  html.replace(IMAGEM, (_, inicio: string, endereco: string) =>
    foraDeAlcance(endereco) ? inicio + (lidas[endereco] ?? '') : inicio + endereco,
  );
