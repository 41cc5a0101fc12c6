import { ehRegistro, type Registro } from '@/core/db/linhas';
import type { Envio } from '@/core/sync/ganchos';
import { pedirMudancas } from '@/core/sync/pull';
import { lerPayload } from '@/core/sync/referencias';

const POR_ENVIAR = `SELECT id, payload FROM sync_queue
  WHERE entidade = 'agenda_config' AND coalesce(enviado, 0) = 0 AND coalesce(falha_permanente, 0) = 0
    AND CASE WHEN json_valid(payload) THEN json_type(payload, '$._mensagens') END = 'object' ORDER BY id`;

/** These texts with the changed ones over them; an empty one stands for the app's own. */
export const comMensagens = (textos: Registro, mudadas: Registro): Registro =>
  Object.fromEntries(Object.entries({ ...textos, ...mudadas }).filter(([, texto]) => texto));

/**
 * The service takes all texts for clients at once. Just before they leave, the ones that were changed here go over those
 * that it has by now, so a colleague's stay.
 */
export const juntarMensagens: Envio = async (trabalho) => {
  const { bd } = trabalho;
  const fila = await bd.getAllAsync<{ id: number; payload: string }>(POR_ENVIAR);
  if (fila.length === 0) return;
  // Without an answer nothing leaves either; without news, those on this phone are the service's.
  const config = (await pedirMudancas(trabalho).catch(() => undefined))?.resposta.agenda_config;
  if (!ehRegistro(config)) return;
  let textos: Registro = ehRegistro(config.mensagens) ? config.mensagens : lerPayload(String(config.mensagens ?? ''));
  for (const { id, payload } of fila) {
    const dados = lerPayload(payload);
    textos = comMensagens(textos, dados._mensagens as Registro);
    await bd.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [
      JSON.stringify({ ...dados, mensagens: textos }),
      id,
    ]);
  }
};
