import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { atualizar, citar, type Registro, recortar } from '@/core/db/linhas';
import { REGISTROS } from '@/registros/todos';
import { enfileirarEdicao } from './criacoes';

/**
 * Saves a form: the row and the queue get what its user changed since it opened, so two people's work on one record
 * meets. Give both as columns keep them. Where the service takes only the whole record, it gets the changes over what
 * this phone has by now. False when nothing changed.
 */
export async function salvarFormulario(
  tx: Banco,
  tabela: string,
  id: number,
  novos: Registro,
  aoAbrir: Registro,
): Promise<boolean> {
  const mudados = soMudados(tabela, novos, aoAbrir);
  if (Object.keys(mudados).length === 0) return false;
  await atualizar(tx, tabela, id, { ...mudados, _dirty: 1 });
  const linha =
    REGISTROS[tabela]?.inteiro &&
    (await tx.getFirstAsync<Registro>(`SELECT * FROM ${citar(tabela)} WHERE id = ?`, [id]));
  await enfileirarEdicao(tx, tabela, id, linha ? recortar(linha, Object.keys(novos)) : mudados);
  return true;
}
