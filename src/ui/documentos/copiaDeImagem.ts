import { baixarImagem } from '@/core/session/midia';
import { apagar, escreverBase64, existe, mover, pastaDocumentos } from '@/platform/arquivos';
import { novaChave } from '@/platform/chave';

/** The picture's kind by its address: "jpg", "jpeg", "webp", "gif", and "png" for anything else. */
export function extensaoDaImagem(endereco: string) {
  const achada =
    /^data:image\/(jpe?g|webp|gif)\b/i.exec(endereco) ?? /^[^?]*\.(jpe?g|webp|gif)(?:\?|$)/i.exec(endereco);
  return achada?.[1]?.toLowerCase() ?? 'png';
}

/**
 * Keeps a copy of a picture under this name, for documents made offline. Each fresh copy has a new address, so that no
 * screen shows the former one; when it cannot be had, the former copy goes on.
 */
export async function cacheImagemLocalDetalhe(
  endereco: string | null | undefined,
  nome: string,
): Promise<{ uri: string | null; indisponivel: boolean }> {
  if (!endereco) return { uri: null, indisponivel: false };
  const copia = `${pastaDocumentos}${nome}.${extensaoDaImagem(endereco)}`;
  // A screen and the pull may fetch the same picture at once.
  const temporario = `${copia}.${novaChave()}.tmp`;
  try {
    const [, base64] = /^data:[^,]*;base64,(.+)$/s.exec(endereco) ?? [];
    await (base64 ? escreverBase64(temporario, base64) : baixarImagem(endereco, temporario));
    await mover(temporario, copia);
    return { uri: `${copia}?v=${Date.now()}`, indisponivel: false };
  } catch {
    await apagar(temporario).catch(() => undefined);
    return (await existe(copia)) ? { uri: copia, indisponivel: false } : { uri: null, indisponivel: true };
  }
}

export const cacheImagemLocal = async (endereco: string | null | undefined, nome: string) =>
  (await cacheImagemLocalDetalhe(endereco, nome)).uri;
