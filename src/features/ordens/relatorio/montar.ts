import type { Banco } from '@/core/db/banco';
import type { ItemDaOs, Ordem } from '@/negocio/ordens/registros';
import { resolverFotosParaImpressao, resolverImagemParaPdf } from '@/ui/documentos/imagemParaPdf';
import { listarTarefas } from '../checklist/tarefas';
import { listarEquipamentos } from '../equipamentos/equipamentos';
import { listarFotos } from '../fotos/fotos';
import { buildHTML } from './documento';

/** `faltam` counts the photos that could not be had. */
export type Relatorio = { html: string; faltam: number };

/** What changes in a row when it is merely sent. */
const DO_ENVIO = new Set(['_dirty', 'server_id', 'revision', 'atualizado_em', 'enviada', 'uri_remota']);

/**
 * The report with its pictures inside. `prontos` keeps a complete one until something that it tells has changed: a
 * synchronisation must not scale all photos again under the reader's eyes.
 */
export async function montarRelatorio(bd: Banco, os: Ordem, empresa: string, prontos = new Map<string, Relatorio>()) {
  const [itens, tarefas, equipamentos, fotosDaOs] = await Promise.all([
    bd.getAllAsync<ItemDaOs>('SELECT * FROM os_itens WHERE os_id = ? ORDER BY tipo, ordem, id', [os.id]),
    listarTarefas(bd, os.id),
    listarEquipamentos(bd, os.id),
    listarFotos(bd, os.id),
  ]);
  const dizeres = JSON.stringify([os, itens, tarefas, equipamentos, fotosDaOs], (campo, valor) =>
    DO_ENVIO.has(campo) ? undefined : valor,
  );
  const pronto = prontos.get(dizeres);
  if (pronto) return pronto;

  // Photos of another phone come from the service, and so do those whose copy here is gone.
  const guardadas = fotosDaOs.map(({ categoria, uri, uri_remota }) => ({
    categoria,
    uri: uri_remota ?? uri,
    uri_local: uri,
  }));
  const fotos = (await resolverFotosParaImpressao(guardadas)).filter(({ uri }) => uri);
  // A signature that was given on another phone may come as a path of the service.
  const assinatura_img = (await resolverImagemParaPdf(os.assinatura_img)).uri;
  const relatorio: Relatorio = {
    html: buildHTML({ ...os, assinatura_img }, tarefas, itens, empresa, fotos, equipamentos),
    faltam: fotosDaOs.length - fotos.length,
  };
  // One that lacks photos is built again, for the signal may be back.
  if (relatorio.faltam === 0) prontos.set(dizeres, relatorio);
  return relatorio;
}
