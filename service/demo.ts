import type { Armazem } from './base/armazem';
import { comecarCalendario } from './demo/calendario';
import { semearElenco } from './demo/elenco';
import { EQUIPE_DEMO } from './demo/equipe';
import { OPERADOR_DEMO } from './demo/operador';
import { funcionalidades } from './funcionalidades';

export { SENHA_DEMO } from './demo/elenco';
export { EMPRESA_DEMO } from './demo/semeador';

/** Everybody who can sign in: the company's people, and who runs the platform. */
export const USUARIOS_DEMO = [...EQUIPE_DEMO, OPERADOR_DEMO];

/** The whole demo: the company with its main records, and what each feature adds. */
export function semearDemo(armazem: Armazem) {
  const elenco = semearElenco(armazem);
  for (const { demo } of funcionalidades) demo?.(elenco);
  comecarCalendario(armazem);
}
