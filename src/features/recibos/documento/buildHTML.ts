import { buildComprovante } from './comprovante';
import type { Entrada } from './fatos';
import { buildFormal } from './formal';
import { buildModerno } from './moderno';

export function buildHTML(modelo: string | null | undefined, ...entrada: Entrada): string {
  if (modelo === 'moderno') return buildModerno(...entrada);
  return modelo === 'comprovante' ? buildComprovante(...entrada) : buildFormal(...entrada);
}
