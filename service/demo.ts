import type { Armazem } from './base/armazem';
import { semearElenco } from './demo/elenco';
import { funcionalidades } from './funcionalidades';

export { SENHA_DEMO } from './demo/elenco';
export { USUARIOS_DEMO } from './demo/equipe';
export { EMPRESA_DEMO } from './demo/semeador';

/** The whole demo: the company with its main records, and what each feature adds. */
export function semearDemo(armazem: Armazem) {
  const elenco = semearElenco(armazem);
  for (const { demo } of funcionalidades) demo?.(elenco);
}
