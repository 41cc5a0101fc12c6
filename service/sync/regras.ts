import type { Regra } from './regra';

/** By kind of record, as phones name it in their changes. The service fills it with its features' rules. */
export const REGRAS: Record<string, Regra> = {};
