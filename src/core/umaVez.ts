/** Work that runs once at a time: a call during a run joins it, whatever its arguments, and gets its result. */
export function umaVez<Argumentos extends unknown[], T>(tarefa: (...argumentos: Argumentos) => Promise<T>) {
  let emCurso: Promise<T> | undefined;
  return (...argumentos: Argumentos): Promise<T> => {
    emCurso ??= tarefa(...argumentos).finally(() => {
      emCurso = undefined;
    });
    return emCurso;
  };
}
