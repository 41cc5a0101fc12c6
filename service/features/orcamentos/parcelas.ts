import { lerJson } from '@/core/json';
import type { ConfigDoOrcamento } from '@/features/documentos/ajustes/config';
import { fmt } from '@/ui/textos/formatos';

/** The fees by number of instalments, as they were frozen in the quote. */
function taxasDoCredito({ simulador_parcelamento, sim_taxa_credito }: ConfigDoOrcamento): unknown[] {
  const taxas = simulador_parcelamento && lerJson(String(sim_taxa_credito));
  return Array.isArray(taxas) ? taxas : [];
}

/** The price of which this remains after the machine's percentage. No price pays for 100 % and more. */
const comTaxa = (valor: number, taxa: number) => (taxa < 100 ? (100 * valor) / (100 - taxa) : 0);

/** The ways to pay a total by credit card, with the fees that were frozen in the quote. */
export function opcoesDeParcelas(ajustes: ConfigDoOrcamento, { total, desconto }: { total: number; desconto: number }) {
  // The bases differ when the discount holds for cash only. Versions and offers may have changed the total since.
  const base = Number(ajustes.sim_base_parcelado) > Number(ajustes.sim_base_avista) ? total + desconto : total;
  return taxasDoCredito(ajustes).flatMap((taxa, posicao) => {
    const vezes = posicao + 1;
    const semJuros = vezes <= Number(ajustes.sim_teto_sem_juros) || Number(taxa) === 0;
    const paga = semJuros ? base : comTaxa(base, Number(taxa));
    if (paga <= 0 || (vezes > 1 && paga / vezes < Number(ajustes.sim_parcela_minima))) return [];
    const juros = semJuros ? 'sem juros' : `(${fmt.brl(paga)})`;
    return { vezes, rotulo: `${vezes}× de ${fmt.brl(paga / vezes)} ${juros}` };
  });
}
