/** What sending a project and editing it must both know of its drawing. */
import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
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

const chaveDaRevisao = (projeto: number) => `projeto_revisao_enviada:${projeto}`;

/** By this an open editor tells the revision of its own push from one that a pull brought. */
export const anotarRevisaoEnviada = (bd: Banco, projeto: number, idDoServico: number, revisao: number) =>
  configSet(bd, chaveDaRevisao(projeto), `${idDoServico}:${revisao}`);

/** The revision that this phone's last push received; `marca` changes with each such push. */
export async function revisaoEnviada(bd: Banco, projeto: number) {
  const marca = await configGet(bd, chaveDaRevisao(projeto));
  return { marca, revisao: Number(marca?.split(':')[1] ?? 0) };
}
