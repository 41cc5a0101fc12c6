import { diaCivilISO, meioDia, somarDias } from '@/core/datas';
import { comMaiuscula, MESES } from '@/ui/textos/formatos';

// Weeks and months, over civil days.

/** From Sunday. */
export const DIAS_CURTOS = ['Dom', 'Seg', 'Ter', 'Qua', 'Qui', 'Sex', 'Sáb'] as const;

export const diaDaSemana = (dia: string) => meioDia(dia).getDay();
export const diaDoMes = (dia: string) => Number(dia.slice(8, 10));
export const fimDeSemana = (numero: number) => numero === 0 || numero === 6;

const nomeDoMes = (dia: string) => MESES[meioDia(dia).getMonth()] ?? '';
export const mesCurto = (dia: string) => nomeDoMes(dia).slice(0, 3);

/** "Março 2026". */
export const tituloDoMes = (dia: string) => `${comMaiuscula(nomeDoMes(dia))} ${dia.slice(0, 4)}`;

export const diasSeguidos = (desde: string, quantos: number) =>
  Array.from({ length: quantos }, (_, i) => somarDias(desde, i));

/** @param primeiro The weekday with which the week begins. */
export const diasDaSemana = (dia: string, primeiro: number) =>
  diasSeguidos(somarDias(dia, -((diaDaSemana(dia) - primeiro + 7) % 7)), 7);

export function limitesDoMes(dia: string): [primeiro: string, ultimo: string] {
  const data = meioDia(dia);
  return [`${dia.slice(0, 8)}01`, diaCivilISO(new Date(data.getFullYear(), data.getMonth() + 1, 0, 12))];
}

/** The same day of another month, or its last one. */
export function somarMeses(dia: string, meses: number): string {
  const data = meioDia(dia);
  const ultimo = new Date(data.getFullYear(), data.getMonth() + meses + 1, 0, 12);
  ultimo.setDate(Math.min(data.getDate(), ultimo.getDate()));
  return diaCivilISO(ultimo);
}

/** A week belongs to the year of its Thursday. */
export function semanaISO(dia: string): number {
  const quinta = somarDias(dia, 3 - ((diaDaSemana(dia) + 6) % 7));
  const passados = (meioDia(quinta).getTime() - meioDia(`${quinta.slice(0, 4)}-01-01`).getTime()) / 86_400_000;
  return Math.floor(Math.round(passados) / 7) + 1;
}

/** "HOJE, SEX 7", "AMANHÃ, SÁB 8", "DOM, 9 MAR". */
export function dayHeaderLabel(dia: string, hoje: string): string {
  const semana = DIAS_CURTOS[diaDaSemana(dia)]?.toUpperCase();
  if (dia === hoje) return `HOJE, ${semana} ${diaDoMes(dia)}`;
  if (dia === somarDias(hoje, 1)) return `AMANHÃ, ${semana} ${diaDoMes(dia)}`;
  return `${semana}, ${diaDoMes(dia)} ${mesCurto(dia).toUpperCase()}`;
}

/** "5 jan", "5–11 jan", "29 jan – 4 fev". */
export function rotuloDoPeriodo(de: string, ate: string): string {
  const fim = `${diaDoMes(ate)} ${mesCurto(ate)}`;
  if (de === ate) return fim;
  return de.slice(0, 7) === ate.slice(0, 7) ? `${diaDoMes(de)}–${fim}` : `${diaDoMes(de)} ${mesCurto(de)} – ${fim}`;
}

/** The weekdays that the month shows, in the order of its columns. */
export const colunasDoMes = (primeiro: number, comFds: boolean) =>
  DIAS_CURTOS.map((_, i) => (primeiro + i) % 7).filter((numero) => comFds || !fimDeSemana(numero));

export type SemanaDoMes = { semana: number; dias: (string | null)[] };

export function semanasDoMes(doMes: string, colunas: readonly number[]): SemanaDoMes[] {
  const [primeiro, ultimo] = limitesDoMes(doMes);
  const semanas: SemanaDoMes[] = [];
  for (const dia of diasSeguidos(primeiro, diaDoMes(ultimo))) {
    const coluna = colunas.indexOf(diaDaSemana(dia));
    if (coluna < 0) continue;
    let linha = semanas.at(-1);
    if (!linha || coluna === 0) {
      linha = { semana: semanaISO(linha ? dia : primeiro), dias: colunas.map(() => null) };
      semanas.push(linha);
    }
    linha.dias[coluna] = dia;
  }
  return semanas;
}

/** The day under a point of the month's grid of square cells, counted from its upper left corner. */
export function diaNoPonto(semanas: readonly SemanaDoMes[], comNumero: boolean, largura: number, x: number, y: number) {
  const lado = largura / ((semanas[0]?.dias.length ?? 0) + Number(comNumero));
  return semanas[Math.floor(y / lado)]?.dias[Math.floor(x / lado) - Number(comNumero)] ?? null;
}
