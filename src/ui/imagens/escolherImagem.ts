import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
import { comSeletor, oferecerResgatada } from './resgate';
import { type Escolhida, type OpcoesDaEscolha, trazer } from './trazer';

async function permitido({ origem, semPermissao }: OpcoesDaEscolha) {
  if (origem !== 'camera' && !semPermissao) return true;
  const { granted } = await (origem === 'camera'
    ? requestCameraPermissionsAsync()
    : requestMediaLibraryPermissionsAsync());
  if (!granted)
    alertar(semPermissao?.titulo ?? 'Permissão necessária', semPermissao?.texto ?? 'Autorize o uso da câmera.');
  return granted;
}

/** Up to `limite` pictures, in the order chosen; none when the user gives up or refuses access. */
export async function escolherImagens(limite: number, opcoes: OpcoesDaEscolha = {}): Promise<Escolhida[]> {
  if (limite < 1) return [];
  const resgatada = await oferecerResgatada(opcoes);
  if (resgatada) return [resgatada];
  if (!(await permitido(opcoes))) return [];
  return comSeletor(
    () => aguardarPessoa(abrirSeletor(limite, opcoes)),
    async ({ assets }) => {
      const escolhidas: Escolhida[] = [];
      // One at a time: a few decoded photos exhaust a phone.
      for (const item of assets?.slice(0, limite) ?? []) escolhidas.push(await trazer(item, opcoes));
      return escolhidas;
    },
  );
}

const abrirSeletor = (limite: number, { origem, qualidade = 0.8, recorte, videos }: OpcoesDaEscolha) =>
  (origem === 'camera' ? launchCameraAsync : launchImageLibraryAsync)({
    mediaTypes: videos ? ['images', 'videos'] : ['images'],
    quality: qualidade,
    allowsEditing: recorte !== undefined,
    aspect: recorte === true ? undefined : recorte,
    allowsMultipleSelection: limite > 1,
    selectionLimit: limite,
  });

/** One picture from the library or the camera; nothing when the user gives up or refuses access. */
export const escolherImagem = async (opcoes?: OpcoesDaEscolha): Promise<Escolhida | undefined> =>
  (await escolherImagens(1, opcoes))[0];
