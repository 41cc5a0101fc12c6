import { aoEnviarAutomaticamente, scheduleAutoPush } from '@/core/db/fila';
import { useAppStore } from '@/core/session/estado';
import { epocaAtual } from '@/core/session/sessao';
import { enviarSozinhas } from './envios';
import {
  backfillProjeto2dLinks,
  enviarBancoDeFotos,
  enviarLinhasSemFila,
  processarFotosCatalogoPendentes,
} from './enviosDeLinhas';
import { enviarProjetosECompras } from './enviosDeProjetosECompras';
import { emitirSyncConcluido } from './eventos';
import { rearmarFalhasPassageiras } from './falhas';
import { ganchos } from './ganchos';
import { enviarLote } from './lote';
import { getPendingCount } from './pendentes';
import { pull } from './pull';
import { comecarTrabalho } from './trabalho';

/** Full synchronisations under way: they pull by themselves once the push has ended. */
let completas = 0;

async function executar(): Promise<void> {
  const trabalho = await comecarTrabalho();
  if (!trabalho) return;
  // Counted first: what is refused again each time is no progress.
  const pendentes = await getPendingCount();
  await rearmarFalhasPassageiras(trabalho.bd);
  await enviarSozinhas(trabalho);
  await enviarBancoDeFotos(trabalho);
  await ganchos.enviarFotosOsPendentes();
  await ganchos.enviarTriagensPendentes();
  await enviarLinhasSemFila(trabalho);
  const comprou = await enviarProjetosECompras(trabalho);
  const primeiro = await enviarLote(trabalho);
  await backfillProjeto2dLinks(trabalho);
  const segundo = await enviarLote(trabalho);
  await processarFotosCatalogoPendentes(trabalho);
  // A push sends only so much: as long as it gets on, another one follows soon.
  const restam = await getPendingCount();
  if (restam > 0 && restam < pendentes) scheduleAutoPush();
  if (completas > 0) return;
  if (comprou) emitirSyncConcluido(); // an open request shows its number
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
  envio.fim = executar().finally(() => {
    if (atual !== envio) return;
    atual = undefined;
    setSyncEstado({ enviando: false });
  });
  atual = envio;
  return envio.fim;
}

/** The push of a full synchronisation, which pulls afterwards. */
export async function pushAntesDoPull(): Promise<void> {
  completas += 1;
  try {
    await push();
  } finally {
    completas -= 1;
  }
}

aoEnviarAutomaticamente(push);
