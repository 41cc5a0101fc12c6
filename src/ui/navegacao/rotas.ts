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
 * the "+" sheet are listed in `app/menu.ts` and `CriarNovo.tsx`.
 *
 * A screen is a component with `PropsTela<'ClienteDetail'>`; other components take `useNavegacao()`.
 */
export type Funcionalidade = {
  telas?: { [N in Navegador]?: Telas };
  /** Fills the hooks that the data core offers; called once, before anything is shown. */
  aoIniciar?: () => void;
};

/** What each screen's route takes. Features add theirs. */
// biome-ignore lint/suspicious/noEmptyInterface: the features' declarations merge into it
export interface Parametros {}

export type Rota = keyof Parametros;
export type RotaSemParametros = { [R in Rota]: undefined extends Parametros[R] ? R : never }[Rota];

/** Behind its function, a screen's code first runs when the screen is first opened. */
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

/** The drawer's routes that hold a stack of their own, each with the screen where it starts. */
export const PILHAS = {
  Home: ['HomeStack', 'HomeDashboard'],
  OS: ['OSStack', 'OSInicio'],
  Orcamentos: ['OrcamentosStack', 'OrcamentosList'],
  Contratos: ['ContratosStack', 'ContratosList'],
  Recibos: ['RecibosStack', 'RecibosList'],
  Clientes: ['ClientesStack', 'ClientesList'],
  Catalogo: ['CatalogoStack', 'CatalogoList'],
  Usuarios: ['UsuariosStack', 'UsuariosList'],
  Feed: ['FeedStack', 'FeedList'],
  EmpresaConfig: ['EmpresaConfigStack', 'EmpresaConfigMain'],
  Ferramentas: ['FerramentasStack', 'FerramentasHub'],
  DevPanel: ['DevStack', 'DevDashboard'],
  AfiliadoPanel: ['AfiliadoStack', 'AfiliadoDashboard'],
  Pipeline: ['PipelineStack', 'PipelineList'],
  Compras: ['ComprasStack', 'ComprasList'],
  Projetos: ['ProjetosStack', 'ProjetosList'],
} satisfies Record<string, [Pilha, Rota]>;

/** The home stack holds these once more, so that "back" from them leads to the pending items. */
export const PENDENCIAS = {
  PendenciaOrcamentos: PILHAS.Orcamentos,
  PendenciaOS: PILHAS.OS,
  PendenciaRecibos: PILHAS.Recibos,
  PendenciaCompras: PILHAS.Compras,
};

/** A route that holds a navigator. */
export type RotaDePilha = keyof typeof PILHAS | keyof typeof PENDENCIAS;

/** A screen inside a navigator. `initial: false` keeps a new stack's first screen beneath it; `pop` returns to it. */
export type TelaInterna = {
  [R in Rota]: { screen: R; initial?: boolean; pop?: boolean } & (undefined extends Parametros[R]
    ? { params?: Parametros[R] }
    : { params: Parametros[R] });
}[Rota];

/** A screen's route with what it takes. */
export type Destino =
  | [rota: RotaSemParametros]
  | {
      [R in Rota]: undefined extends Parametros[R]
        ? [rota: R, params?: Parametros[R]]
        : [rota: R, params: Parametros[R]];
    }[Rota];

/** Whatever `navigate` takes, to be kept in a table or passed on. */
export type Caminho =
  | Destino
  | [rota: RotaDePilha, interna?: TelaInterna]
  | [rota: 'Main', interna: TelaInterna | { screen: RotaDePilha; params?: TelaInterna }];

type PilhaQualquer = NativeStackNavigationProp<Record<string, object | undefined>>;

/**
 * Opens screens by route name, in the nearest navigator that has it. A screen inside another stack is reached with
 * `abrir` (`abrir.ts`), or through the drawer's route: `navigate('Clientes', { screen: 'ClienteDetail', params: { id } })`.
 */
export type Navegacao = Omit<PilhaQualquer, 'navigate' | 'push' | 'replace' | 'popTo'> & {
  navigate(rota: RotaSemParametros | RotaDePilha): void;
  navigate(...caminho: Caminho): void;
  push(...destino: Destino): void;
  replace(...destino: Destino): void;
  popTo(...destino: Destino): void;
};

export type PropsTela<R extends Rota> = {
  navigation: Navegacao;
  route: { key: string; name: R; params: Parametros[R] };
};

export const useNavegacao = () => useNavigation<Navegacao>();

let registradas: ReadonlyMap<string, Navegador> = new Map();

/** The app tells, once, which routes its features have filled, each with the navigator where it is at home. */
export const anunciarRotas = (rotas: Iterable<readonly [string, Navegador]>) => {
  registradas = new Map(rotas);
};

export const navegadorDe = (nome: string) => registradas.get(nome);
