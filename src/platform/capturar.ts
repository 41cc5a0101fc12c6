import type { RefObject } from 'react';
import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { escreverBase64, pastaCache } from './arquivos';
import { novaChave } from './chave';

/** What a view shows, as a JPEG in the cache folder; null when it gave no picture. */
export async function capturar(vista: RefObject<View | null>, qualidade: number): Promise<string | null> {
  const imagem = await captureRef(vista, { format: 'jpg', quality: qualidade, result: 'data-uri' });
  const base64 = imagem?.split(',')[1];
  if (!base64) return null;
  const uri = `${pastaCache}${novaChave()}.jpg`;
  await escreverBase64(uri, base64);
  return uri;
}
