import { ehRegistro } from '@/core/db/linhas';
import type { Envio } from '@/core/sync/ganchos';
import { renovarMensagens } from '@/core/sync/mensagens';
import { pedirMudancas } from '@/core/sync/pull';

const POR_ENVIAR = `SELECT 1 FROM sync_queue
  WHERE entidade = 'agenda_config' AND coalesce(falha_permanente, 0) = 0 AND instr(payload, '"_mensagens"') LIMIT 1`;

/** Just before changed texts for clients leave, they are laid over the service's. */
export const juntarMensagens: Envio = async (trabalho) => {
  const { bd } = trabalho;
  if (!(await bd.getFirstAsync(POR_ENVIAR))) return;
  // Without an answer nothing leaves either; what is no news, a pull has told already.
  const config = (await pedirMudancas(trabalho).catch(() => undefined))?.resposta.agenda_config;
  if (ehRegistro(config)) await renovarMensagens(bd, config);
};
