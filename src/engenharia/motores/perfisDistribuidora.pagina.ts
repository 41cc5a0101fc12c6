import type { PerfisDistribuidora as Modulo } from './perfisDistribuidora';

const pagina = globalThis as unknown as { PerfisDistribuidora: typeof Modulo };

/** In a web page the profiles are a script of their own, loaded before the engines. */
export const { PerfisDistribuidora } = pagina;
