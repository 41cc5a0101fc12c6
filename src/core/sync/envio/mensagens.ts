import type { Banco } from '@/core/db/banco';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { lerPayload } from '@/core/sync/nomes/referencias';

// The service takes all texts for clients at once. A waiting change names those that were changed here (`_mensagens`) and
// keeps the service's as this phone knows them (`_textos`): they meet when it leaves, so a colleague's texts stay.

const MUDANCAS = `entidade = 'agenda_config'
  AND CASE WHEN json_valid(payload) THEN json_type(payload, '$._mensagens') END = 'object'`;

/** These texts with the changed ones over them; an empty one stands for the app's own. */
export const comMensagens = (textos: Registro, mudadas: Registro): Registro =>
  Object.fromEntries(Object.entries({ ...textos, ...mudadas }).filter(([, texto]) => texto));

export const mensagensDe = ({ mensagens }: Registro): Registro =>
  ehRegistro(mensagens) ? mensagens : lerRegistro(String(mensagens ?? ''));

/** The service's texts beneath the waiting changes; null when none waits. */
export async function lerTextosDoServico(tx: Banco): Promise<Registro | null> {
  const mudanca = await tx.getFirstAsync<{ payload: string }>(
    `SELECT payload FROM sync_queue WHERE ${MUDANCAS} LIMIT 1`,
  );
  const { _textos, ...antiga } = lerPayload(mudanca?.payload ?? '');
  return mudanca && (ehRegistro(_textos) ? _textos : mensagensDe(antiga));
}

/** A pull tells them only once. */
export const renovarTextosDoServico = (tx: Banco, config: Registro) =>
  tx.runAsync(`UPDATE sync_queue SET payload = json_set(payload, '$._textos', json(?)) WHERE ${MUDANCAS}`, [
    JSON.stringify(mensagensDe(config)),
  ]);

/**
 * Lets the first change that can leave go, over these texts of the service; without them all wait. The next one follows
 * the answer: it would bring along a text that was refused, which later goes again over a colleague's.
 */
export async function liberarMensagens(bd: Banco, atuais: Registro | null): Promise<void> {
  await bd.runAsync(`UPDATE sync_queue SET payload = json_remove(payload, '$._atuais') WHERE ${MUDANCAS}`);
  if (!atuais) return;
  await bd.runAsync(
    `UPDATE sync_queue SET payload = json_set(payload, '$._atuais', json(?))
     WHERE id = (SELECT min(id) FROM sync_queue WHERE ${MUDANCAS} AND coalesce(falha_permanente, 0) = 0)`,
    [JSON.stringify(atuais)],
  );
}

/** What the service receives for such a change, or null while that waits. Others stay as they are. */
export function resolverMensagens({ _mensagens, _textos, _atuais, ...dados }: Registro): Registro | null {
  if (!ehRegistro(_mensagens)) return dados;
  return ehRegistro(_atuais) ? { ...dados, mensagens: comMensagens(_atuais, _mensagens) } : null;
}

/** An earlier change without the texts that a later one has changed again. */
export function semTextosDe(posterior: Registro, { _mensagens, ...dados }: Registro): Registro {
  if (!ehRegistro(_mensagens)) return dados;
  const trocados = ehRegistro(posterior._mensagens) ? posterior._mensagens : {};
  const restam = Object.entries(_mensagens).filter(([chave]) => !(chave in trocados));
  return { ...dados, _mensagens: Object.fromEntries(restam) };
}
