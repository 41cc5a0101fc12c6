import type { Navegacao } from '@/ui/navegacao/rotas';

/** Leaves the list alone on the stack, or beneath this item's editor. */
export const voltarALista = (navegacao: Navegacao, id?: number) =>
  navegacao.reset({ routes: [{ name: 'CatalogoList' }, ...(id ? [{ name: 'CatalogoItem', params: { id } }] : [])] });

/** Entered from another stack, a form stands alone on this one, and would still be there on the next visit. */
export function voltarUmPasso(navegacao: Navegacao) {
  const sozinha = navegacao.getState().routes.length === 1;
  if (navegacao.canGoBack()) navegacao.goBack();
  if (sozinha) voltarALista(navegacao);
}
