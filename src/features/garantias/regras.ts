import { diaCivilISO, paraDiaCivil } from '@/core/datas';
import { doisDigitos } from '@/core/numeros';
import { MESES } from '@/ui/textos/formatos';

type Dia = string | null | undefined;

/** A day so many months after another. Where that month is shorter, the days left over go into the next one. */
export const somarMeses = (inicio: Date, meses: number) =>
  diaCivilISO(new Date(inicio.getFullYear(), inicio.getMonth() + meses, inicio.getDate()));

/** How much of a period is over, in percent. */
export function progressoGarantia(inicio: Dia, fim: Dia, agora = Date.now()): number {
  const de = paraDiaCivil(inicio)?.getTime();
  const ate = paraDiaCivil(fim)?.getTime();
  if (de === undefined || ate === undefined) return 0;
  if (agora >= ate) return 100;
  return agora <= de ? 0 : Math.round(((agora - de) / (ate - de)) * 100);
}

/** The colour of a remaining time. */
type Urgencia = { cor: string };

const SEM_PRAZO: Urgencia = { cor: '#00B7C2' };
const FOLGA: Urgencia = { cor: '#22C55E' };
const URGENCIAS: readonly (readonly [abaixoDe: number, urgencia: Urgencia])[] = [
  [0, { cor: '#DC2626' }],
  [30, { cor: '#F97316' }],
  [90, { cor: '#F59E0B' }],
];

export const statusCor = (dias: number | null): Urgencia =>
  dias === null ? SEM_PRAZO : (URGENCIAS.find(([limite]) => dias < limite)?.[1] ?? FOLGA);

export const numeroDaGarantia = (id: number) => String(id).padStart(6, '0');

const partes = (dia: Dia) => {
  const data = paraDiaCivil(dia);
  return data && { dia: doisDigitos(data.getDate()), mes: MESES[data.getMonth()] ?? '', data };
};

/** "05 de março de 2026"; a text that is no day stays as it is. */
export function diaPorExtenso(dia: Dia): string {
  const p = partes(dia);
  return p ? `${p.dia} de ${p.mes} de ${p.data.getFullYear()}` : dia || '—';
}

/** "05 mar", or "05 mar 2026". */
export function diaCurto(dia: Dia, comAno = false): string {
  const p = partes(dia);
  return p ? `${p.dia} ${p.mes.slice(0, 3)}${comAno ? ` ${p.data.getFullYear()}` : ''}` : dia || '—';
}
