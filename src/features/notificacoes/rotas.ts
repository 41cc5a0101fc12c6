/*
 * Declares the notifications screen to the navigation and, at start, hands this feature's
 * functions to the hooks of synchronisation and session, which can then call them without
 * importing the feature.
 */
import { preencherGanchosDaSessao } from '@/core/session/ganchos';
import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { cancelarNotif } from './lembretes';
import { reprogramarLembretesVisitas } from './lembretesDeVisitas';
import { NotificacoesScreen } from './NotificacoesScreen';
import { unregisterPushToken } from './push';

/**
 * Merged into the navigation's own interface; `undefined` means the screen takes no parameters.
 */
declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Notificacoes: undefined;
  }
}

export const notificacoes: Funcionalidade = {
  telas: { DrawerNavigator: { Notificacoes: () => NotificacoesScreen } },
  aoIniciar: () => {
    preencherGanchos({ cancelarNotif, reprogramarLembretesVisitas });
    preencherGanchosDaSessao({ unregisterPushToken });
  },
};
