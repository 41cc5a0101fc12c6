import { CEMIG_ND51 } from './perfis/cemigNd51';
import { GRUPOS, grupoDoPonto, type Perfil } from './perfis/perfil';
import { congelar } from './tabelas';

const LISTA: readonly Perfil[] = congelar([CEMIG_ND51]);

/** The rules of electricity distributors: probable demand, service entrance, limits and generation. */
export const PerfisDistribuidora = congelar({
  GRUPOS,
  grupoDoPonto,
  lista: LISTA,
  obter: (id: unknown): Perfil | null => LISTA.find((p) => p.id === id) ?? null,
});
