import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { mover } from './arquivos';
import type { Reducao } from './imagens.tipos';

/** Writes a smaller copy of the picture to `para`. False, and no copy, when it is small enough as it is. */
export async function reduzirImagem(de: string, para: string, { lado, qualidade, formato }: Reducao) {
  const contexto = ImageManipulator.manipulate(de);
  // A decoded photo takes tens of megabytes, and the garbage collector does not see them.
  const ocupados: { release(): void }[] = [contexto];
  try {
    const original = await contexto.renderAsync();
    ocupados.push(original);
    if (Math.max(original.width, original.height) <= lado) return false;
    const menor = await contexto
      .resize(original.width > original.height ? { width: lado } : { height: lado })
      .renderAsync();
    ocupados.push(menor);
    const format = formato === 'png' ? SaveFormat.PNG : SaveFormat.JPEG;
    await mover((await menor.saveAsync({ format, compress: qualidade })).uri, para);
    return true;
  } finally {
    for (const ocupado of ocupados) ocupado.release();
  }
}
