import { DrawerActions } from '@react-navigation/native';
import { useAppStore } from '@/core/session/estado';
import type { Navegacao } from './rotas';

export type Aba = 'Home' | 'Orcamentos' | 'Feed' | 'Agenda' | 'Menu';

/** Opens a main page, or the menu. Quotes start again at their list; home and the network go back to their first page. */
export function goTab(navegacao: Navegacao, aba: Aba) {
  if (aba === 'Menu') navegacao.dispatch(DrawerActions.openDrawer());
  else if (aba === 'Orcamentos') {
    useAppStore.getState().incOrcamentosKey();
    navegacao.navigate('Orcamentos', { screen: 'OrcamentosList' });
  } else if (aba === 'Feed') navegacao.navigate('Feed', { screen: 'FeedList', pop: true });
  else if (aba === 'Home') navegacao.navigate('Home', { screen: 'HomeDashboard', pop: true });
  else navegacao.navigate(aba);
}
