import type { NavigationAction, NavigationState, Route, Router } from '@react-navigation/native';
import { PILHAS } from '@/ui/navegacao/rotas';

type Pagina = Route<string> & { state?: { routes: readonly { name: string }[] } };

const INICIOS = new Map<string, string>(Object.entries(PILHAS).map(([rota, [, inicio]]) => [rota, inicio]));

/** A stack that was entered at one of its inner screens, with nothing beneath. */
function entradaPeloMeio({ name, state, params }: Pagina) {
  const primeira = state?.routes[0]?.name ?? (params && 'screen' in params ? params.screen : undefined);
  return INICIOS.has(name) && primeira !== undefined && primeira !== INICIOS.get(name);
}

let descartadas = 0;

/**
 * "Back" from such a screen leads to the page before, and the stack would keep the screen: the menu would then open a
 * form that was left, or a record that was closed. So the stack goes, and starts afresh the next time.
 */
export const roteadorDoMenu = <Estado extends NavigationState, Acao extends NavigationAction>(
  original: Router<Estado, Acao>,
): Partial<Router<Estado, Acao>> => ({
  getStateForAction(estado, acao, opcoes) {
    const novo = original.getStateForAction(estado, acao, opcoes);
    const deixada = estado.routes[estado.index];
    if (acao.type !== 'GO_BACK' || !novo || novo.index === estado.index || !deixada || !entradaPeloMeio(deixada))
      return novo;
    const limpa = { name: deixada.name, key: `${deixada.name}-${Date.now()}-${++descartadas}` };
    return { ...novo, routes: novo.routes.map((pagina) => (pagina.key === deixada.key ? limpa : pagina)) } as Estado;
  },
});
