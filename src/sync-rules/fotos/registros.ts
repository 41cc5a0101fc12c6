import type { Banco } from '../../core/db/banco';
import { importarRegistros } from '../../core/db/importar';
import type { ContextoFotos, MapaIds, Registro } from '../../core/sync/ganchos';
import { PRIMEIRO_ID_DAQUI } from '../../core/sync/regras';

/** A service order's photo. It does not travel through the change queue: the row itself says what waits to be sent. */
export type FotoOs = {
  id: number;
  os_id: number;
  /** What screens show: the file of a photo taken here, the service's address, or the local copy of that. */
  uri: string;
  categoria: string | null;
  legenda: string | null;
  enviada: number | null;
  criado_em: string | null;
  server_id: number | null;
  _dirty: number;
  _deleted: number;
  /** The service has deleted it too. The row stays until a pull that knows this. */
  exclusao_confirmada: number;
  /** Rises with each change of the user: an answer to an earlier one confirms nothing. */
  revision: number;
  /** Names the photo at the service from its first upload on, so that a second one does not double it. */
  upload_uuid: string | null;
  uri_remota: string | null;
  /** Size of the local copy of a photo of the service; 0 for the others. */
  cache_bytes: number;
  cache_tentar_depois: number;
  sync_erro: string | null;
};

/** SQL: whether a photo waits to be sent. */
export const FOTO_PENDENTE =
  '(_deleted = 0 AND coalesce(enviada, 0) = 0 OR _dirty = 1 OR _deleted = 1 AND exclusao_confirmada = 0)';

export const ehArquivoLocal = (uri: string | null) => uri !== null && !/^https?:/i.test(uri);

export async function capturarContextoFotosPull(bd: Banco): Promise<ContextoFotos> {
  const linhas = await bd.getAllAsync<{ id: number; revision: number; pendente: number }>(
    'SELECT id, revision, _dirty = 1 OR coalesce(enviada, 0) = 0 AS pendente FROM os_fotos',
  );
  return new Map(linhas.map(({ id, revision, pendente }) => [id, { revision, pendente: pendente === 1 }]));
}

type Recebida = { id: number; osId: number; uri: string; dados: Registro };

const ehId = (valor: unknown): valor is number => Number.isSafeInteger(valor) && Number(valor) > 0;

function ler(valor: unknown): Recebida | null {
  if (typeof valor !== 'object' || valor === null) return null;
  const dados: Registro = { ...valor };
  const { id, os_id: osId, uri } = dados;
  const valida = ehId(id) && ehId(osId) && typeof uri === 'string' && uri.startsWith('/storage/');
  return valida ? { id, osId, uri, dados } : null;
}

const CATEGORIAS: readonly unknown[] = ['antes', 'durante', 'depois'];
const CHAVE_DE_ENVIO = /^[\da-f-]{36}$/i;

const COLUNAS = [
  ...['id', 'os_id', 'server_id', 'uri', 'uri_remota', 'categoria', 'legenda', 'enviada', 'criado_em'],
  ...['cache_bytes', 'sync_erro'],
];

/** Photos whose order has left this phone. */
async function apagarOrfas(tx: Banco): Promise<string[]> {
  const orfas = await tx.getAllAsync<{ uri: string }>(
    'SELECT uri FROM os_fotos WHERE os_id NOT IN (SELECT id FROM os)',
  );
  if (orfas.length > 0) await tx.runAsync('DELETE FROM os_fotos WHERE os_id NOT IN (SELECT id FROM os)');
  return orfas.map(({ uri }) => uri);
}

/**
 * Takes over the service's photos and drops those that it has no more. What waits to be sent stays, and so does what
 * changed since the pull's request left (`contexto`).
 */
