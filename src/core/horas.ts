// Clock times are HH:MM; the rules count in minutes of the day.

import { doisDigitos } from './numeros';

type Hora = string | null | undefined;

/** Takes whatever is stored: a part that cannot be read counts 0. */
export function horaMin(hora: Hora): number {
  const [horas = 0, minutos = 0] = (hora ?? '').split(':').map((parte) => Number.parseInt(parte, 10) || 0);
  return horas * 60 + minutos;
}

/** The same for what may be no time: undefined, then. "9:30", "09:30" and "09:30:00" are one. */
export const lerMinutos = (hora: Hora) => (/^\d\d?:\d\d(?!\d)/.test(hora ?? '') ? horaMin(hora) : undefined);

export const MINUTOS_DO_DIA = 24 * 60;
export const ULTIMO_MINUTO = MINUTOS_DO_DIA - 1;

export const comoHora = (minutos: number) => `${doisDigitos(Math.floor(minutos / 60))}:${doisDigitos(minutos % 60)}`;

export const horaValida = (valor: unknown) => /^([01]\d|2[0-3]):[0-5]\d$/.test(String(valor ?? '').trim());

/** -1 for what is no clock time. */
export const minutosDaHora = (valor: unknown) => (horaValida(valor) ? horaMin(String(valor).trim()) : -1);

/**
 * While a time is typed, its colon comes by itself: "0730" becomes "07:30", and "930" becomes "9:30". What belongs to no
 * time is dropped.
 */
export const mascaraHora = (texto: string) =>
  texto.replace(/[^\d\s:.,h]/gi, '').replace(/^([012]\d|[3-9])(\d\d?)\d*$/, '$1:$2');

/** What was typed as HH:MM: "930", "9h30" and "9.30" are 09:30, "9" and "9h" are 09:00. Null for what is no time. */
export function lerHora(texto: string): string | null {
  const [, horas, minutos = '00'] =
    /^\s*(\d\d?)(?:[\s:.,h]+(\d\d)(?::\d\d)?|[\s:.,h]*)$/i.exec(mascaraHora(texto)) ?? [];
  const hora = `${horas?.padStart(2, '0')}:${minutos}`;
  return horaValida(hora) ? hora : null;
}

export type Intervalo = readonly [inicio: number, fim: number];

/** Two that only touch do not overlap. */
export const seCruzam = ([inicio, fim]: Intervalo, [outroInicio, outroFim]: Intervalo) =>
  inicio < outroFim && outroInicio < fim;
