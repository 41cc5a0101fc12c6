import { ehRegistro } from '@/core/db/linhas';
import { pedirMudancas } from '@/core/sync/chegada/pull';
import { lerTextosDoServico, liberarMensagens, mensagensDe } from '@/core/sync/envio/mensagens';
import type { Envio } from '@/core/sync/ganchos';

/** Just before changed texts for clients leave, they are laid over those that the service has by now. */
export const juntarMensagens: Envio = async (trabalho) => {
  const { bd } = trabalho;
  const conhecidos = await lerTextosDoServico(bd);
  if (!conhecidos) return;
  const novidades = await pedirMudancas(trabalho).catch(() => null);
  const config = novidades?.resposta.agenda_config;
  await liberarMensagens(bd, novidades && (ehRegistro(config) ? mensagensDe(config) : conhecidos));
};
