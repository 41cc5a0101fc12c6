import type { Banco } from '@/core/db/banco';
import { instanteDaChegada, registrarChegadaDb } from '@/features/deslocamentos/chegada';
import { pararRastreio } from '@/features/deslocamentos/deslocamento';
import { deslocamentoAtivo } from '@/features/deslocamentos/registros';

/** The technician is there. A travel to the same order ends with it; one to another order goes on. */
export async function registrarChegadaLocal(bd: Banco, visitaId: number) {
  const viagem = await deslocamentoAtivo(bd);
  const ativo = viagem && { apId: viagem.apontamentoLocalId, osLocalId: viagem.osLocalId };
  const { resultado, fechouDeslocamento } = await registrarChegadaDb(bd, { visitaId, ativo, ...instanteDaChegada() });
  if (fechouDeslocamento) await pararRastreio().catch(() => undefined); // the arrival is recorded all the same
  return resultado;
}
