import type { Banco } from '@/core/db/banco';
import { mesmoNaColuna } from '@/core/db/diferencas';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { nomear } from './identidade';
import { naLixeira } from './lixeiraDeProjetos';

const SEM_NOME = `SELECT e.id, e.equip_uid, coalesce(e.id_projeto, p.server_id) AS projeto
  FROM equipamentos_instalados e LEFT JOIN projetos_2d p ON p.id = e.projeto_local
  WHERE e.id < 0 AND e._dirty = 1 AND e.equip_uid IS NOT NULL`;

/**
 * An equipment of a project has one record. One made here whose answer got lost takes the name of the service's, or it
 * would stand twice, and arrive twice once its project is gone.
 */
async function reconhecer(tx: Banco, recebidas: readonly Registro[]) {
  for (const { id, equip_uid, projeto } of await tx.getAllAsync<Registro>(SEM_NOME)) {
    const mesma = recebidas.find(
      (ficha) => ficha.equip_uid === equip_uid && ficha.id_projeto === projeto && ficha.status !== 'removido',
    );
    const nome = Number(mesma?.id);
    if (nome && !(await tx.getFirstAsync('SELECT 1 FROM equipamentos_instalados WHERE id = ?', [nome])))
      await nomear(tx, 'equipamentos_instalados', Number(id), nome);
  }
}

/** A record that waits goes whole, and no pull replaces it: what its user left alone is renewed, or he would undo it. */
async function renovar(tx: Banco, recebidas: readonly Registro[]) {
  for (const linha of await tx.getAllAsync<Registro>(
    'SELECT * FROM equipamentos_instalados WHERE _dirty = 1 AND antes IS NOT NULL',
  )) {
    const recebida = recebidas.find(({ id }) => id === linha.id);
    if (!recebida) continue;
    const antes = lerRegistro(String(linha.antes));
    const campos = Object.keys(antes).filter((campo) => campo in recebida);
    const intocados = campos.filter((campo) => mesmoNaColuna(linha[campo], antes[campo]));
    await atualizar(tx, 'equipamentos_instalados', Number(linha.id), {
      ...recortar(recebida, intocados),
      antes: { ...antes, ...recortar(recebida, campos) },
    });
  }
}

export const receberFichas = (bd: Banco, recebidas: readonly Registro[]) =>
  bd.transacao(async (tx) => {
    await reconhecer(tx, recebidas);
    await renovar(tx, recebidas);
  });

/** Recorded for a project that is gone: the record follows its row here, which may be created anew, or is the client's. */
export const soltarFichas = (bd: Banco) =>
  bd.runAsync(
    `UPDATE equipamentos_instalados SET id_projeto = NULL WHERE _dirty = 1 AND equip_uid IS NOT NULL
       AND id_projeto NOT IN (SELECT coalesce(server_id, id) FROM projetos_2d WHERE NOT ${naLixeira()})`,
  );
