import type { Banco } from '@/core/db/banco';
import { mesmoNaColuna } from '@/core/db/diferencas';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { naLixeira } from '@/core/sync/chegada/lixeiraDeProjetos';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { nomear } from './identidade';

const SEM_NOME = `SELECT e.id, e.equip_uid, e.antes, coalesce(e.id_projeto, p.server_id) AS projeto
  FROM equipamentos_instalados e LEFT JOIN projetos_2d p ON p.id = e.projeto_local
  WHERE e.id < 0 AND e._dirty = 1 AND e.equip_uid IS NOT NULL`;

/** Whether the service has this record just as it was sent from here. */
function comoFoi(ficha: Registro, antes: unknown) {
  const enviada = lerRegistro(String(antes));
  return (
    Boolean(enviada.modelo) && Object.entries(enviada).every(([campo, valor]) => mesmoNaColuna(ficha[campo], valor))
  );
}

/**
 * An equipment of a project has one record. One made here whose answer got lost takes the name of the service's, or it
 * would stand twice, and arrive twice once its project is gone. A colleague's may have taken its place there since.
 */
async function reconhecer(tx: Banco, recebidas: readonly Registro[]) {
  const vivas = recebidas.filter(({ status }) => status !== 'removido');
  for (const { id, equip_uid, antes, projeto } of await tx.getAllAsync<Registro>(SEM_NOME)) {
    const mesmas = [
      ...vivas.filter((ficha) => !ficha.equip_uid && comoFoi(ficha, antes)),
      ...vivas.filter((ficha) => ficha.equip_uid === equip_uid && ficha.id_projeto === projeto),
    ];
    for (const ficha of mesmas) {
      const nome = Number(ficha.id);
      if (await tx.getFirstAsync('SELECT 1 FROM equipamentos_instalados WHERE id = ?', [nome])) continue;
      await nomear(tx, 'equipamentos_instalados', Number(id), nome);
      // Another one may be a colleague's: what was typed here does not give way to it.
      if (!comoFoi(ficha, antes)) await atualizar(tx, 'equipamentos_instalados', nome, { antes: null });
      break;
    }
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

/**
 * Recorded for a project that is gone: the record follows its row here, which may be created anew, or is the client's. The
 * one whose place it had taken on this phone keeps it at the service, and comes again.
 */
export async function soltarFichas(bd: Banco): Promise<void> {
  const { changes } = await bd.runAsync(
    `UPDATE equipamentos_instalados SET id_projeto = NULL WHERE _dirty = 1 AND equip_uid IS NOT NULL
       AND id_projeto NOT IN (SELECT coalesce(server_id, id) FROM projetos_2d WHERE NOT ${naLixeira()})`,
  );
  if (changes > 0) await pedirTudo(bd);
}
