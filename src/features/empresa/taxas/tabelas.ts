import { numOuNull } from '@/core/numeros';

/** The fees of one card machine, in percent. Its position in a list ties it to the same machine of another list. */
export type TaxasMaquina = {
  nome: string;
  icone: string;
  debito: number;
  /** From 1 to 12 instalments. */
  credito: readonly number[];
};

export type Taxas = readonly TaxasMaquina[];

export const TAXAS_PADRAO: Taxas = [
  {
    nome: 'InfinitePay',
    icone: 'infinity',
    debito: 1.37,
    credito: [3.15, 5.39, 6.12, 6.85, 7.57, 8.28, 8.99, 9.69, 10.38, 11.06, 11.74, 12.4],
  },
  {
    nome: 'Stone',
    icone: 'credit-card-outline',
    debito: 0.99,
    credito: [2.49, 4.19, 4.89, 5.59, 6.29, 6.99, 7.69, 8.39, 9.09, 9.79, 10.49, 11.19],
  },
  {
    nome: 'PagSeguro',
    icone: 'credit-card-outline',
    debito: 1.98,
    credito: [1.41, 2.82, 4.23, 5.64, 7.05, 8.46, 9.87, 11.28, 12.69, 14.1, 15.51, 16.92],
  },
  {
    nome: 'Cielo',
    icone: 'credit-card-outline',
    debito: 1.6,
    credito: [2.99, 5.09, 5.79, 6.49, 7.19, 7.89, 8.59, 9.29, 9.99, 10.69, 11.39, 12.09],
  },
  {
    nome: 'Mercado Pago',
    icone: 'credit-card-outline',
    debito: 1.49,
    credito: [3.09, 5.19, 5.99, 6.79, 7.59, 8.39, 9.19, 9.99, 10.79, 11.59, 12.39, 13.19],
  },
  {
    nome: 'SumUp',
    icone: 'credit-card-outline',
    debito: 1.5,
    credito: [2.99, 4.99, 5.79, 6.59, 7.39, 8.19, 8.99, 9.79, 10.59, 11.39, 12.19, 12.99],
  },
  {
    nome: 'Rede',
    icone: 'credit-card-outline',
    debito: 1.5,
    credito: [2.89, 4.89, 5.59, 6.29, 6.99, 7.69, 8.39, 9.09, 9.79, 10.49, 11.19, 11.89],
  },
];

/** The credit fee for so many instalments. A table that ends early gives its last fee. */
export const getTaxaParaParcelas = ({ credito }: Pick<TaxasMaquina, 'credito'>, parcelas: number): number =>
  credito[Math.min(12, Math.max(1, parcelas)) - 1] ?? credito.at(-1) ?? 0;

export const iconeMaquina = (nome?: string | null) =>
  nome && /^[a-z0-9-]+$/.test(nome) ? nome : 'credit-card-outline';

/** What came from a file or from the service, when it is a list with at least one machine. */
export const comoTaxas = (valor: unknown): Taxas | undefined =>
  Array.isArray(valor) && valor.length > 0 ? valor : undefined;

export const comMaquina = (taxas: Taxas, posicao: number, nova: TaxasMaquina): Taxas =>
  taxas.map((maquina, i) => (i === posicao ? nova : maquina));

export const textoDaTaxa = (taxa: number) => Number(taxa).toFixed(2).replace('.', ',');

/** A typed fee, or null for what is no percentage. */
export function lerTaxa(texto: string): number | null {
  const taxa = numOuNull(texto);
  return taxa !== null && taxa >= 0 && taxa <= 100 ? taxa : null;
}
