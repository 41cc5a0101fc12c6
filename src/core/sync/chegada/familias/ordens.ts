import { registros } from '@/core/db/linhas';
import { resolveMediaUrl } from '@/core/session/api';
import { inteiros, type Passo } from '@/core/sync/chegada/secoes';
import { ganchos } from '@/core/sync/ganchos';

export const osInteiras = inteiros('os', 'os_completas_ids');

export const fotosDaOs: Passo = async ({ bd, resposta, mapaOs, fotos }) => {
  const { os_fotos, os_fotos_completas_os_ids } = resposta;
  const soltas = await ganchos.aplicarFotosOsPull(
    bd,
    os_fotos,
    os_fotos_completas_os_ids,
    mapaOs,
    resolveMediaUrl,
    fotos,
  );
  for (const uri of soltas) await ganchos.limparCopiaFoto(uri).catch(() => undefined);
};

/** A pendency recorded with a visit's result travelled inside the visit: here the service names it. */
export const reconhecerPendenciasDasVisitas: Passo = async ({ bd, resposta }) => {
  const comVisita = registros(resposta.os_pendencias).filter(({ agenda_visita_id }) => agenda_visita_id);
  for (const { id, agenda_visita_id } of comVisita)
    await bd.runAsync(
      `UPDATE os_pendencias SET server_id = $id
       WHERE id = (SELECT min(id) FROM os_pendencias WHERE server_id IS NULL AND agenda_visita_id = $visita
           AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'os_pendencias' AND operacao = 'create'))
         AND NOT EXISTS (SELECT 1 FROM os_pendencias WHERE server_id = $id)`,
      { $id: Number(id), $visita: Number(agenda_visita_id) },
    );
};

/** A visit's pendency stands in no longer where the service has sent its own, or kept a result that opens none. */
export const esquecerPendenciasProvisorias: Passo = async ({ bd }) => {
  const resultado = "CASE WHEN json_valid(resultado_visita_json) THEN resultado_visita_json ->> 'resultado' END";
  await bd.runAsync(
    `DELETE FROM os_pendencias WHERE server_id IS NULL AND coalesce(_dirty, 0) = 0 AND agenda_visita_id > 0
       AND agenda_visita_id IN (SELECT agenda_visita_id FROM os_pendencias WHERE server_id IS NOT NULL UNION
         SELECT server_id FROM agenda_visitas
         WHERE coalesce(_dirty, 0) = 0 AND coalesce(${resultado}, 'realizado') = 'realizado')`,
  );
};
