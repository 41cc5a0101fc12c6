import type { MotorEletrico as Modulo } from './motorEletrico';

/** In a web page the engine is a script that has loaded before. */
export const { MotorEletrico } = globalThis as unknown as { MotorEletrico: typeof Modulo };
