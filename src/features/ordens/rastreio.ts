import type { Banco } from '@/core/db/banco';
import { pararRastreio } from '@/features/deslocamentos/deslocamento';
import { deslocamentoAtivo } from '@/features/deslocamentos/registros';

/** Makes a change that may end the user's travel; when it does, the phone stops sharing its position. */
export async function soltandoRastreio<T>(bd: Banco, mudanca: () => Promise<T>): Promise<T> {
  const antes = await deslocamentoAtivo(bd);
  const resultado = await mudanca();
  // Not awaited: it also sends the last points, and a save never waits for the network.
  if (antes && antes.id !== (await deslocamentoAtivo(bd))?.id) void pararRastreio().catch(() => undefined);
  return resultado;
}
