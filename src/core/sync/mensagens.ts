import type { Banco } from '@/core/db/banco';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { lerPayload } from './referencias';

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

/** Gives each change that can leave what the service is to have. Without `atuais` they wait. */
export async function juntarMensagens(bd: Banco, atuais: Registro | null): Promise<void> {
  let mensagens = atuais;
  let incerto = false;
  const fila = await bd.getAllAsync<{ id: number; payload: string; enviado: number | null }>(
    `SELECT id, payload, enviado FROM sync_queue WHERE ${MUDANCAS} AND coalesce(falha_permanente, 0) = 0 ORDER BY id`,
  );
  for (const { id, payload: antes, enviado } of fila) {
    const dados = lerPayload(antes);
    mensagens = mensagens && comMensagens(mensagens, dados._mensagens as Registro);
    const payload = JSON.stringify({ ...dados, mensagens, _espera: incerto || undefined });
    await bd.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [payload, id]);
    // It may have arrived already, and a colleague's text over it: what follows waits for its answer.
    incerto ||= Boolean(enviado);
  }
}
