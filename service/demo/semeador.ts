import type { Armazem, Registro } from '@service/base/armazem';
import { dia } from '@service/base/dias';

export const EMPRESA_DEMO = 1;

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
