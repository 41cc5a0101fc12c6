import { ehArquivoLocal } from '@/core/arquivoLocal';
import { resolveMediaUrl } from '@/core/session/api';
import { baixarImagem } from '@/core/session/midia';
import { apagar, lerBase64, pastaCache } from '@/platform/arquivos';
import { novaChave } from '@/platform/chave';
import { reduzirImagem } from '@/platform/imagens';
import { extensaoDaImagem } from './copiaDeImagem';

export type ImagemParaPdf = { uri: string | null; falhou: boolean };

/**
 * In pixels, enough for the size in which each is printed: a dozen camera originals would exhaust a phone, and a page
 * holds only so much.
 */
const LADO = { parteDaPagina: 640, paginaInteira: 1280 } as const;
type Tamanho = keyof typeof LADO;

/** A line that takes longer than this for one photo is given up for the others, too. */
const PRAZO_DA_FOTO_MS = 20_000;

async function lerReduzida(endereco: string, lado: number, formato: 'jpeg' | 'png', sinal?: AbortSignal) {
  const baixada = `${pastaCache}img_pdf_tmp_${novaChave()}`;
  const menor = `${baixada}_menor`;
  try {
    const local = ehArquivoLocal(endereco);
    if (!local && sinal?.aborted) return undefined;
    if (!local) await baixarImagem(resolveMediaUrl(endereco) ?? endereco, baixada, { sinal });
    const original = local ? endereco.replace(/\?.*/s, '') : baixada;
    // What cannot be shrunk goes in as it is.
    const reduzida = await reduzirImagem(original, menor, { lado, qualidade: 0.8, formato }).catch(() => false);
    return { base64: await lerBase64(reduzida ? menor : original), reduzida };
  } finally {
    await Promise.allSettled([apagar(baixada), apagar(menor)]);
  }
}

async function embutir(
  endereco: string | null | undefined,
  { tamanho = 'parteDaPagina', tipoFixo, sinal }: { tamanho?: Tamanho; tipoFixo?: 'jpeg'; sinal?: AbortSignal } = {},
): Promise<ImagemParaPdf> {
  if (!endereco) return { uri: null, falhou: false };
  if (endereco.startsWith('data:')) return { uri: endereco, falhou: false };
  const tipo = tipoFixo ?? extensaoDaImagem(endereco).replace('jpg', 'jpeg');
  const formato = tipo === 'jpeg' ? 'jpeg' : 'png';
  const lida = await lerReduzida(endereco, LADO[tamanho], formato, sinal).catch(() => undefined);
  if (!lida?.base64) return { uri: null, falhou: true };
  return { uri: `data:image/${lida.reduzida ? formato : tipo};base64,${lida.base64}`, falhou: false };
}

/**
 * A file of this phone, a path of the service or any address as a data address: the printer opens no files and asks the
 * service for nothing. A picture that cannot be had leaves the document without it, and `falhou` tells the screen to
 * say so.
 */
export const resolverImagemParaPdf = (endereco: string | null | undefined, tamanho?: Tamanho) =>
  embutir(endereco, { tamanho });

/**
 * The photos with their pictures inside, from this phone's copy or, where there is none, from the service; `uri` is
 * empty for a lost one.
 */
export async function resolverFotosParaImpressao<Foto extends { uri?: string | null; uri_local?: string | null }>(
  fotos: readonly Foto[],
): Promise<Foto[]> {
  const prontas: Foto[] = [];
  const linha = new AbortController();
  const ler = async (endereco: string | null | undefined) => {
    const prazo = setTimeout(() => linha.abort(), PRAZO_DA_FOTO_MS);
    const { uri } = await embutir(endereco, { tipoFixo: 'jpeg', sinal: linha.signal });
    clearTimeout(prazo);
    return uri;
  };
  // One at a time, so that only one is ever decoded.
  for (const foto of fotos) {
    const copia = ehArquivoLocal(foto.uri_local) ? foto.uri_local : undefined;
    prontas.push(copia || foto.uri ? { ...foto, uri: (await ler(copia)) ?? (await ler(foto.uri)) ?? '' } : foto);
  }
  return prontas;
}

export function avisoImagensFaltando({ logo, assinatura }: { logo: boolean; assinatura: boolean }) {
  if (!logo && !assinatura) return undefined;
  const [imagens, pronome] =
    logo && assinatura ? ['a assinatura e o logotipo', 'elas'] : logo ? ['o logotipo', 'ele'] : ['a assinatura', 'ela'];
  return (
    `Não foi possível carregar ${imagens} para dentro do arquivo — ele vai sair sem ${pronome}.` +
    ' Isso acontece sem internet na primeira vez que a imagem é usada neste aparelho.' +
    ' Conecte-se uma vez e gere de novo, ou envie assim mesmo.'
  );
}

/** The warning for a document that should show a picture which it lacks. */
export const avisoDoDocumento = (documento: {
  logo: ImagemParaPdf;
  assinatura: ImagemParaPdf;
  logoIndisponivel?: boolean;
  assinaturaIndisponivel?: boolean;
  mostrarLogo: boolean;
  mostrarAssinatura: boolean;
}) =>
  avisoImagensFaltando({
    logo: documento.mostrarLogo && Boolean(documento.logo.falhou || documento.logoIndisponivel),
    assinatura: documento.mostrarAssinatura && Boolean(documento.assinatura.falhou || documento.assinaturaIndisponivel),
  });
