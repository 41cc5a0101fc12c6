import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { API_URL } from '@/core/session/api';
import { vigiarConta } from '@/core/session/conta';
import { getToken } from '@/core/session/login';
import { apagar, baixar, existe, lerBytes, pastaDocumentos, tamanho } from '@/platform/arquivos';
import { compartilharArquivo } from '@/platform/documentos';
import { sha256 } from '@/platform/resumo';
import type { DocumentoAtendimento } from '../tipos';
import { ehId, exigir } from '../validacao';

export const LIMITE_DO_PDF = 10 * 1024 * 1024;
const LIMITE_DO_APARELHO = 50 * 1024 * 1024;
const PRAZO_MS = 30_000;

export type CopiaDoPdf = { documento_id: number; sha256: string; uri: string; bytes: number };

export const pastaDaBiblioteca = (usuario: { id: number; empresa_id: number }) =>
  `${pastaDocumentos}biblioteca/${usuario.empresa_id}/${usuario.id}/`;

export const lerCopias = (bd: Banco) => bd.getAllAsync<CopiaDoPdf>('SELECT * FROM biblioteca_arquivos');

const estaVinculado = (bd: Banco, { id, sha256 }: DocumentoAtendimento) =>
  bd.getFirstAsync(
    `SELECT 1 FROM atendimento_cache, json_each(conteudo, '$.biblioteca_atendimento') documento
     WHERE documento.value ->> 'id' = ? AND documento.value ->> 'sha256' IS ? LIMIT 1`,
    [id, sha256 ?? null],
  );

async function trazer(endereco: string, token: string, uri: string, vale: () => boolean) {
  const controle = new AbortController();
  const relogio = setTimeout(() => controle.abort(), PRAZO_MS);
  const chegou = await baixar(endereco, uri, {
    cabecalhos: { Authorization: `Bearer ${token}` },
    sinal: controle.signal,
    aoProgredir(recebidos) {
      if (recebidos > LIMITE_DO_PDF || !vale()) controle.abort();
    },
  }).then(
    () => true,
    () => false,
  );
  clearTimeout(relogio);
  return chegou && !controle.signal.aborted;
}

const descartar = (uri: string) => apagar(uri).catch(() => undefined); // a file left behind harms nobody

/** The address of the document's checked copy; none where the session went away before the download. */
async function prepararCopia(documento: DocumentoAtendimento, desejado: () => boolean): Promise<string | undefined> {
  const { user, mesma } = vigiarConta();
  exigir(user, 'Entre novamente.');
  const bd = await getDb();
  const { download_url, sha256: resumo } = documento;
  const id = Number(documento.id);
  const bytes = Number(documento.bytes);
  exigir(
    ehId(id) && (await estaVinculado(bd, documento)),
    'Documento não está mais vinculado aos atendimentos disponíveis.',
  );
  const copias = await lerCopias(bd);
  const anterior = copias.find(({ documento_id }) => documento_id === id);
  if (anterior && anterior.sha256 === resumo && (await existe(anterior.uri))) return anterior.uri;

  // The digest becomes part of a path.
  exigir(
    download_url && resumo && /^[\da-f]{64}$/i.test(resumo),
    'Esta referência abre pelo site e precisa de conexão.',
  );
  exigir(bytes > 0 && bytes <= LIMITE_DO_PDF, 'Arquivo fora do limite de download.');
  const ocupados = copias.reduce((soma, copia) => soma + copia.bytes, 0);
  exigir(ocupados + bytes <= LIMITE_DO_APARELHO, 'Limite de documentos no aparelho atingido.');
  const token = await getToken();
  if (!token || !mesma()) return undefined;

  const uri = `${pastaDaBiblioteca(user)}${id}-${resumo}.pdf`;
  try {
    const endereco = API_URL + download_url.replace(/^\/api\/app/, '');
    const chegou = await trazer(endereco, token, uri, () => mesma() && desejado());
    exigir(chegou && mesma(), 'Não foi possível preparar o documento.');
    exigir((await existe(uri)) && (await tamanho(uri)) === bytes, 'Arquivo incompleto.');
    exigir((await sha256(await lerBytes(uri))) === resumo && mesma(), 'O documento mudou. Atualize o atendimento.');
    await bd.runAsync(
      'INSERT OR REPLACE INTO biblioteca_arquivos (documento_id, sha256, uri, bytes) VALUES (?, ?, ?, ?)',
      [id, resumo, uri, bytes],
    );
  } catch (erro) {
    await descartar(uri);
    throw erro;
  }
  if (anterior && anterior.uri !== uri) await descartar(anterior.uri);
  return uri;
}

let preparando = false;

/** Opens a PDF from this phone, where it stays; one that is not here yet is fetched and checked first. */
export async function abrirDocumentoOffline(documento: DocumentoAtendimento, desejado = () => true) {
  exigir(!preparando, 'Aguarde o documento atual.');
  preparando = true;
  try {
    const { mesma } = vigiarConta();
    const uri = await prepararCopia(documento, desejado);
    if (uri && mesma() && desejado()) await compartilharArquivo(uri, 'application/pdf', documento.titulo);
  } finally {
    preparando = false;
  }
}

/** Frees the room that this account's copies take. */
export async function limparBibliotecaOffline() {
  exigir(!preparando, 'Aguarde o download atual.');
  const { user, mesma } = vigiarConta();
  if (!user) return;
  const bd = await getDb();
  for (const { documento_id, uri } of await lerCopias(bd)) {
    if (!mesma()) return;
    if (!uri.startsWith(pastaDaBiblioteca(user))) continue;
    await apagar(uri);
    await bd.runAsync('DELETE FROM biblioteca_arquivos WHERE documento_id = ? AND uri = ?', [documento_id, uri]);
  }
}
