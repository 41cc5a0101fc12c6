import { ehRegistro } from '@/core/db/linhas';

/** Whatever may name an item of the catalogue; it is changed in place. */
export type Vinculo = { id_item?: unknown; id_item_local?: unknown; produto_nome?: unknown };

const registrosEm = (lista: unknown) => (Array.isArray(lista) ? lista.filter(ehRegistro) : []);

/** Older drawings keep their equipment at the root. */
export const equipamentosDoDesenho = (desenho: unknown): Vinculo[] =>
  ehRegistro(desenho)
    ? [desenho, ...registrosEm(desenho.andares)].flatMap(({ equipamentos }) => registrosEm(equipamentos))
    : [];

/** The equipment, and the products chosen for the lines of the list of materials. */
export function vinculosDoDesenho(desenho: unknown): Vinculo[] {
  const materiais = ehRegistro(desenho) && ehRegistro(desenho.materiais) ? Object.values(desenho.materiais) : [];
  return [...equipamentosDoDesenho(desenho), ...registrosEm(materiais)];
}
