import { ehRegistro, registros } from '@/core/db/linhas';

/** Whatever may name an item of the catalogue; it is changed in place. */
export type Vinculo = { id_item?: unknown; id_item_local?: unknown; produto_nome?: unknown };

/** Older drawings keep their equipment at the root. */
export const equipamentosDoDesenho = (desenho: unknown): Vinculo[] =>
  ehRegistro(desenho)
    ? [desenho, ...registros(desenho.andares)].flatMap(({ equipamentos }) => registros(equipamentos))
    : [];

/** The equipment, and the products chosen for the lines of the list of materials. */
export function vinculosDoDesenho(desenho: unknown): Vinculo[] {
  const materiais = ehRegistro(desenho) && ehRegistro(desenho.materiais) ? Object.values(desenho.materiais) : [];
  return [...equipamentosDoDesenho(desenho), ...registros(materiais)];
}
