import { ehArquivoLocal } from '@/core/arquivoLocal';
import { resolveMediaUrl } from '@/core/session/api';

const NO_APARELHO = /^(file|content|ph|assets-library|data|blob):/i;

/** Where a quote's photo is to be had: on this phone while it is there, else at the service. */
export function fotoSrc({ uri, uri_local }: { uri?: string | null; uri_local?: string | null }): string {
  if (uri_local) return uri_local;
  return uri && (ehArquivoLocal(uri) || NO_APARELHO.test(uri)) ? uri : (resolveMediaUrl(uri) ?? '');
}
