import { doisDigitos } from './numeros';

type Valor = string | number | null | undefined;

const DIA = /^(\d{4})-(\d\d)-(\d\d)$/;
const DATA_HORA = /^(\d{4}-\d\d-\d\d)[ T](\d\d:\d\d)(?::(\d\d)(?:\.(\d+))?)?(?:Z|([+-]\d\d)(?::?(\d\d))?)?$/;
const MEIA_NOITE = /^(\d{4}-\d\d-\d\d)[ T]00:00(?::00(?:\.0+)?)?(?:Z|[+-]00(?::?00)?)?$/;

/** The instant of a stored value: a civil day is local midnight, a date-time without a zone is UTC. */
export function paraMs(valor: Valor): number | null {
  if (typeof valor === 'number') return Number.isFinite(valor) ? valor : null;
  const texto = valor?.trim() ?? '';
  const [, ano, mes, diaDoMes] = DIA.exec(texto) ?? [];
  if (ano) return new Date(Number(ano), Number(mes) - 1, Number(diaDoMes)).getTime();
  const [, dia, hora, segundos = '00', fracao = '', fuso = '+00', minutosDoFuso = '00'] = DATA_HORA.exec(texto) ?? [];
  // Parsers differ on everything but this full form.
  const ms = Date.parse(`${dia}T${hora}:${segundos}.${fracao.slice(0, 3).padEnd(3, '0')}${fuso}:${minutosDoFuso}`);
  return Number.isNaN(ms) ? null : ms;
}

export function paraData(valor: Valor): Date | null {
  const ms = paraMs(valor);
  return ms === null ? null : new Date(ms);
}

/** Whole seconds since then; 0 for the future and for unreadable values. */
export function segundosDesde(valor: Valor, agora = Date.now()): number {
  return Math.max(0, Math.floor((agora - (paraMs(valor) ?? agora)) / 1000));
}

/** Like `paraData`, but midnight without a zone or in UTC stands for the civil day that it names. */
export function paraDiaCivil(valor: Valor): Date | null {
  const [, dia] = MEIA_NOITE.exec(String(valor ?? '').trim()) ?? [];
  return paraData(dia ?? valor);
}

/** The local day as YYYY-MM-DD. */
export function diaCivilISO(data = new Date()): string {
  return `${data.getFullYear()}-${doisDigitos(data.getMonth() + 1)}-${doisDigitos(data.getDate())}`;
}

/** Whether a stored moment lies on this civil day or later, as a condition in SQL. A value without a time is that day. */
export const desdeODia = (coluna: string, dia: string) =>
  `(datetime(${coluna}) >= datetime('${new Date(paraMs(dia) ?? 0).toISOString()}') OR ${coluna} = '${dia}')`;

/** Now, as records keep it. */
export const agoraISO = () => new Date().toISOString();

/** A civil day (YYYY-MM-DD) as a date, at noon: no change of the clocks moves that to another day. */
export function meioDia(dia: string): Date {
  const [ano = 0, mes = 1, diaDoMes = 1] = dia.slice(0, 10).split('-').map(Number);
  return new Date(ano, mes - 1, diaDoMes, 12);
}

/** The civil day so many days later, or earlier. */
export function somarDias(dia: string, dias: number): string {
  const data = meioDia(dia);
  data.setDate(data.getDate() + dias);
  return diaCivilISO(data);
}

/** Whether the text is a day of the calendar, written YYYY-MM-DD. */
export const ehDiaCivil = (texto: string) => DIA.test(texto) && diaCivilISO(meioDia(texto)) === texto;

/** How many days the second civil day lies after the first. */
export const diasEntre = (de: string, ate: string) =>
  Math.round((meioDia(ate).getTime() - meioDia(de).getTime()) / 86_400_000);

/** Days from today to a civil day: 0 on the day itself, negative once it is over, null without one. */
export function diasRestantes(dia: Valor, hoje = new Date()): number | null {
  const data = paraDiaCivil(dia);
  return data && diasEntre(diaCivilISO(hoje), diaCivilISO(data));
}
