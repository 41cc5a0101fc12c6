/** Lets late answers be ignored: work takes a mark when it starts, and `avancar` makes all marks so far void. */
export function criarEpoca() {
  let atual = 0;
  return {
    iniciar: () => atual,
    /** Gives the mark of what starts now. */
    avancar: () => ++atual,
    valida: (marca: number) => marca === atual,
  };
}

export type Epoca = ReturnType<typeof criarEpoca>;

export function continuarSeVigente(epoca: Epoca, marca: number, passo: () => void) {
  if (epoca.valida(marca)) passo();
}
