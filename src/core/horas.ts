// Clock times are HH:MM; the rules count in minutes of the day.

import { doisDigitos } from './numeros';

type Hora = string | null | undefined;

/** Takes whatever is stored: a part that cannot be read counts 0. */
export function horaMin(hora: Hora): number {
  const [horas = 0, minutos = 0] = (hora ?? '').split(':').map((parte) => Number.parseInt(parte, 10) || 0);
  return horas * 60 + minutos;
}

export const comoHora = (minutos: number) => `${doisDigitos(Math.floor(minutos / 60))}:${doisDigitos(minutos % 60)}`;

export const horaValida = (valor: unknown) => /^([01]\d|2[0-3]):[0-5]\d$/.test(String(valor ?? '').trim());

/** -1 for what is no clock time. */
export const minutosDaHora = (valor: unknown) => (horaValida(valor) ? horaMin(String(valor).trim()) : -1);

/** While a time is typed: "0730" becomes "07:30". */
export function mascaraHora(texto: string): string {
  const digitos = texto.replace(/\D/g, '').slice(0, 4);
  return digitos.length <= 2 ? digitos : `${digitos.slice(0, 2)}:${digitos.slice(2)}`;
}

export type Intervalo = readonly [inicio: number, fim: number];

/** Two that only touch do not overlap. */
export const seCruzam = ([inicio, fim]: Intervalo, [outroInicio, outroFim]: Intervalo) =>
  inicio < outroFim && outroInicio < fim;
