import { getPendingResultAsync } from 'expo-image-picker';
import { getDb } from '@/core/db/conexao';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { lerJson, lerLista } from '@/core/json';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { apagar, listar, pastaCache, tamanho } from '@/platform/arquivos';
import { escolher } from '@/ui/folhas/escolher';
import { type Escolhida, type OpcoesDaEscolha, trazer } from './trazer';

// Where memory runs short, Android ends the app behind its camera, or only its screen. The picker may still have the
// picture. Where it knows of nothing, the file that the camera wrote is still there.

const CHAVE = 'fotos_resgatadas';

const guardadas = async () => lerLista(await configGet(await getDb(), CHAVE)) as Escolhida[];
const guardar = async (fotos: Escolhida[]) => configSet(await getDb(), CHAVE, JSON.stringify(fotos));

async function resgatar(item: Parameters<typeof trazer>[0]) {
  const foto = await trazer(item, { guardar: true });
  await guardar([...(await guardadas()), foto]);
}

const SELETOR = 'seletor_aberto';
const noSeletor = () => listar(`${pastaCache}ImagePicker/`);

/** The picker has answered, and what it gave is being stored. */
let recebendo = false;

/** A choice of pictures: until it ends, the phone knows which files of the picker are older. */
export async function comSeletor<R, T>(escolher: () => Promise<R>, receber: (resposta: R) => Promise<T>): Promise<T> {
  const bd = await getDb();
  await configSet(bd, SELETOR, JSON.stringify(await noSeletor()));
  try {
    const resposta = await escolher();
    recebendo = true;
    const recebida = await receber(resposta);
    await configApagar(bd, SELETOR); // what could not be stored, as on a full phone, is offered with the next choice
    return recebida;
  } finally {
    recebendo = false;
  }
}

async function resgatarDeixadas() {
  const bd = await getDb();
  const antigas = lerJson(await configGet(bd, SELETOR));
  if (!Array.isArray(antigas)) return;
  for (const uri of await noSeletor())
    if (!antigas.includes(uri) && (await tamanho(uri)) > 0)
      await resgatar({ uri, type: uri.endsWith('.mp4') ? 'video' : 'image' });
  await configApagar(bd, SELETOR);
}

/** Once, before the picker is first opened: later, an open choice is one that goes on. */
let doInicio: Promise<void> | undefined;

/** Keeps what the camera or the library gave to an app that was no longer there. */
export async function resgatarFotos(): Promise<void> {
  const resultado = await getPendingResultAsync();
  for (const item of (resultado && 'assets' in resultado && resultado.assets) || []) await resgatar(item);
  doInicio ??= resgatarDeixadas();
  await doInicio;
}

const perguntar = (foto: Escolhida) =>
  aguardarPessoa(
    new Promise<'usar' | 'apagar' | 'depois'>((responder) =>
      escolher(
        'Foto recuperada',
        'O aplicativo não conseguiu guardar esta foto quando ela foi tirada, mas ela não se perdeu.',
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
  // Nobody can ask for a picture while the picker is open: one that never answered has lost the screen behind it.
  if (!recebendo) await resgatarDeixadas().catch(() => undefined);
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
