import { aoEncerrarSessao } from '@/core/session/sessao';

// A screen's own call and the push may carry two values of one record. They take turns, or the older could arrive last.

const filas = new Map<string, Promise<unknown>>();
aoEncerrarSessao(() => filas.clear());

/** Runs the task once the earlier ones of this kind have ended. */
export function naVez<T>(entidade: string, tarefa: () => Promise<T>): Promise<T> {
  const fim = (filas.get(entidade) ?? Promise.resolve()).then(tarefa);
  const ultima = fim
    .catch(() => undefined)
    .then(() => {
      if (filas.get(entidade) === ultima) filas.delete(entidade);
      voltas.set(entidade, (voltas.get(entidade) ?? 0) + 1);
    });
  filas.set(entidade, ultima);
  return fim;
}

const voltas = new Map<string, number>();

/** Call it before reading from the service. What it gives tells whether a change has crossed that reading since. */
export function vigiarEnvios(entidade: string): () => boolean {
  const antes = voltas.get(entidade);
  return () => filas.has(entidade) || voltas.get(entidade) !== antes;
}
