import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { useAppStore } from '@/core/session/estado';
import { epocaAtual } from '@/core/session/sessao';

/** The session that is known to have its data: it need not ask again. */
let completa: number | undefined;

/** Whether this phone's first download has ended. Until then nobody can call a list empty: ask before you read it. */
export async function jaBaixou(bd: Banco): Promise<boolean> {
  const epoca = epocaAtual();
  if (completa === epoca || useAppStore.getState().simulandoEmpresa) return true;
  if ((await configGet(bd, 'last_sync')) === null) return false;
  completa = epoca;
  return true;
}
