import { preencherGanchos } from '../../core/sync/ganchos';
import type { Funcionalidade } from '../../ui/rotas';
import { cancelarNotif } from './lembretes';
import { reprogramarLembretesVisitas } from './lembretesDeVisitas';

export const notificacoes: Funcionalidade = {
  aoIniciar: () => preencherGanchos({ cancelarNotif, reprogramarLembretesVisitas }),
};
