import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { GarantiasCentralScreen } from './central/GarantiasCentralScreen';
import { GarantiasScreen } from './GarantiasScreen';

/** A warranty (its id here) whose detail opens at once. */
type ComGarantia = { abrir?: number } | undefined;

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Garantias: ComGarantia;
    GarantiasLista: ComGarantia;
    PendenciaGarantias: ComGarantia;
  }
}

export const garantias: Funcionalidade = {
  telas: {
    DrawerNavigator: { Garantias: () => GarantiasCentralScreen, GarantiasLista: () => GarantiasScreen },
    HomeStack: { PendenciaGarantias: () => GarantiasScreen },
  },
};
