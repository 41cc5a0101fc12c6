import type { DiagnosticoRegras as Modulo } from './regras';

/** In a web page these rules are a script that has loaded before those of the procedures. */
export const { DiagnosticoRegras } = globalThis as unknown as { DiagnosticoRegras: typeof Modulo };
