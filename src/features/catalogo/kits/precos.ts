// A kit's prices are never stored: they follow from its components and from what the catalogue says today.

export type ModoDePreco = 'catalogo' | 'desconto' | 'customizado';
export type Politica = 'componente' | 'markup' | 'fechado';

export type PoliticaDoKit = { markup_percent?: number | null; preco_fixo_total?: number | null };

export type ComponenteComPreco = {
  modo_preco?: string | null;
  /** None is the catalogue's price; 0 is free. */
  preco_unit?: number | null;
  preco_catalogo?: number | null;
  custo_catalogo?: number | null;
  quantidade?: number | string | null;
  desconto_percent?: number | null;
};

export type PrecosDoKit = { unitarios: number[]; total: number; politica: Politica };

/** Rounds the binary product as it is, as the service does for kits: 1.005 gives 1.00. */
const aoCentavo = (valor: number) => Math.round(valor * 100) / 100;
const somar = (valores: readonly number[]) => valores.reduce((soma, valor) => soma + valor, 0);

export const limitarDesconto = (percentual: number | null | undefined) => Math.min(100, Math.max(0, percentual ?? 0));

export function qtdComponente({ quantidade }: ComponenteComPreco): number {
  return Number(quantidade) > 0 ? Number(quantidade) : 1;
}

/** The component's unit price before the kit's policy, not rounded. */
export function precoBaseComponente(componente: ComponenteComPreco): number {
  const { preco_unit: proprio = null, preco_catalogo: catalogo = null } = componente;
  const modo = componente.modo_preco || (proprio === null ? 'catalogo' : 'customizado');
  if (modo === 'customizado') return proprio ?? catalogo ?? 0;
  if (modo !== 'desconto') return catalogo ?? 0;
  return catalogo === null ? (proprio ?? 0) : catalogo * (1 - limitarDesconto(componente.desconto_percent) / 100);
}

/** Shares out whole cents by weight. The last takes the rest; where that is below 0, the largest give a cent each. */
function ratear(total: number, pesos: readonly number[]): number[] {
  if (pesos.length === 0) return [];
  const soma = somar(pesos);
  const partes = pesos.slice(0, -1).map((peso) => Math.round(total * (soma > 0 ? peso / soma : 1 / pesos.length)));
  const resto = total - somar(partes);
  if (resto >= 0) return [...partes, resto];
  const maiores = partes.map((parte, posicao) => ({ parte, posicao })).sort((a, b) => b.parte - a.parte);
  const cedem = new Set(maiores.slice(0, -resto).map(({ posicao }) => posicao));
  return [...partes.map((parte, posicao) => (cedem.has(posicao) ? parte - 1 : parte)), 0];
}

function precosUnitarios(kit: PoliticaDoKit, componentes: readonly ComponenteComPreco[]): [Politica, number[]] {
  const { preco_fixo_total: fechado = null, markup_percent: markup = null } = kit;
  if (fechado !== null) {
    const pesos = componentes.map((componente) => precoBaseComponente(componente) * qtdComponente(componente));
    const centavos = ratear(Math.round(fechado * 100), pesos);
    return ['fechado', componentes.map((componente, i) => (centavos[i] ?? 0) / 100 / qtdComponente(componente))];
  }
  if (markup === null) return ['componente', componentes.map(precoBaseComponente)];
  const comMarkup = (componente: ComponenteComPreco) =>
    typeof componente.custo_catalogo === 'number'
      ? componente.custo_catalogo * (1 + markup / 100)
      : precoBaseComponente(componente);
  return ['markup', componentes.map(comMarkup)];
}

/** A fixed total wins over a markup, and that over the components' own prices. */
export function calcularPrecosKit(kit: PoliticaDoKit, componentes: readonly ComponenteComPreco[]): PrecosDoKit {
  const [politica, precos] = precosUnitarios(kit, componentes);
  const unitarios = precos.map(aoCentavo);
  const subtotais = componentes.map((componente, i) => (unitarios[i] ?? 0) * qtdComponente(componente));
  return { unitarios, total: aoCentavo(somar(subtotais)), politica };
}
