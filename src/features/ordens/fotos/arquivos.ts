import { ehArquivoLocal } from '@/core/arquivoLocal';
import { aoLimparDados, getDb } from '@/core/db/conexao';
import { descartarDoCache } from '@/core/db/sobras';
import { useAppStore } from '@/core/session/estado';
import { apagar, copiar, existe, pastaDocumentos, tamanho } from '@/platform/arquivos';
import { ehId } from './registros';

const RAIZ = `${pastaDocumentos}atendimentos/`;

aoLimparDados(() => apagar(RAIZ));

type Conta = { empresaId: number; usuarioId: number };

/** Where an account's photos live, those taken here and the copies of the others'. */
export const pastaDeFotos = ({ empresaId, usuarioId }: Conta) => `${RAIZ}${empresaId}/${usuarioId}/fotos/`;

const CHAVE = /^[A-Za-z\d-]{8,80}$/;
const NOME = /^[A-Za-z\d-]{8,80}\.(png|jpg)$/;
/** What cameras and galleries answer with, on phones and in browsers. */
const ORIGEM = /^((file|content|arquivo):\/\/|(blob|data):)/;

type NovaFoto = Conta & { uri: string; osId: number /** A new random key. */; chave: string };

/**
 * Copies a picture out of a place that the app does not control, and hands the copy to `registrar`, which records it.
 * When anything fails, no copy is left.
 */
export async function guardarFotoAtendimento<T>(
  foto: NovaFoto,
  registrar: (copia: string) => Promise<T>,
  contaValida: () => boolean = () => true,
): Promise<T> {
  const { uri, chave } = foto;
  if (![foto.empresaId, foto.usuarioId, foto.osId].every(ehId) || !CHAVE.test(chave) || !ORIGEM.test(uri))
    throw new Error('Não foi possível identificar a foto e o atendimento.');
  if (!ehArquivoLocal(RAIZ)) throw new Error('Armazenamento do aparelho indisponível.');
  const conferirConta = () => {
    if (!contaValida()) throw new Error('A conta mudou. Abra novamente o atendimento.');
  };
  conferirConta();
  const copia = `${pastaDeFotos(foto)}${chave}.${/\.png([?#]|$)/i.test(uri) ? 'png' : 'jpg'}`;
  if (await existe(copia)) throw new Error('A foto já possui um arquivo salvo. Tente novamente.');
  try {
    await copiar(uri, copia);
    if ((await tamanho(copia)) === 0) throw new Error('Não foi possível guardar a foto no aparelho.');
    conferirConta();
    const registro = await registrar(copia);
    await descartarDoCache(uri);
    return registro;
  } catch (erro) {
    await apagar(copia).catch(() => undefined);
    throw erro;
  }
}

/** Deletes a file of the signed-in account's photo folder once no photo uses it; any other address is left alone. */
export async function limparCopiaFoto(endereco: string): Promise<void> {
  const { user } = useAppStore.getState();
  if (!user) return;
  const pasta = pastaDeFotos({ empresaId: user.empresa_id, usuarioId: user.id });
  if (!endereco.startsWith(pasta) || !NOME.test(endereco.slice(pasta.length))) return;
  const bd = await getDb();
  const emUso = await bd.getFirstAsync('SELECT 1 FROM os_fotos WHERE uri = ? LIMIT 1', [endereco]);
  if (!emUso) await apagar(endereco).catch(() => undefined);
}
