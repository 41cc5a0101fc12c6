import { scheduleAutoPush } from '@/core/db/fila';
import { registros } from '@/core/db/linhas';
import { _upsertComServerId } from '@/core/sync/chegada/aplicar';
import { esconderProjetos, esvaziarLixeira, naLixeira } from '@/core/sync/chegada/lixeiraDeProjetos';
import { linhasDe } from '@/core/sync/chegada/remover';
import { lista, type Passo } from '@/core/sync/chegada/secoes';
import { soltarFichas } from '@/core/sync/nomes/fichasSemResposta';

/** A drawing that is newer here than in the answer stays. */
export const _upsertProjetos2d: Passo = async (c) => {
  const { bd, resposta } = c;
  const recebidos = registros(resposta.projetos_2d);
  if (recebidos.length > 0) {
    const linhas = await bd.getAllAsync<{ server_id: number; revisao: number | null }>(
      'SELECT server_id, revisao FROM projetos_2d WHERE server_id IS NOT NULL',
    );
    const aqui = new Map<unknown, number>(linhas.map(({ server_id, revisao }) => [server_id, revisao ?? 0]));
    const atuais = recebidos.filter(({ id, revisao }) => !revisao || Number(revisao) >= (aqui.get(id) ?? 0));
    // Restored: what waited here for it can go.
    const voltam = `SELECT 1 FROM projetos_2d WHERE ${naLixeira()} AND server_id IN (SELECT value FROM json_each(?))`;
    if (await bd.getFirstAsync(voltam, [JSON.stringify(atuais.map(({ id }) => id))])) scheduleAutoPush();
    await _upsertComServerId(c, 'projetos_2d', atuais, (projeto) => ({
      ...projeto,
      id_cliente_remoto: projeto.id_cliente ?? null,
    }));
    await bd.runAsync(
      'UPDATE projetos_2d SET id_cliente = NULL WHERE _dirty = 0 AND id_cliente NOT IN (SELECT id FROM clientes)',
    );
  }
  const excluidos = `${linhasDe('projetos_2d', '$ids')} AND coalesce(_dirty, 0) = 0 AND _deleted = 0`;
  await esconderProjetos(bd, excluidos, { $ids: JSON.stringify(lista(resposta.projetos_2d_excluidos)) });
  await esvaziarLixeira(bd);
  await soltarFichas(bd);
};
