import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { AgendaScreen } from './AgendaScreen';
import { AgendaConfigScreen } from './config/AgendaConfigScreen';
import { AgendaEquipeScreen } from './gestao/AgendaEquipeScreen';
import { GestaoEquipeScreen } from './gestao/GestaoEquipeScreen';
import { reprogramarLembretesDaAgenda } from './lembretes';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Agenda:
      | Partial<{
          diaRota: string;
          tecnicoRota: number | null;
          voltarPara: string;
          openModal: boolean;
          clienteNovoId: number;
          agendarOs: number;
          novaVisita: boolean;
          retornoDe: number;
          abrirCompromisso: number;
          abrirVisita: number;
          visitaLocal: boolean;
          abrirOs: number;
          editarVisita: boolean;
          retornarOs: number;
        }>
      | undefined;
    AgendaConfig: undefined;
    AgendaEquipe: undefined;
    GestaoEquipe: undefined;
  }
}

export const agenda: Funcionalidade = {
  telas: {
    DrawerNavigator: {
      Agenda: () => AgendaScreen,
      AgendaConfig: () => AgendaConfigScreen,
      AgendaEquipe: () => AgendaEquipeScreen,
      GestaoEquipe: () => GestaoEquipeScreen,
    },
    RootStack: { AgendaConfig: () => AgendaConfigScreen },
  },
  aoIniciar: () => preencherGanchos({ reprogramarLembretesDaAgenda }),
};
