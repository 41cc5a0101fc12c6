import { paraMs } from '@/core/datas';
import { numOuNull } from '@/core/numeros';
import { semAcento } from '@/ui/textos/semAcento';

export type TipoDeItem = 'produto' | 'servico';

export type ComPreco = { preco?: number | null; preco_promocional?: number | null; promocao_fim?: string | null };

/** An end given as a day is that day's first moment; one that cannot be read is no end. */
export function emPromocao(item: ComPreco | null | undefined): boolean {
  if (!(Number(item?.preco_promocional) > 0)) return false;
  const fim = paraMs(item?.promocao_fim);
  return fim === null || Date.now() <= fim;
}

/** What the item costs now. */
export const precoVigente = (item: ComPreco | null | undefined) =>
  Number(emPromocao(item) ? item?.preco_promocional : item?.preco) || 0;

/** The price to strike out beside a promotional one. */
export const precoCheio = (item: ComPreco | null | undefined) =>
  emPromocao(item) && Number(item?.preco) > 0 ? Number(item?.preco) : null;

export type Promovido<T> = Omit<T, 'preco'> & { preco: number; preco_tabela: number | null; em_promocao: boolean };

/** The rows with today's price in `preco`. */
export const aplicarPromocao = <T extends ComPreco>(linhas: readonly T[]): Promovido<T>[] =>
  linhas.map((linha) => ({
    ...linha,
    preco: precoVigente(linha),
    preco_tabela: precoCheio(linha),
    em_promocao: emPromocao(linha),
  }));

export const MARGEM_MAX = 99;

/** What a margin field holds after a keystroke: digits with one decimal comma at most. */
export function limitarMargem(texto: string | null | undefined): string {
  const [inteiro = '', ...resto] = (texto ?? '').replace(/[^\d.,]/g, '').split(/[.,]/);
  const limpo = resto.length > 0 ? `${inteiro},${resto.join('')}` : inteiro;
  return (numOuNull(limpo) ?? 0) > MARGEM_MAX ? String(MARGEM_MAX) : limpo;
}

/** The margin is the share of the price that is profit: a cost of 100 at 30 % sells for "142.86". */
export function precoPorMargem(custo: string | null | undefined, margem: string | null | undefined): string | null {
  const valor = numOuNull(custo) ?? 0;
  const parte = Math.min(numOuNull(margem) ?? 0, MARGEM_MAX);
  return valor > 0 && parte > 0 ? (valor / (1 - parte / 100)).toFixed(2) : null;
}

/** The whole percentage of the price that is profit; none without a price or a cost. */
export const margem = ({ preco, custo }: { preco: number | null; custo: number | null }) =>
  preco && custo && preco > 0 && custo > 0 ? Math.round(((preco - custo) * 100) / preco) : null;

export const UNIDADES_PRODUTO: readonly string[] = ['un', 'm', 'm2', 'h', 'kg', 'cx', 'pc', 'vb'];
export const UNIDADES_SERVICO: readonly string[] = ['un', 'serv', 'h', 'm', 'm2', 'm3', 'd', 'km', 'sem', 'vb'];

export const unidadesPara = (tipo?: string | null) => (tipo === 'servico' ? UNIDADES_SERVICO : UNIDADES_PRODUTO);

/** What is left of a name without case, accents and punctuation. */
export const slugNome = (nome: string | null | undefined) =>
  semAcento(nome ?? '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

/** The first element that has this name, however it is spelled. */
export function acharEquivalente<T>(
  lista: readonly T[],
  nome: string | null | undefined,
  nomeDe: (elemento: T) => string | null | undefined,
): T | undefined {
  const procurado = slugNome(nome);
  return procurado ? lista.find((elemento) => slugNome(nomeDe(elemento)) === procurado) : undefined;
}

/** A text as records keep it: trimmed, and nothing when blank. */
export const ouNulo = (texto: string) => texto.trim() || null;
