import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { MinhaJornadaScreen } from './jornada/MinhaJornadaScreen';
import { OSPreparacaoScreen } from './preparacao/OSPreparacaoScreen';
import { aplicarAtendimentoPull } from './preparacao/snapshot';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OSPreparacao: { id: number; voltarPara?: string };
    MinhaJornada: undefined;
  }
}

export const visitas: Funcionalidade = {
  telas: {
    OSStack: { OSPreparacao: () => OSPreparacaoScreen },
    DrawerNavigator: { MinhaJornada: () => MinhaJornadaScreen },
  },
  aoIniciar: () => preencherGanchos({ aplicarAtendimentoPull }),
};
