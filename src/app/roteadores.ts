import type { NavigationAction, NavigationState, Route, Router } from '@react-navigation/native';
import { PILHAS } from '@/ui/navegacao/rotas';

/*
 * "Back" leads to where one came from, also from a screen that stands in another stack than the one that opened it.
 * The drawer marks such a screen as it opens; its stack then leaves "back" to the drawer, which closes the screen and
 * shows the page before.
 */

type Tela = { name: string; params?: object };
type Pagina = Route<string> & { state?: { routes: readonly Tela[]; index?: number; stale?: boolean } };
type Pedido = { name?: string; params?: { screen?: string; params?: object; initial?: boolean; pop?: boolean } };

const INICIOS = new Map<string, string>(Object.entries(PILHAS).map(([rota, [, inicio]]) => [rota, inicio]));

const veioDeFora = (tela: Tela | undefined) => tela?.params !== undefined && 'deFora' in tela.params;

/** Marks an inner screen of another page, unless it is returned to or is meant to have its stack's first beneath it. */
function marcar<Acao extends NavigationAction>(acao: Acao, atual: string): Acao {
  const { name = atual, params: interna }: Pedido = acao.payload ?? {};
  if (name === atual || !INICIOS.has(name) || !interna?.screen || interna.screen === INICIOS.get(name)) return acao;
  if (interna.pop || interna.initial === false) return acao;
  return { ...acao, payload: { ...acao.payload, params: { ...interna, params: { ...interna.params, deFora: true } } } };
}

/** A stack that has not moved yet shows the screen that it was asked for, whatever an earlier start has left. */
function telasDe({ state, params }: Pagina): readonly Tela[] {
  const pedida = params && 'screen' in params && typeof params.screen === 'string' ? params.screen : undefined;
  return pedida && state?.stale !== false ? [{ name: pedida }] : (state?.routes ?? []);
}

let descartadas = 0;

/** The page as "back" leaves it behind: the menu must not open a form that was left, or a record that was closed. */
function semATelaDeixada(pagina: Pagina): Pagina {
  const { name, key, state } = pagina;
  const routes = [...telasDe(pagina)];
  const deixada = routes.pop();
  if (!deixada || !INICIOS.has(name)) return pagina;
  if (routes.length > 0)
    return veioDeFora(deixada) ? { name, key, state: { ...state, routes, index: routes.length - 1 } } : pagina;
  // With nothing beneath an inner screen, its stack goes, and starts afresh the next time.
  return deixada.name === INICIOS.get(name) ? pagina : { name, key: `${name}-${Date.now()}-${++descartadas}` };
}

export const roteadorDoMenu = <Estado extends NavigationState, Acao extends NavigationAction>(
  original: Router<Estado, Acao>,
): Partial<Router<Estado, Acao>> => ({
  getStateForAction(estado, acao, opcoes) {
    const atual: Pagina | undefined = estado.routes[estado.index];
    if (!atual) return original.getStateForAction(estado, acao, opcoes);
    const novo = original.getStateForAction(estado, acao.type === 'NAVIGATE' ? marcar(acao, atual.name) : acao, opcoes);
    // With the same page on show, "back" has only closed the menu.
    if (acao.type !== 'GO_BACK' || novo?.index === estado.index) return novo;
    const limpa = semATelaDeixada(atual);
    if (limpa === atual) return novo;
    const destino = novo ?? estado;
    return {
      ...destino,
      routes: destino.routes.map((pagina) => (pagina.key === atual.key ? limpa : pagina)),
    } as Estado;
  },
});

export const roteadorDaPilha = <Estado extends NavigationState, Acao extends NavigationAction>(
  original: Router<Estado, Acao>,
): Partial<Router<Estado, Acao>> => ({
  getStateForAction: (estado, acao, opcoes) =>
    acao.type === 'GO_BACK' && veioDeFora(estado.routes[estado.index])
      ? null
      : original.getStateForAction(estado, acao, opcoes),
});
