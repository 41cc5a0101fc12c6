import { createNativeStackNavigator, type NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { type ComponentType, useMemo } from 'react';
import { useAppStore } from '@/core/session/estado';
import { anunciarRotas, type Funcionalidade, type Navegador, PENDENCIAS, PILHAS } from '@/ui/navegacao/rotas';
import { EntradaOsCentral } from './EntradaOsCentral';
import { funcionalidades } from './funcionalidades';
import { roteadorDaPilha } from './roteadores';
import { layoutDaSessao, layoutDaTela } from './TelaDaSessao';

const casca: Funcionalidade = {
  telas: { OSStack: { OSInicio: () => EntradaOsCentral, OSList: () => EntradaOsCentral } },
};

type TelaRegistrada = {
  name: string;
  getComponent: () => ComponentType;
  options?: NativeStackNavigationOptions;
  layout: typeof layoutDaSessao;
};

/** What the features registered for a navigator, as its `Screen` elements take it. */
export function telasDe(navegador: Navegador): TelaRegistrada[] {
  // The console is always the operator's own.
  const layout = navegador === 'DevStack' ? layoutDaTela : layoutDaSessao;
  return [...funcionalidades, casca].flatMap(({ telas }) =>
    Object.entries(telas?.[navegador] ?? {}).map(([name, registro]) => {
      const { tela, opcoes } = typeof registro === 'function' ? { tela: registro, opcoes: undefined } : registro;
      // Each screen was checked against its route's params where its feature registered it.
      return { name, getComponent: tela as () => ComponentType, options: opcoes, layout };
    }),
  );
}

const { Navigator, Group, Screen } = createNativeStackNavigator();

export const OPCOES_DA_PILHA: NativeStackNavigationOptions = { headerShown: false, animation: 'slide_from_right' };

const telasDasPendencias = Object.entries(PENDENCIAS).map(([rota, [navegador, inicio]]) => (
  <Screen key={rota} name={rota}>
    {() => <PilhaDeTelas navegador={navegador} inicio={inicio} />}
  </Screen>
));

/** A stack over what the features registered for it. */
export function PilhaDeTelas({ navegador, inicio }: { navegador: Navegador; inicio: string }) {
  const telas = useMemo(() => telasDe(navegador).map((tela) => <Screen key={tela.name} {...tela} />), [navegador]);
  const chave = useAppStore(({ orcamentosKey }) => (navegador === 'OrcamentosStack' ? orcamentosKey : 0));
  return (
    <Navigator initialRouteName={inicio} screenOptions={OPCOES_DA_PILHA} UNSTABLE_router={roteadorDaPilha}>
      {/* Another key discards every open screen, and the stack starts again. */}
      <Group navigationKey={String(chave)}>
        {telas}
        {navegador === 'HomeStack' && telasDasPendencias}
      </Group>
    </Navigator>
  );
}

/** The drawer's routes that hold a stack. */
export const pilhas = Object.entries(PILHAS).map(([rota, [navegador, inicio]]) => ({ rota, navegador, inicio }));

/** These take in screens of other stacks. A screen that stands in several navigators is at home in the last one. */
const HOSPEDEIROS: Navegador[] = ['AuthStack', 'RootStack', 'OSStack', 'RecibosStack', 'OrcamentosStack'];
const NAVEGADORES = [
  ...new Set<Navegador>([...HOSPEDEIROS, ...Object.values(PILHAS).map(([navegador]) => navegador), 'DrawerNavigator']),
];

anunciarRotas([
  ...pilhas.map(({ rota }) => [rota, 'DrawerNavigator'] as const),
  ...NAVEGADORES.flatMap((navegador) => telasDe(navegador).map(({ name }) => [name, navegador] as const)),
]);
