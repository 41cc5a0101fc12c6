import type { Banco } from '@/core/db/banco';
import { ehArquivoLocal } from '@/core/session/midia';
import type { ItemDaOs, Ordem } from '@/negocio/ordens/registros';
import { resolverFotosParaImpressao, resolverImagemParaPdf } from '@/ui/documentos/imagemParaPdf';
import { listarTarefas } from '../checklist/tarefas';
import { listarEquipamentos } from '../equipamentos/equipamentos';
import { listarFotos } from '../fotos/fotos';
import { buildHTML } from './documento';

/** The report with its pictures inside: the photos that are on this phone, scaled down. */
export async function montarRelatorio(bd: Banco, os: Ordem, empresa: string): Promise<string> {
  const itens = await bd.getAllAsync<ItemDaOs>('SELECT * FROM os_itens WHERE os_id = ? ORDER BY tipo, ordem, id', [
    os.id,
  ]);
  const noAparelho = (await listarFotos(bd, os.id)).filter(({ uri }) => ehArquivoLocal(uri));
  const fotos = (await resolverFotosParaImpressao(noAparelho)).filter(({ uri }) => uri);
  // A signature that was given on another phone may come as a path of the service.
  const assinatura_img = (await resolverImagemParaPdf(os.assinatura_img)).uri;
  const [tarefas, equipamentos] = await Promise.all([listarTarefas(bd, os.id), listarEquipamentos(bd, os.id)]);
  return buildHTML({ ...os, assinatura_img }, tarefas, itens, empresa, fotos, equipamentos);
}
