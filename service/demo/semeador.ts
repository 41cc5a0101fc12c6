import type { Armazem, Registro } from '@service/base/armazem';

export const EMPRESA_DEMO = 1;

const DIA_MS = 86_400_000;
const EM_SAO_PAULO = new Intl.DateTimeFormat('en-CA', { timeZone: 'America/Sao_Paulo' });
/** A civil day, so many days from today in São Paulo. */
export const dia = (deslocamento: number) => EM_SAO_PAULO.format(Date.now() + deslocamento * DIA_MS);
/** A moment of that day. */
export const momento = (deslocamento: number, hora: string) => `${dia(deslocamento)}T${hora}:00.000Z`;

/** The number of a record that was made so many days from today. */
export const numeroDe = (sigla: string, numero: number, deslocamento: number) =>
  `${sigla}-${String(numero).padStart(4, '0')}-${dia(deslocamento).slice(0, 4)}`;

/** Goes round a list again and again. */
export function escolher<T>(lista: readonly T[], i: number): T {
  return lista[i % lista.length] as T;
}

export const criarSemeador =
  (armazem: Armazem) =>
  (tabela: string, registro: Record<string, unknown>): Registro =>
    armazem.gravar(EMPRESA_DEMO, tabela, registro);

export type Gravar = ReturnType<typeof criarSemeador>;
