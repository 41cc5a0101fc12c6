import { createDrawerNavigator, type DrawerNavigationOptions } from '@react-navigation/drawer';
import { useState } from 'react';
import { Platform, View, type ViewStyle } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppStore } from '@/core/session/estado';
import { useSyncAutomatico } from '@/core/sync/automatico';
import { BrovelaBookEmBreve } from '@/features/rede/BrovelaBookEmBreve';
import { useBrovelaBook } from '@/ui/navegacao/useBrovelaBook';
import { Loading } from '@/ui/tela/Loading';
import { DrawerContent } from './DrawerContent';
import { PilhaDeTelas, pilhas, telasDe } from './navegadores';
import { roteadorDoMenu } from './roteadores';
import { SimulacaoBanner } from './SimulacaoBanner';

const { Navigator, Screen } = createDrawerNavigator();

/** A browser scrolls what is only hidden, to show a control that is still sliding in, and nothing scrolls it back. */
const RECORTE = { overflow: Platform.OS === 'web' ? 'clip' : 'hidden' } as ViewStyle;

const OPCOES: DrawerNavigationOptions = {
  headerShown: false,
  drawerPosition: 'right',
  drawerType: 'slide',
  drawerStyle: { width: 300 },
  overlayAccessibilityLabel: 'Fechar menu',
};

const OPCOES_DA_ROTA: Record<string, DrawerNavigationOptions> = {
  // These two have sideways gestures of their own.
  Busca: { swipeEnabled: false },
  Agenda: { swipeEnabled: false },
  Feed: { popToTopOnBlur: true },
};

/** The network stands behind its release flag, and its screens come and go with it. */
function FeedStackGuard() {
  const { liberado, pronto } = useBrovelaBook();
  if (!pronto) return <Loading fullscreen />;
  return liberado ? <PilhaDeTelas navegador="FeedStack" inicio="FeedList" /> : <BrovelaBookEmBreve />;
}

const telas = [
  ...pilhas.map(({ rota, ...pilha }) => (
    <Screen key={rota} name={rota} options={OPCOES_DA_ROTA[rota]}>
      {() => (rota === 'Feed' ? <FeedStackGuard /> : <PilhaDeTelas {...pilha} />)}
    </Screen>
  )),
  ...telasDe('DrawerNavigator').map(({ name, getComponent, layout }) => (
    <Screen key={name} name={name} getComponent={getComponent} layout={layout} options={OPCOES_DA_ROTA[name]} />
  )),
];

/** Everything that a signed-in user sees. */
export function DrawerNavigator() {
  const margens = useSafeAreaInsets();
  const simulando = useAppStore(({ simulandoEmpresa }) => Boolean(simulandoEmpresa));
  const [inicio] = useState(() => (useAppStore.getState().primeiroLogin ? 'NichosOnboarding' : 'Home'));
  useSyncAutomatico();
  return (
    <>
      {/* The banner takes the phone's bottom edge, so the screens need not keep clear of it. */}
      <SafeAreaInsetsContext.Provider value={simulando ? { ...margens, bottom: 0 } : margens}>
        {/* The closed menu waits beside the screen: unclipped, a phone's browser would make the page as wide as both. */}
        <View style={[{ flex: 1 }, RECORTE]}>
          <Navigator
            initialRouteName={inicio}
            backBehavior="history"
            UNSTABLE_router={roteadorDoMenu}
            screenOptions={OPCOES}
            drawerContent={(props) => <DrawerContent {...props} />}
          >
            {telas}
          </Navigator>
        </View>
      </SafeAreaInsetsContext.Provider>
      <SimulacaoBanner />
    </>
  );
}
