import type { Banco } from '@/core/db/banco';
import type { Registro } from '@/core/db/linhas';
import { nomear } from './identidade';
import { naLixeira } from './lixeiraDeProjetos';

const SEM_NOME = `SELECT e.id, e.equip_uid, coalesce(e.id_projeto, p.server_id) AS projeto
  FROM equipamentos_instalados e LEFT JOIN projetos_2d p ON p.id = e.projeto_local
  WHERE e.id < 0 AND e._dirty = 1 AND e.equip_uid IS NOT NULL`;

/**
 * An equipment of a project has one record. One made here whose answer got lost takes the name of the service's, or it
 * would stand twice, and arrive twice once its project is gone.
 */
export const reconhecerFichas = (bd: Banco, recebidas: readonly Registro[]) =>
  bd.transacao(async (tx) => {
    for (const { id, equip_uid, projeto } of await tx.getAllAsync<Registro>(SEM_NOME)) {
      const mesma = recebidas.find(
        (ficha) => ficha.equip_uid === equip_uid && ficha.id_projeto === projeto && ficha.status !== 'removido',
      );
      const nome = Number(mesma?.id);
      if (nome && !(await tx.getFirstAsync('SELECT 1 FROM equipamentos_instalados WHERE id = ?', [nome])))
        await nomear(tx, 'equipamentos_instalados', Number(id), nome);
    }
  });

/** Recorded for a project that is gone: the record follows its row here, which may be created anew, or is the client's. */
export const soltarFichas = (bd: Banco) =>
  bd.runAsync(
    `UPDATE equipamentos_instalados SET id_projeto = NULL WHERE _dirty = 1 AND equip_uid IS NOT NULL
       AND id_projeto NOT IN (SELECT coalesce(server_id, id) FROM projetos_2d WHERE NOT ${naLixeira()})`,
  );
