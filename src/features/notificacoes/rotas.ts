import { preencherGanchosDaSessao } from '../../core/session/ganchos';
import { preencherGanchos } from '../../core/sync/ganchos';
import type { Funcionalidade } from '../../ui/rotas';
import { cancelarNotif } from './lembretes';
import { reprogramarLembretesVisitas } from './lembretesDeVisitas';
import { unregisterPushToken } from './push';

export const notificacoes: Funcionalidade = {
  aoIniciar: () => {
    preencherGanchos({ cancelarNotif, reprogramarLembretesVisitas });
    preencherGanchosDaSessao({ unregisterPushToken });
  },
};
