import type { Registro } from '@service/base/armazem';
import type { Dados, Envio } from './envio';

/** What a push tells the phone of an applied change. */
export type Resultado = {
  id?: number;
  /** The final number of a quote or receipt. */
  numero?: unknown;
  /** Items that came inside their quote. */
  filhos?: { entity: string; local_id: unknown; real_id: number }[];
};

/** `dados` as the phone sent them, the record before, and the time of the change. */
export type Mudanca = { dados: Dados; antes: Registro | undefined; agora: string };

/** What a kind of record needs beyond the common rules. */
export type Regra = {
  /** The record that a creation turns out to change: it exists already. */
  existente?(envio: Envio, dados: Dados): Registro | undefined;
  /** More values for the record: those that phones work out for themselves and therefore don't send. May refuse. */
  completar?(envio: Envio, novo: Dados, mudanca: Mudanca): Dados;
  /**
   * An edit's values as the service keeps them, so that they can be told from another person's. Those that the edit
   * began from come with the record as it is now.
   */
  comparar?(campos: Dados, registro?: Registro): Dados;
  /** What follows from the stored record. */
  depois?(envio: Envio, registro: Registro, mudanca: Mudanca): Resultado | undefined;
  /** What goes with a record that is about to be deleted. May refuse. */
  excluir?(envio: Envio, registro: Registro): void;
  /** Takes the place of the common rules. */
  aplicar?(envio: Envio, dados: Dados): Resultado;
  /** What phones receive besides the columns of their table. */
  apresentar?(registro: Registro): Dados;
};
