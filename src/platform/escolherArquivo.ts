import { getDocumentAsync } from 'expo-document-picker';
import { copiar, pastaCache, tamanho } from './arquivos';
import { novaChave } from './chave';

export type ArquivoEscolhido = { uri: string; nome: string; bytes: number };

/** A file of this media type that the user picks, as a copy in the cache folder; null when they give up. */
export async function escolherArquivo(tipo: string): Promise<ArquivoEscolhido | null> {
  const [escolhido] = (await getDocumentAsync({ type: tipo, copyToCacheDirectory: true, base64: false })).assets ?? [];
  if (!escolhido) return null;
  const uri = pastaCache + novaChave();
  await copiar(escolhido.uri, uri);
  return { uri, nome: escolhido.name, bytes: await tamanho(uri) };
}
