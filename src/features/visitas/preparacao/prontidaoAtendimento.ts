import { ehArquivoLocal } from '@/core/arquivoLocal';
import type { Banco } from '@/core/db/banco';
import { type CopiaDoPdf, lerCopias } from './biblioteca/documentos';
import { lerRespostas } from './respostas';
import type { DocumentoAtendimento, SnapshotAtendimento } from './tipos';

const POR_LOTE = 12;

/** Checks a dozen at a time, and keeps the order. */
export async function lotes<T, R>(lista: readonly T[], conferir: (item: T) => Promise<R>): Promise<R[]> {
  const resultados: R[] = [];
  for (let i = 0; i < lista.length; i += POR_LOTE)
    resultados.push(...(await Promise.all(lista.slice(i, i + POR_LOTE).map(conferir))));
  return resultados;
}

type Opcoes = {
  /** Where this account's PDFs lie. */
  prefixoBiblioteca: string;
  /** A file's size in bytes; 0 where there is no such file. */
  info: (uri: string) => Promise<number>;
};

export type EstadoDoDocumento = 'local' | 'baixar' | 'externo' | 'sem_arquivo';

/** How far an order's visit can be worked without a connection, as this phone alone can tell. */
export async function prontidaoAtendimento(bd: Banco, osId: number, conteudo: SnapshotAtendimento, opcoes: Opcoes) {
  const medir = (uri: string) => opcoes.info(uri).catch(() => 0);
  const equipamentos = await bd.getAllAsync('SELECT id FROM os_equipamentos WHERE os_id = ?', [osId]);
  const fotos = await bd.getAllAsync<{ uri: string | null }>(
    'SELECT uri FROM os_fotos WHERE os_id = ? AND coalesce(_deleted, 0) = 0',
    [osId],
  );
  const locais = await lotes(fotos, async ({ uri }) => !!uri && ehArquivoLocal(uri) && (await medir(uri)) > 0);
  const respostas = await lerRespostas(bd, osId);
  const semEnvio = respostas.filter(({ recebido }) => !recebido);
  const copias = await lerCopias(bd);

  const inteira = async (copia: CopiaDoPdf, { sha256, bytes }: DocumentoAtendimento) =>
    copia.sha256 === sha256 &&
    copia.bytes === Number(bytes) &&
    copia.bytes > 0 &&
    opcoes.prefixoBiblioteca !== '' &&
    copia.uri.startsWith(opcoes.prefixoBiblioteca) &&
    (await medir(copia.uri)) === copia.bytes;
  const estadoDe = async (documento: DocumentoAtendimento): Promise<EstadoDoDocumento> => {
    if (!documento.download_url) return documento.fonte_url ? 'externo' : 'sem_arquivo';
    const copia = copias.find(({ documento_id }) => documento_id === Number(documento.id));
    return copia && (await inteira(copia, documento)) ? 'local' : 'baixar';
  };

  return {
    atualizado_em: conteudo.atendimento_snapshot_em,
    equipamentos: equipamentos.length,
    fotos: fotos.length,
    fotos_locais: locais.filter(Boolean).length,
    sem_envio: semEnvio.length,
    aguardando_pull: respostas.length - semEnvio.length,
    falhas: semEnvio.filter(({ erro }) => erro).length,
    documentos: await lotes(conteudo.biblioteca_atendimento ?? [], async (documento) => ({
      id: documento.id,
      estado: await estadoDe(documento),
    })),
    historico_disponivel: (conteudo.continuidade_ativos ?? []).some(({ id_os }) =>
      conteudo.atendimento_os_ids?.includes(Number(id_os)),
    ),
  };
}

export type ResumoDaProntidao = Awaited<ReturnType<typeof prontidaoAtendimento>>;
