import type { Banco } from '@/core/db/banco';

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

/** An id that the service gives. */
export const ehId = (valor: unknown): valor is number => Number.isSafeInteger(valor) && Number(valor) > 0;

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

/**
 * The service holds the photo. A caption or a deletion made during the upload still waits; so does any caption where
 * `revision` is null.
 */
export async function reconhecerUploadFoto(
  bd: Banco,
  { id, upload_uuid, revision }: Pick<FotoOs, 'id' | 'upload_uuid'> & { revision: number | null },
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
