import { CommonActions } from '@react-navigation/native';
import { useCallback } from 'react';
import { type Destino, type Navegacao, navegadorDe, PILHAS, useNavegacao } from './rotas';

type Estado = {
  routeNames: readonly string[];
  routes: readonly { name: string; state?: { routes: readonly { name: string }[] } }[];
};
type Ponto = { getState(): Estado | undefined; getParent(): Ponto | undefined };
type Origem = Ponto & Pick<Navegacao, 'dispatch'>;

const alcanca = (ponto: Ponto | undefined, nome: string): boolean =>
  ponto !== undefined && (Boolean(ponto.getState()?.routeNames.includes(nome)) || alcanca(ponto.getParent(), nome));

/** `abrir` for a route whose name and params come from outside, and so were not checked by the compiler. */
export function abrirPeloNome(origem: Origem, nome: string, params?: object) {
  let alvo = { screen: nome, params };
  if (!alcanca(origem, nome)) {
    const pilha = Object.entries(PILHAS).find(([, [navegador]]) => navegador === navegadorDe(nome));
    if (pilha) {
      const [rota, [, inicio]] = pilha;
      // A stack's first screen is returned to, never piled up a second time.
      alvo = { screen: rota, params: nome === inicio ? { ...alvo, pop: true } : alvo };
    }
    // The screens that cover the drawer stand beside it, not inside it.
    if (!alcanca(origem, alvo.screen)) {
      origem.dispatch(CommonActions.navigate('Main', alvo, { pop: true }));
      return;
    }
  }
  origem.dispatch(CommonActions.navigate(alvo.screen, alvo.params));
}

/** Opens a screen from anywhere: in the nearest navigator that has it, else in the stack where it is at home. */
export const abrir = (origem: Origem, ...[nome, params]: Destino) => abrirPeloNome(origem, nome, params);

/** The screens where people type have such names. */
const FORMULARIO = /(Create|Edit)$/;

const aberta = (ponto: Ponto | undefined, nome: string): Estado['routes'][number] | undefined =>
  ponto && (ponto.getState()?.routes.find(({ name }) => name === nome) ?? aberta(ponto.getParent(), nome));

/** Opens a page of the drawer at its first screen, whatever record was left open there. A half-written form stays. */
export function abrirNoInicio(origem: Origem, rota: string) {
  const inicio = Object.entries(PILHAS).find(([nome]) => nome === rota)?.[1][1];
  const digitando = aberta(origem, rota)?.state?.routes.some(({ name }) => FORMULARIO.test(name));
  origem.dispatch(CommonActions.navigate(rota, inicio && !digitando ? { screen: inicio, pop: true } : undefined));
}

/** `const abrir = useAbrir()`, then `abrir('OSDetail', { id })`. */
export function useAbrir() {
  const navegacao = useNavegacao();
  return useCallback((...destino: Destino) => abrir(navegacao, ...destino), [navegacao]);
}
