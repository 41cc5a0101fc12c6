import { ehArquivoLocal } from '@/core/arquivoLocal';
import { type Html, html } from './documento';

// A document runs scripts and is shown this phone's files: what comes from outside enters its attributes through here.

export const ehEnderecoWeb = (endereco: string | null | undefined) => /^https?:\/\//i.test(endereco ?? '');

/** The picture, or nothing when its address is no inline picture, no file of this phone and no web address. */
export const imagem = (endereco: string | null | undefined, atributos: Html = html`alt=""`) =>
  endereco && (endereco.startsWith('data:image/') || ehArquivoLocal(endereco) || ehEnderecoWeb(endereco))
    ? html`<img ${atributos} src="${endereco}">`
    : '';

export const corSegura = (cor: unknown, padrao: string) =>
  typeof cor === 'string' && /^#[0-9a-f]{6}$/i.test(cor) ? cor : padrao;

export const tamanhoSeguro = (tamanho: unknown, padrao: number) =>
  Number.isFinite(Number(tamanho)) && Number(tamanho) > 0 ? Number(tamanho) : padrao;
