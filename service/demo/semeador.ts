import type { Armazem, Registro } from '../armazem';

export const EMPRESA_DEMO = 1;

const DIA_MS = 86_400_000;
/** A civil day, so many days from today. */
export const dia = (deslocamento: number) => new Date(Date.now() + deslocamento * DIA_MS).toISOString().slice(0, 10);
/** A moment of that day. */
export const momento = (deslocamento: number, hora: string) => `${dia(deslocamento)}T${hora}:00.000Z`;

/** Goes round a list again and again. */
export function escolher<T>(lista: readonly T[], i: number): T {
  return lista[i % lista.length] as T;
}

export const criarSemeador =
  (armazem: Armazem) =>
  (tabela: string, registro: Record<string, unknown>): Registro =>
    armazem.gravar(EMPRESA_DEMO, tabela, registro);

export type Gravar = ReturnType<typeof criarSemeador>;