export async function aplicarFotosOsPull(
  bd: Banco,
  fotos: unknown,
  osCompletas: unknown,
  mapaOs: MapaIds,
  resolverEndereco: (caminho: string) => string | null,
  contexto: ContextoFotos,
): Promise<readonly string[]> {
  return bd.transacao(async (tx) => {
    const soltas = await apagarOrfas(tx);
    if (!Array.isArray(fotos)) return soltas;

    const linhas = await tx.getAllAsync<FotoOs>('SELECT * FROM os_fotos');
    const porId = new Map(linhas.map((linha) => [linha.server_id, linha]));
    const porChave = new Map(linhas.map((linha) => [`${linha.os_id}:${linha.upload_uuid}`, linha]));
    const intocada = ({ id, revision, _dirty }: FotoOs) => {
      const antes = contexto.get(id);
      return _dirty === 0 && antes?.pendente === false && antes.revision === revision;
    };

    const recebidas = fotos.map(ler);
    const vistas = new Set<number>();
    const gravar: Registro[] = [];
    let confiavel = !recebidas.includes(null);
    const ids = new Set(linhas.map((linha) => linha.id));
    let novoId = Math.max(PRIMEIRO_ID_DAQUI - 1, ...ids);
    for (const recebida of recebidas) {
      const osLocal = recebida && mapaOs.get(recebida.osId);
      if (!osLocal) continue;
      const { id, dados } = recebida;
      vistas.add(id);
      const endereco = resolverEndereco(recebida.uri);
      if (!endereco) {
        confiavel = false;
        continue;
      }
      const chave = CHAVE_DE_ENVIO.test(String(dados.client_uuid)) ? dados.client_uuid : undefined;
      const enviadaAqui = chave && !porId.has(id) ? porChave.get(`${osLocal}:${chave}`) : undefined;
      if (enviadaAqui) {
        // Its upload had arrived; only the answer was lost.
        const confirmacao = 'UPDATE os_fotos SET server_id = ?, enviada = 1, uri_remota = ? WHERE id = ?';
        await tx.runAsync(confirmacao, [id, endereco, enviadaAqui.id]);
        continue;
      }
      const linha = porId.get(id);
      if (linha && (linha._deleted === 1 || linha.enviada !== 1 || !intocada(linha))) continue;
      const tiradaAqui = linha && ehArquivoLocal(linha.uri) && linha.cache_bytes === 0;
      const fica = linha && (tiradaAqui || linha.uri_remota === endereco);
      if (linha && !fica && ehArquivoLocal(linha.uri)) soltas.push(linha.uri);
      if (!linha && ids.has(id)) novoId += 1;
      gravar.push({
        id: linha?.id ?? (ids.has(id) ? novoId : id),
        os_id: osLocal,
        server_id: id,
        uri: fica ? linha.uri : endereco,
        uri_remota: endereco,
        categoria: CATEGORIAS.includes(dados.categoria) ? dados.categoria : 'durante',
        legenda: dados.legenda ?? '',
        enviada: 1,
        criado_em: linha?.criado_em ?? dados.criado_em,
        cache_bytes: fica ? linha.cache_bytes : 0,
      });
    }
    await importarRegistros(tx, 'os_fotos', COLUNAS, gravar);

    if (confiavel && Array.isArray(osCompletas)) {
      const completas = new Set(osCompletas.map((id) => mapaOs.get(id)));
      const sumiram = linhas.filter((linha) => {
        const resolvida =
          linha._deleted === 1 ? linha.exclusao_confirmada === 1 : linha.enviada === 1 && linha.server_id;
        return completas.has(linha.os_id) && resolvida && intocada(linha) && !vistas.has(linha.server_id ?? 0);
      });
      const ids = JSON.stringify(sumiram.map(({ id }) => id));
      await tx.runAsync('DELETE FROM os_fotos WHERE id IN (SELECT value FROM json_each(?))', [ids]);
      soltas.push(...sumiram.map(({ uri }) => uri));
    }
    return soltas;
  });
}

export async function editarLegendaFoto(bd: Banco, id: number, legenda: string): Promise<void> {
  if (legenda.length > 200) throw new Error('A legenda deve ter até 200 caracteres.');
  await bd.runAsync(
    `UPDATE os_fotos SET legenda = ?, _dirty = 1, revision = revision + 1, sync_erro = NULL
     WHERE id = ? AND _deleted = 0`,
    [legenda, id],
  );
}

/** The photo's file stays until its deletion is settled. */
export async function excluirFotoLocal(bd: Banco, id: number): Promise<void> {
  await bd.runAsync(
    `UPDATE os_fotos SET _deleted = 1, _dirty = 1, exclusao_confirmada = 0, revision = revision + 1, sync_erro = NULL
     WHERE id = ?`,
    [id],
  );
}

/** The service holds the photo. A caption or a deletion made during the upload still waits. */
export async function reconhecerUploadFoto(
  bd: Banco,
  { id, upload_uuid, revision }: FotoOs,
  idNoServico: unknown,
  endereco: string | null,
): Promise<void> {
  if (!ehId(idNoServico) || !endereco) throw new Error('Servidor não confirmou o identificador da foto.');
  await bd.runAsync(
    `UPDATE os_fotos SET server_id = ?, enviada = 1, uri_remota = ?, sync_erro = NULL,
       _dirty = CASE WHEN revision = ? AND _deleted = 0 THEN 0 ELSE _dirty END
     WHERE id = ? AND upload_uuid = ?`,
    [idNoServico, endereco, revision, id, upload_uuid],
  );
}

export async function reconhecerLegendaFoto(bd: Banco, { id, revision }: FotoOs): Promise<void> {
  await bd.runAsync('UPDATE os_fotos SET _dirty = 0, sync_erro = NULL WHERE id = ? AND revision = ? AND _deleted = 0', [
    id,
    revision,
  ]);
}

/** Settles a deletion; returns whether the photo's file is free. */
export async function reconhecerExclusaoFoto(bd: Banco, foto: FotoOs): Promise<boolean> {
  // What the service may know leaves a trace, so that an answer from before cannot bring the photo back.
  const conhecida = foto.server_id !== null || foto.upload_uuid !== null;
  const comando = conhecida
    ? 'UPDATE os_fotos SET exclusao_confirmada = 1, _dirty = 0, enviada = 1, sync_erro = NULL'
    : 'DELETE FROM os_fotos';
  const { changes } = await bd.runAsync(`${comando} WHERE id = ? AND revision = ? AND _deleted = 1`, [
    foto.id,
    foto.revision,
  ]);
  return changes > 0;
}
