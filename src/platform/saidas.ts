import { requireOptionalNativeModule } from 'expo';

type Monitoramento = {
  /** JSON list of the process's exits since then, each with `tipo` and `instante` in milliseconds. */
  saidasDesde(instante: number): Promise<string>;
};

/** The phone's record of how the app's process ended; null where there is none. */
export const monitoramentoNativo = requireOptionalNativeModule<Monitoramento>('BrovelaMonitoramento');
