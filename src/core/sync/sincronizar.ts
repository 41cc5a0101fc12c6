import { comLimite } from '@/core/comLimite';
import { medirSync } from '@/core/session/monitoramento';
import { pull, pullEmCurso } from './chegada/pull';
import { pushAntesDoPull, pushEmCurso } from './envio/push';
import { getFalhasPermanentes } from './espera/pendentes';
import { emitirSyncConcluido } from './eventos';
import { ganchos } from './ganchos';

export { proximoNumeroRecibo } from './envio/numerosRecibo';
export { descartarFalhaPermanente } from './espera/descartar';
export { DIRTY_TRACKED } from './espera/dirty';
export { getFalhasPermanentes, getPendingCount, haAlgoNaoEnviado } from './espera/pendentes';

async function executarFullSync(): Promise<void> {
  const falha = await pushAntesDoPull().then(
    () => undefined,
    (erro: unknown) => ({ erro }),
  );
  await pull(true);
  await ganchos.rearmarDeslocamentoAtivo().catch(() => undefined);
  emitirSyncConcluido();
  if (falha) throw falha.erro;
}

/** Sends what waits here, then brings what changed at the service; screens reload afterwards. */
export const fullSync = () => medirSync(executarFullSync, async () => (await getFalhasPermanentes()).length);

const terminar = (...trabalhos: (Promise<void> | undefined)[]) => Promise.allSettled(trabalhos).then(() => undefined);

/** Resolves when the running push, if any, has ended. Never fails. */
export const esperarPushAtual = () => terminar(pushEmCurso());

/** Resolves when neither a pull nor a push runs any more, or when the time is over. Never fails. */
export const aguardarSincronizacoes = (limiteMs = 15_000) =>
  comLimite(terminar(pullEmCurso(), pushEmCurso()), limiteMs);
