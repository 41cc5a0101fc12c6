import { conteudo, guardar } from './arquivos.web';
import type { Reducao } from './imagens.tipos';

export async function reduzirImagem(de: string, para: string, { lado, qualidade, formato }: Reducao) {
  const original = await createImageBitmap(await conteudo(de));
  try {
    const escala = lado / Math.max(original.width, original.height);
    if (escala >= 1) return false;
    const menor = (medida: number) => Math.max(1, Math.round(medida * escala));
    const tela = new OffscreenCanvas(menor(original.width), menor(original.height));
    const pincel = tela.getContext('2d');
    if (!pincel) return false;
    pincel.imageSmoothingQuality = 'high';
    pincel.drawImage(original, 0, 0, tela.width, tela.height);
    await guardar(para, await tela.convertToBlob({ type: `image/${formato}`, quality: qualidade }));
    return true;
  } finally {
    original.close();
  }
}
