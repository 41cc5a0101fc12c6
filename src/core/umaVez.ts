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

/** Work that runs once at a time: a call during a run waits for it to end, and then has a run of its own. */
export function emFila<Argumentos extends unknown[], T>(tarefa: (...argumentos: Argumentos) => Promise<T>) {
  let anterior: Promise<unknown> = Promise.resolve();
  return (...argumentos: Argumentos): Promise<T> => {
    const esta = anterior.then(() => tarefa(...argumentos));
    anterior = esta.catch(() => undefined); // its own caller hears of a failure
    return esta;
  };
}
