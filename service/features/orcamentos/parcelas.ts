import type { ConfigDoOrcamento } from '@/features/documentos/ajustes/config';
import { fatorDoRepasse, taxasGuardadas } from '@/features/editorDeOrcamento/condicoes/textos';
import { fmt } from '@/ui/textos/formatos';

/** The ways to pay a total by credit card, with the fees that were frozen in the quote. */
export function opcoesDeParcelas(ajustes: ConfigDoOrcamento, { total, desconto }: { total: number; desconto: number }) {
  const taxas = ajustes.simulador_parcelamento ? (taxasGuardadas(ajustes)?.credito ?? []) : [];
  // The bases differ when the discount holds for cash only. Versions and offers may have changed the total since.
  const base = Number(ajustes.sim_base_parcelado) > Number(ajustes.sim_base_avista) ? total + desconto : total;
  return taxas.flatMap((taxa, posicao) => {
    const vezes = posicao + 1;
    const fator = vezes <= Number(ajustes.sim_teto_sem_juros) ? 1 : fatorDoRepasse(Number(taxa));
    const paga = base * (fator ?? 0);
    if (paga <= 0 || (vezes > 1 && paga / vezes < Number(ajustes.sim_parcela_minima))) return [];
    const juros = fator === 1 ? 'sem juros' : `(${fmt.brl(paga)})`;
    return { vezes, rotulo: `${vezes}× de ${fmt.brl(paga / vezes)} ${juros}` };
  });
}
