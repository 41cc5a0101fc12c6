import type { Banco } from '@/core/db/banco';
import type { ItemDaOs, Ordem } from '@/negocio/ordens/registros';
import { resolverFotosParaImpressao, resolverImagemParaPdf } from '@/ui/documentos/imagemParaPdf';
import { listarTarefas } from '../checklist/tarefas';
import { listarEquipamentos } from '../equipamentos/equipamentos';
import { listarFotos } from '../fotos/fotos';
import { buildHTML } from './documento';

/** `faltam` counts the photos that could not be had. */
export type Relatorio = { html: string; faltam: number };

/** The report with its pictures inside. */
export async function montarRelatorio(bd: Banco, os: Ordem, empresa: string): Promise<Relatorio> {
  const itens = await bd.getAllAsync<ItemDaOs>('SELECT * FROM os_itens WHERE os_id = ? ORDER BY tipo, ordem, id', [
    os.id,
  ]);
  // Photos of another phone come from the service, and so do those whose copy here is gone.
  const guardadas = (await listarFotos(bd, os.id)).map(({ categoria, uri, uri_remota }) => ({
    categoria,
    uri: uri_remota ?? uri,
    uri_local: uri,
  }));
  const fotos = await resolverFotosParaImpressao(guardadas);
  // A signature that was given on another phone may come as a path of the service.
  const assinatura_img = (await resolverImagemParaPdf(os.assinatura_img)).uri;
  const [tarefas, equipamentos] = await Promise.all([listarTarefas(bd, os.id), listarEquipamentos(bd, os.id)]);
  return {
    html: buildHTML({ ...os, assinatura_img }, tarefas, itens, empresa, fotos, equipamentos),
    faltam: fotos.filter(({ uri }) => !uri).length,
  };
}
