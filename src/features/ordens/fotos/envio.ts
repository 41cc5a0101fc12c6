import type { AxiosInstance } from 'axios';
import type { Banco } from '@/core/db/banco';
import { demorouDemais, naoExiste, resolveMediaUrl } from '@/core/session/api';
import { postarFormulario } from '@/core/session/enviarArquivos';
import { fraseDaFalha } from '@/core/session/recusa';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { FOTO_DA_OS_PENDENTE } from '@/core/sync/espera/pendentes';
import { novaChave } from '@/platform/chave';
import { limparCopiaFoto } from './arquivos';
import { criarCorrida } from './corrida';
import { type FotoOs, reconhecerExclusaoFoto, reconhecerLegendaFoto, reconhecerUploadFoto } from './registros';

type FotoDaFila = FotoOs & { os_servidor: number | null };
type Resposta = { ok?: boolean; id?: unknown; url?: string };

const FOTOS_POR_VEZ = 20;

/**
 * Photos whose order the service does not know yet wait for it. Those that failed come last and in any order, so that
 * they block neither the others nor each other.
 */
const PROXIMAS = `SELECT f.*, o.server_id AS os_servidor
  FROM (SELECT * FROM os_fotos WHERE ${FOTO_DA_OS_PENDENTE}) f
  LEFT JOIN os o ON o.id = f.os_id AND coalesce(o._deleted, 0) = 0
  WHERE o.server_id IS NOT NULL OR f._deleted = 1 AND f.server_id IS NULL AND f.upload_uuid IS NULL
  ORDER BY f.sync_erro IS NOT NULL, CASE WHEN f.sync_erro IS NULL THEN f.id ELSE random() END
  LIMIT ${FOTOS_POR_VEZ}`;

async function confirmada(resposta: Promise<{ data: Resposta }>): Promise<Resposta> {
  const { data } = await resposta;
  if (data.ok !== true) throw new Error('O servidor não confirmou a alteração da foto.');
  return data;
}

async function enviarArquivo(bd: Banco, cliente: AxiosInstance, foto: FotoDaFila): Promise<void> {
  const upload_uuid = foto.upload_uuid ?? novaChave();
  // Stored before the first attempt: from then on the service may know the photo.
  await bd.runAsync('UPDATE os_fotos SET upload_uuid = ? WHERE id = ?', [upload_uuid, foto.id]);
  const { id, url } = await confirmada(
    postarFormulario(
      cliente,
      `/os/${foto.os_servidor}/foto`,
      { campo: 'foto', uri: foto.uri, ...(/\.png$/i.test(foto.uri) && { nome: 'foto.png', tipo: 'image/png' }) },
      { client_uuid: upload_uuid, categoria: foto.categoria || 'durante', legenda: foto.legenda ?? '' },
    ),
  );
  // The service answers a repeated upload without reading it: a caption edited since the first one goes after it.
  const revision = foto.upload_uuid !== null && foto.revision > 0 ? null : foto.revision;
  await reconhecerUploadFoto(bd, { id: foto.id, upload_uuid, revision }, id, resolveMediaUrl(url));
}

/** The service does not have the photo: nothing is left to send, and the next pull brings how things stand. */
const seAusente = (bd: Banco) => async (erro: unknown) => {
  if (!naoExiste(erro)) throw erro;
  await pedirTudo(bd);
};

async function enviar(bd: Banco, cliente: AxiosInstance, foto: FotoDaFila): Promise<void> {
  const daOs = `/os/${foto.os_servidor}`;
  const daFoto = `${daOs}/foto/${foto.server_id}`;
  if (foto._deleted === 1) {
    const noServico = foto.server_id !== null ? daFoto : `${daOs}/foto-por-chave/${foto.upload_uuid}`;
    if (foto.server_id !== null || foto.upload_uuid !== null)
      await confirmada(cliente.delete(noServico)).catch(seAusente(bd));
    if (await reconhecerExclusaoFoto(bd, foto)) await limparCopiaFoto(foto.uri);
  } else if (foto.enviada === 1 && foto.server_id !== null) {
    await confirmada(cliente.put(daFoto, { legenda: foto.legenda ?? '' })).catch(seAusente(bd));
    await reconhecerLegendaFoto(bd, foto);
  } else await enviarArquivo(bd, cliente, foto);
}

/**
 * Sends the photos, captions and deletions that wait. What fails keeps its reason and is tried again by the next run.
 * Screens reload after every run, so one that sends on reload would never stop.
 */
export const enviarFotosOsPendentes = criarCorrida(15_000, async ({ bd, cliente }) => {
  for (const foto of await bd.getAllAsync<FotoDaFila>(PROXIMAS)) {
    try {
      await enviar(bd, cliente, foto);
    } catch (erro) {
      const falha = 'UPDATE os_fotos SET sync_erro = ? WHERE id = ? AND revision = ?';
      const motivo = fraseDaFalha(erro, 'Alteração pendente de envio.').slice(0, 250);
      await bd.runAsync(falha, [motivo, foto.id, foto.revision]);
      if (demorouDemais(erro)) break; // what people typed waits for this run
    }
  }
  return true;
});
