import {
  type ImagePickerAsset,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import { PASTA_DE_IMAGENS } from '@/core/db/conexao';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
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

async function permitido({ origem, semPermissao }: OpcoesDaEscolha) {
  if (origem !== 'camera' && !semPermissao) return true;
  const { granted } = await (origem === 'camera'
    ? requestCameraPermissionsAsync()
    : requestMediaLibraryPermissionsAsync());
  if (!granted)
    alertar(semPermissao?.titulo ?? 'Permissão necessária', semPermissao?.texto ?? 'Autorize o uso da câmera.');
  return granted;
}

/** The picker's own address does not outlive a reload of the browser, nor the phone's next clean-up. */
async function trazer(
  item: ImagePickerAsset,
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
    if (reduzida) return { uri, nome, tipo: `image/${formato}`, video };
  }
  const uri = `${base}.${video ? 'mp4' : (EXTENSOES[tipo] ?? 'jpg')}`;
  await copiar(item.uri, uri);
  return { uri, nome, tipo, video };
}

/** Up to `limite` pictures, in the order chosen; none when the user gives up or refuses access. */
export async function escolherImagens(limite: number, opcoes: OpcoesDaEscolha = {}): Promise<Escolhida[]> {
  if (limite < 1 || !(await permitido(opcoes))) return [];
  const { origem, qualidade = 0.8, recorte, videos } = opcoes;
  const escolha = (origem === 'camera' ? launchCameraAsync : launchImageLibraryAsync)({
    mediaTypes: videos ? ['images', 'videos'] : ['images'],
    quality: qualidade,
    allowsEditing: recorte !== undefined,
    aspect: recorte === true ? undefined : recorte,
    allowsMultipleSelection: limite > 1,
    selectionLimit: limite,
  });
  const { assets } = await aguardarPessoa(escolha);
  const escolhidas: Escolhida[] = [];
  // One at a time: a few decoded photos exhaust a phone.
  for (const item of assets?.slice(0, limite) ?? []) escolhidas.push(await trazer(item, opcoes));
  return escolhidas;
}

/** One picture from the library or the camera; nothing when the user gives up or refuses access. */
export const escolherImagem = async (opcoes?: OpcoesDaEscolha): Promise<Escolhida | undefined> =>
  (await escolherImagens(1, opcoes))[0];
