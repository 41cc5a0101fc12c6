import type { Banco } from '@/core/db/banco';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { aoEnviarAutomaticamente, scheduleAutoPush } from '@/core/db/fila';
import { useAppStore } from '@/core/session/estado';
import { epocaAtual } from '@/core/session/sessao';
import { pull } from '@/core/sync/chegada/pull';
import { rearmarFalhasPassageiras } from '@/core/sync/espera/falhas';
import { getPendingCount, haAlgoNaoEnviado } from '@/core/sync/espera/pendentes';
import { emitirSyncConcluido } from '@/core/sync/eventos';
import { type Envio, ganchos } from '@/core/sync/ganchos';
import { comecarTrabalho } from '@/core/sync/trabalho';
import { enviarSozinhas } from './envios';
import { _pushGenerico, esquecerIdDoAparelho } from './lote';

/** Full synchronisations under way: they pull by themselves once the push has ended. */
let emFullSync = 0;

const TROCAR_ID = 'trocar_aparelho_id';

/**
 * For a sign-in: the data may be a copy from an old phone that is still in use, and the service would take the two for
 * one. What waits needs the old id, as it may have arrived already, also from there: then the id changes once it is sent.
 */
export async function trocarIdDoAparelho(bd: Banco): Promise<void> {
  if (await haAlgoNaoEnviado().catch(() => true)) return configSet(bd, TROCAR_ID, '1');
  await esquecerIdDoAparelho(bd);
  await configApagar(bd, TROCAR_ID);
}

async function _doPush(): Promise<void> {
  const trabalho = await comecarTrabalho();
  if (!trabalho) return;
  // Counted first: what is refused again each time is no progress.
  const pendentes = await getPendingCount();
  await rearmarFalhasPassageiras(trabalho.bd);
  await enviarSozinhas(trabalho);
  const { antesDosLotes, entreOsLotes, depoisDosLotes } = ganchos.envios();
  let mudou = false;
  const enviar = async (envios: readonly Envio[]) => {
    for (const envio of envios) if ((await envio(trabalho)) === true) mudou = true;
  };
  await enviar(antesDosLotes);
  const primeiro = await _pushGenerico(trabalho);
  await enviar(entreOsLotes);
  const segundo = await _pushGenerico(trabalho);
  await enviar(depoisDosLotes);
  // A push sends only so much: as long as it gets on, another one follows soon.
  const restam = await getPendingCount();
  if (restam > 0 && restam < pendentes) scheduleAutoPush();
  if (restam === 0 && (await configGet(trabalho.bd, TROCAR_ID))) await trocarIdDoAparelho(trabalho.bd);
  if (emFullSync > 0) return;
  if (mudou) emitirSyncConcluido();
  if (!(primeiro || segundo)) return;
  // Screens may still show records by the ids that they had before.
  await pull(true).then(emitirSyncConcluido, () => undefined);
}

let atual: { epoca: number; fim: Promise<void> } | undefined;

/** The running push, if any. */
export const pushEmCurso = () => atual?.fim;

/** Sends what waits on this phone. A call joins the running push of the same session. */
export function push(): Promise<void> {
  const epoca = epocaAtual();
  if (atual?.epoca === epoca) return atual.fim;
  const { setSyncEstado } = useAppStore.getState();
  setSyncEstado({ enviando: true });
  const envio = { epoca, fim: Promise.resolve() };
  envio.fim = _doPush().finally(() => {
    if (atual !== envio) return;
    atual = undefined;
    setSyncEstado({ enviando: false });
  });
  atual = envio;
  return envio.fim;
}

/** The push of a full synchronisation, which pulls afterwards. */
export async function pushAntesDoPull(): Promise<void> {
  emFullSync += 1;
  try {
    await push();
  } finally {
    emFullSync -= 1;
  }
}

/** A push that runs already may have begun before the change that asks for this one. */
aoEnviarAutomaticamente(async () => {
  await pushEmCurso()?.catch(() => undefined);
  await push();
});
