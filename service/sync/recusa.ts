import type { Conflito } from './conflito';

/** A change that the service refuses, with a sentence for the user. */
export class Recusa extends Error {
  constructor(
    mensagem: string,
    readonly conflito?: Conflito,
  ) {
    super(mensagem);
  }
}

/** A change that waits for another one, which hasn't arrived: the phone sends it again. */
export class Adiada extends Error {}
