import { getDocumentAsync } from 'expo-document-picker';
import { aguardarPessoa } from './aguardarPessoa';
import { copiar, pastaCache, tamanho } from './arquivos';
import { novaChave } from './chave';

export type ArquivoEscolhido = { uri: string; nome: string; tipo?: string; bytes: number };

/** A file of these media types that the user picks, as a copy in the cache folder; null when they give up. */
export async function escolherArquivo(tipos: string | string[]): Promise<ArquivoEscolhido | null> {
  const escolha = getDocumentAsync({ type: tipos, copyToCacheDirectory: true, base64: false });
  const [escolhido] = (await aguardarPessoa(escolha)).assets ?? [];
  if (!escolhido) return null;
  const uri = pastaCache + novaChave();
  await copiar(escolhido.uri, uri);
  return { uri, nome: escolhido.name, tipo: escolhido.mimeType, bytes: await tamanho(uri) };
}
