import { diaCivilISO } from '@/core/datas';

/** The day so many months on. Where that month is shorter, the days left over go into the next one. */
export const somarMeses = (inicio: Date, meses: number) =>
  diaCivilISO(new Date(inicio.getFullYear(), inicio.getMonth() + meses, inicio.getDate()));

/** Days from today to a civil day, negative once it is over; null for what is no day. */
export function diasRestantes(fim: unknown): number | null {
  const ate = Date.parse(String(fim ?? '').slice(0, 10));
  return Number.isNaN(ate) ? null : Math.round((ate - Date.parse(diaCivilISO())) / 86_400_000);
}

/** How much of a term is over, in percent. */
export function progressoDe(inicio: string, fim: string): number {
  const [de, ate] = [diasRestantes(inicio) ?? 0, diasRestantes(fim) ?? 0];
  if (ate <= 0) return 100;
  return de >= 0 ? 0 : Math.round((100 * -de) / (ate - de));
}
