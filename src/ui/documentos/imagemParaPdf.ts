import { baixarImagem } from '@/core/session/midia';
import { apagar, lerBase64, pastaCache } from '@/platform/arquivos';
import { novaChave } from '@/platform/chave';

const TIPOS: Record<string, string> = { jpg: 'jpeg', jpeg: 'jpeg', webp: 'webp', gif: 'gif' };

/**
 * The source of a picture as a data address: the printer opens no files and asks the service for nothing. A picture that
 * cannot be had leaves the document without it, and `falhou` tells the screen to say so.
 */
export async function resolverImagemParaPdf(
  endereco: string | null | undefined,
): Promise<{ uri: string | null; falhou: boolean }> {
  if (!endereco) return { uri: null, falhou: false };
  if (endereco.startsWith('data:')) return { uri: endereco, falhou: false };
  const [caminho = ''] = endereco.split('?');
  try {
    const base64 = /^https?:/i.test(endereco) ? await lerRemota(endereco) : await lerBase64(caminho);
    const tipo = TIPOS[caminho.slice(caminho.lastIndexOf('.') + 1).toLowerCase()] ?? 'png';
    return base64 ? { uri: `data:image/${tipo};base64,${base64}`, falhou: false } : { uri: null, falhou: true };
  } catch {
    return { uri: null, falhou: true };
  }
}

async function lerRemota(endereco: string) {
  const temporario = `${pastaCache}img_pdf_tmp_${novaChave()}`;
  try {
    await baixarImagem(endereco, temporario);
    return await lerBase64(temporario);
  } finally {
    await apagar(temporario);
  }
}
