import { numOuNull } from '@/core/numeros';
import { lerMilhares } from '../digitado';

export type Grandeza = 'v' | 'i' | 'r' | 'p';
export type Textos = Record<Grandeza, string>;

const ler = (grandeza: Grandeza, texto: string) => (grandeza === 'p' ? lerMilhares(texto) : numOuNull(texto));

/** The two quantities that follow from a pair; nothing unless both of the pair are typed and positive. */
function resolver(vals: Textos, par: Grandeza[]): Partial<Record<Grandeza, number>> | null {
  const { v, i, r, p }: { [G in Grandeza]?: number } = Object.fromEntries(
    par.map((grandeza) => [grandeza, Math.max(0, ler(grandeza, vals[grandeza]) ?? 0)]),
  );
  if (v && i) return { r: v / i, p: v * i };
  if (v && r) return { i: v / r, p: v ** 2 / r };
  if (v && p) return { i: p / v, r: v ** 2 / p };
  if (i && r) return { v: i * r, p: i ** 2 * r };
  if (i && p) return { v: p / i, r: p / i ** 2 };
  if (r && p) return { v: Math.sqrt(p * r), i: Math.sqrt(p / r) };
  return null;
}

/** The texts with the two quantities outside the pair worked out. */
export function calcularPar(vals: Textos, par: Grandeza[]): Textos {
  const outras = Object.entries(resolver(vals, par) ?? {});
  return { ...vals, ...Object.fromEntries(outras.map(([grandeza, valor]) => [grandeza, valor.toFixed(4)])) };
}

/** Which quantities show a result, and so cannot be typed in. */
export const calculadas = (vals: Textos, par: Grandeza[]) => Object.keys(resolver(vals, par) ?? {});

/** The last two quantities typed in, newest first. */
export const parDepoisDe = (par: Grandeza[], tocada: Grandeza) =>
  [tocada, ...par.filter((grandeza) => grandeza !== tocada)].slice(0, 2);

export function exibir(grandeza: Grandeza, texto: string): string {
  const valor = ler(grandeza, texto);
  if (valor === null) return '—';
  if (valor >= 1000) return `${(valor / 1000).toFixed(3)}k`;
  return valor < 0.01 ? valor.toExponential(3) : valor.toFixed(3);
}
