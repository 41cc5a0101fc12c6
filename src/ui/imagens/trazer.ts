import type { ImagePickerAsset } from 'expo-image-picker';
import { PASTA_DE_IMAGENS } from '@/core/db/conexao';
import { descartarDoCache } from '@/core/db/sobras';
import { copiar, pastaCache } from '@/platform/arquivos';
import { novaChave } from '@/platform/chave';
import { reduzirImagem } from '@/platform/imagens';

export type OpcoesDaEscolha = {
  origem?: 'galeria' | 'camera';
  /** What the alert says when access is refused. Without it, the library opens with no question: it needs none. */
  semPermissao?: { titulo?: string; texto: string };
  qualidade?: number;
  /** Offers to crop: freely, or to these proportions. */
  recorte?: true | [largura: number, altura: number];
  /** Larger pictures shrink to so many pixels a side. */
  lado?: number;
  videos?: boolean;
  /** Keeps the file until the phone's data are cleared, as an upload that waits for signal needs; else it is cache. */
  guardar?: boolean;
};

export type Escolhida = {
  /** A file of this phone; `ImagemAutenticada` shows it. */
  uri: string;
  /** What it was called where it came from. */
  nome?: string;
  tipo: string;
  video: boolean;
};

const EXTENSOES: Record<string, string> = { 'image/png': 'png', 'image/webp': 'webp', 'image/gif': 'gif' };

/** The picker's own address does not outlive a reload of the browser, nor the phone's next clean-up. */
export async function trazer(
  item: Pick<ImagePickerAsset, 'uri' | 'type' | 'fileName' | 'mimeType'>,
  { qualidade = 0.8, lado = 2048, guardar }: OpcoesDaEscolha,
): Promise<Escolhida> {
  const video = item.type === 'video';
  const nome = item.fileName ?? undefined;
  const tipo = item.mimeType ?? (video ? 'video/mp4' : 'image/jpeg');
  const base = (guardar ? PASTA_DE_IMAGENS : pastaCache) + novaChave();

  if (!video && tipo !== 'image/gif') {
    const formato = tipo === 'image/png' ? 'png' : 'jpeg';
    const uri = `${base}.${formato === 'png' ? 'png' : 'jpg'}`;
    // What cannot be shrunk goes as it is.
    const reduzida = await reduzirImagem(item.uri, uri, { lado, qualidade, formato }).catch(() => false);
    if (reduzida) {
      await descartarDoCache(item.uri);
      return { uri, nome, tipo: `image/${formato}`, video };
    }
  }
  const uri = `${base}.${video ? 'mp4' : (EXTENSOES[tipo] ?? 'jpg')}`;
  await copiar(item.uri, uri);
  await descartarDoCache(item.uri);
  return { uri, nome, tipo, video };
}
