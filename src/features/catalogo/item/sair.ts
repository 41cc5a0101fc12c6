import type { Navegacao } from '@/ui/navegacao/rotas';

/** Leaves the list alone on the stack, or beneath this item's editor. */
export const voltarALista = (navegacao: Navegacao, id?: number) =>
  navegacao.reset({ routes: [{ name: 'CatalogoList' }, ...(id ? [{ name: 'CatalogoItem', params: { id } }] : [])] });
