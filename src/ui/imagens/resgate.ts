import { getPendingResultAsync } from 'expo-image-picker';
import { getDb } from '@/core/db/conexao';
import { configGet, configSet } from '@/core/db/config';
import { lerJson } from '@/core/json';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { apagar } from '@/platform/arquivos';
import { escolher } from '@/ui/folhas/escolher';
import { type Escolhida, type OpcoesDaEscolha, trazer } from './trazer';

// Where memory runs short, Android ends the app behind its camera. The picture comes to the app's next start.

const CHAVE = 'fotos_resgatadas';

const guardadas = async () => (lerJson(await configGet(await getDb(), CHAVE)) ?? []) as Escolhida[];
const guardar = async (fotos: Escolhida[]) => configSet(await getDb(), CHAVE, JSON.stringify(fotos));

/** Keeps what the camera or the library gave to an app that was no longer there. */
export async function resgatarFotos(): Promise<void> {
  const resultado = await getPendingResultAsync();
  const itens = (resultado && 'assets' in resultado && resultado.assets) || [];
  for (const item of itens) {
    const foto = await trazer(item, { guardar: true });
    await guardar([...(await guardadas()), foto]);
  }
}

const perguntar = (foto: Escolhida) =>
  aguardarPessoa(
    new Promise<'usar' | 'apagar' | 'depois'>((responder) =>
      escolher(
        'Foto recuperada',
        'O celular fechou o aplicativo enquanto a câmera estava aberta, mas a foto não se perdeu.',
        [
          { texto: 'Usar esta foto', aoPressionar: () => responder('usar') },
          { texto: 'Apagar esta foto', estilo: 'destrutivo', aoPressionar: () => responder('apagar') },
          { texto: 'Agora não', estilo: 'cancelar', aoPressionar: () => responder('depois') },
        ],
        foto.uri,
      ),
    ),
  );

/** Asks whether such a picture is the one that is wanted now. */
export async function oferecerResgatada(opcoes: OpcoesDaEscolha): Promise<Escolhida | undefined> {
  await resgatarFotos().catch(() => undefined); // it may have come after the start
  const fotos = await guardadas();
  const foto = fotos.find(({ video }) => !video || opcoes.videos);
  const resposta = foto ? await perguntar(foto) : 'depois';
  if (!foto || resposta === 'depois') return undefined;
  const { uri, video, nome, tipo } = foto;
  const asset = { uri, type: video ? 'video' : 'image', fileName: nome, mimeType: tipo } as const;
  const usada = resposta === 'usar' ? await trazer(asset, opcoes) : undefined;
  await guardar((await guardadas()).filter((outra) => outra.uri !== uri)); // another may have come meanwhile
  await apagar(uri);
  return usada;
}
