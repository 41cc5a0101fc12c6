import type { Banco } from '@/core/db/banco';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerPayload } from './referencias';

const ESPERANDO = `SELECT id, payload, falha_permanente FROM sync_queue
  WHERE entidade = 'agenda_config' AND CASE WHEN json_valid(payload) THEN json_type(payload, '$._mensagens') END = 'object'
  ORDER BY id`;

/** These texts with the changed ones over them; an empty one stands for the app's own. */
export const comMensagens = (textos: Registro, mudadas: Registro): Registro =>
  Object.fromEntries(Object.entries({ ...textos, ...mudadas }).filter(([, texto]) => texto));

/**
 * The service takes all texts for clients at once. The waiting changes get those that it has by now, with the ones that
 * were changed here over them, so a colleague's stay.
 */
export async function renovarMensagens(bd: Banco, config: Registro): Promise<void> {
  let textos = ehRegistro(config.mensagens) ? config.mensagens : lerPayload(String(config.mensagens ?? ''));
  const fila = await bd.getAllAsync<{ id: number; payload: string; falha_permanente: number | null }>(ESPERANDO);
  for (const { id, payload, falha_permanente } of fila) {
    const dados = lerPayload(payload);
    const mensagens = comMensagens(textos, dados._mensagens as Registro);
    await bd.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [JSON.stringify({ ...dados, mensagens }), id]);
    if (!falha_permanente) textos = mensagens;
  }
}
