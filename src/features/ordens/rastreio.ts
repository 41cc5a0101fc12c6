import type { Banco } from '@/core/db/banco';
import { pararRastreio } from '@/features/deslocamentos/deslocamento';
import { deslocamentoAtivo } from '@/features/deslocamentos/registros';

/** Makes a change that may end the user's travel; when it does, the phone stops sharing its position. */
export async function soltandoRastreio<T>(bd: Banco, mudanca: () => Promise<T>): Promise<T> {
  const antes = await deslocamentoAtivo(bd);
  const resultado = await mudanca();
  if (antes && antes.apontamentoLocalId !== (await deslocamentoAtivo(bd))?.apontamentoLocalId)
    await pararRastreio().catch(() => undefined); // the change is saved all the same
  return resultado;
}
