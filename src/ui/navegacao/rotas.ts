import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationOptions, NativeStackNavigationProp } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

/**
 * How a feature plugs into the app. In `features/<feature>/rotas.ts`:
 *
 *   declare module '@/ui/navegacao/rotas' {
 *     interface Parametros {
 *       ClientesList: undefined;
 *       ClienteDetail: { id: number };
 *     }
 *   }
 *
 *   export const clientes: Funcionalidade = {
 *     telas: {
 *       ClientesStack: {
 *         ClientesList: () => ClientesListScreen,
 *         ClienteDetail: () => ClienteDetailScreen,
 *       },
 *       DrawerNavigator: { Garantias: () => GarantiasCentralScreen },
 *     },
 *   };
 *
 * and one line in `app/funcionalidades.ts`. A screen may stand in several navigators. The entries of the menu and of
 * the "+" sheet are listed in `app/menu.ts` and `ui/BottomTabBar.tsx`; each shows up once its route is registered.
 *
 * A screen is a component with `PropsTela<'ClienteDetail'>`; other components take `useNavegacao()`.
 */
export type Funcionalidade = {
  telas?: { [N in Navegador]?: Telas };
  /** Fills the hooks that the data core offers; called once, before anything is shown. */
  aoIniciar?: () => void;
};

/** What each route takes. Features add theirs; a route that is not listed yet takes any params. */
export interface Parametros {
  EmBreve: undefined;
}

type Rota = keyof Parametros;
export type RotaSemParametros = { [R in Rota]: undefined extends Parametros[R] ? R : never }[Rota];

/** A heavy screen can wait for its first visit: `() => require('./MapaScreen').MapaScreen`. */
export type Telas = {
  [R in Rota]?: AbreTela<R> | { tela: AbreTela<R>; opcoes: NativeStackNavigationOptions };
};
type AbreTela<R extends Rota> = () => ComponentType<PropsTela<R>>;

export type Navegador =
  /** Full-screen routes over everything, drawer included. */
  | 'RootStack'
  /** While nobody is signed in. */
  | 'AuthStack'
  /** Screens that the drawer shows directly. */
  | 'DrawerNavigator'
  | Pilha;

export type Pilha =
  | 'HomeStack'
  | 'OSStack'
  | 'OrcamentosStack'
  | 'ContratosStack'
  | 'RecibosStack'
  | 'ClientesStack'
  | 'CatalogoStack'
  | 'UsuariosStack'
  | 'EmpresaConfigStack'
  | 'FerramentasStack'
  | 'DevStack'
  | 'AfiliadoStack'
  | 'PipelineStack'
  | 'ComprasStack'
  | 'ProjetosStack'
  | 'FeedStack';

type Destino<R extends string> = R extends Rota
  ? undefined extends Parametros[R]
    ? [rota: R, params?: Parametros[R]]
    : [rota: R, params: Parametros[R]]
  : [rota: R, params?: object];

type PilhaQualquer = NativeStackNavigationProp<Record<string, object | undefined>>;

/**
 * Opens screens by route name, in the nearest navigator that has it. A screen inside another stack is reached through
 * the drawer's route: `navigate('Clientes', { screen: 'ClienteDetail', params: { id } })`; `initial: false` keeps the
 * stack's first screen beneath it.
 */
export type Navegacao = Omit<PilhaQualquer, 'navigate' | 'push' | 'replace' | 'popTo'> & {
  navigate(rota: RotaSemParametros): void;
  navigate<R extends string>(...destino: Destino<R>): void;
  push<R extends string>(...destino: Destino<R>): void;
  replace<R extends string>(...destino: Destino<R>): void;
  popTo<R extends string>(...destino: Destino<R>): void;
};

export type PropsTela<R extends Rota> = {
  navigation: Navegacao;
  route: { key: string; name: R; params: Parametros[R] };
};

export const useNavegacao = () => useNavigation<Navegacao>();

let registradas: ReadonlySet<string> = new Set();

/** The app tells, once, which routes its features have filled. */
export const anunciarRotas = (nomes: string[]) => {
  registradas = new Set(nomes);
};

/** Whether the route is built: nothing offers to open one that is not. */
export const temRota = (nome: string) => registradas.has(nome);
