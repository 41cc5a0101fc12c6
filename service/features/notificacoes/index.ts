import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearAvisos } from './demo';
import { notificacoesNoPull, rotasDeNotificacoes } from './rotas';

export const notificacoes: Funcionalidade = {
  rotas: [rotasDeNotificacoes],
  secoes: [notificacoesNoPull],
  demo: semearAvisos,
};
