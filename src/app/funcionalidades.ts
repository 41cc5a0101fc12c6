import type { Funcionalidade } from '../ui/rotas';

/** Every feature of the app; each registers its screens in its own `rotas.ts`. */
export const funcionalidades: Funcionalidade[] = [];
