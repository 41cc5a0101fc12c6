import { DrawerActions } from '@react-navigation/native';
import { useAppStore } from '@/core/session/estado';
import type { Navegacao } from './rotas';

export type Aba = 'Home' | 'Orcamentos' | 'Feed' | 'Agenda' | 'Menu';

/** Opens a main page, or the menu. Quotes start again at their list; the network goes back to its feed. */
export function goTab(navegacao: Navegacao, aba: Aba) {
  if (aba === 'Menu') navegacao.dispatch(DrawerActions.openDrawer());
  else if (aba === 'Orcamentos') {
    useAppStore.getState().incOrcamentosKey();
    navegacao.navigate('Orcamentos', { screen: 'OrcamentosList' });
  } else if (aba === 'Feed') navegacao.navigate('Feed', { screen: 'FeedList', pop: true });
  else navegacao.navigate(aba);
}
