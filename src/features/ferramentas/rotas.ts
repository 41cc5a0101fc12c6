/*
 * Registers the screens of the calculators with the app's navigation, in two halves that are kept
 * in step by hand. The module augmentation adds the route names and their parameters to the shared
 * types, and `ferramentas` maps the same names to components under a single stack. A new screen
 * needs an entry in both.
 */
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { AcBtuScreen } from './ac/AcBtuScreen';
import { AcConversorScreen } from './ac/AcConversorScreen';
import { CftvArmazenamentoScreen } from './cftv/CftvArmazenamentoScreen';
import { CftvBandwidthScreen } from './cftv/CftvBandwidthScreen';
import { DemandaCargaScreen } from './eletrica/DemandaCargaScreen';
import { DimensionamentoFioScreen } from './eletrica/DimensionamentoFioScreen';
import { LeiOhmScreen } from './eletrica/LeiOhmScreen';
import { QuedaTensaoScreen } from './eletrica/QuedaTensaoScreen';
import { FerramentasHubScreen } from './FerramentasHubScreen';
import { FibraMaxDistanciaScreen } from './fibra/FibraMaxDistanciaScreen';
import { FibraOrcamentoScreen } from './fibra/FibraOrcamentoScreen';
import { AcHubScreen, CftvHubScreen, EletricaHubScreen, FibraHubScreen, SolarHubScreen } from './HubsDeCategoria';
import { SolarDimensionamentoScreen } from './solar/SolarDimensionamentoScreen';
import { SolarPaybackScreen } from './solar/SolarPaybackScreen';

/**
 * Merges into the `Parametros` interface of the navigation module instead of replacing it, so
 * other modules can add their own routes in the same way. `undefined` means that the route takes
 * no parameters.
 */
declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    FerramentasHub: undefined;
    CftvHub: undefined;
    CftvArmazenamento: undefined;
    CftvBandwidth: undefined;
    EletricaHub: undefined;
    LeiOhm: undefined;
    QuedaTensao: undefined;
    DimensionamentoFio: undefined;
    DemandaCarga: undefined;
    SolarHub: undefined;
    SolarDimensionamento: undefined;
    SolarPayback: undefined;
    AcHub: undefined;
    AcBtu: undefined;
    AcConversor: undefined;
    FibraHub: undefined;
    FibraOrcamento: undefined;
    FibraMaxDistancia: undefined;
  }
}

/**
 * The keys under `FerramentasStack` are the route names, spelled exactly as in `Parametros` above.
 */
export const ferramentas: Funcionalidade = {
  telas: {
    FerramentasStack: {
      // Each entry is a function that returns the component itself, not an element. The imported
      // binding is thus read when the function is called, not while this module is still loading.
      FerramentasHub: () => FerramentasHubScreen,
      CftvHub: () => CftvHubScreen,
      CftvArmazenamento: () => CftvArmazenamentoScreen,
      CftvBandwidth: () => CftvBandwidthScreen,
      EletricaHub: () => EletricaHubScreen,
      LeiOhm: () => LeiOhmScreen,
      QuedaTensao: () => QuedaTensaoScreen,
      DimensionamentoFio: () => DimensionamentoFioScreen,
      DemandaCarga: () => DemandaCargaScreen,
      SolarHub: () => SolarHubScreen,
      SolarDimensionamento: () => SolarDimensionamentoScreen,
      SolarPayback: () => SolarPaybackScreen,
      AcHub: () => AcHubScreen,
      AcBtu: () => AcBtuScreen,
      AcConversor: () => AcConversorScreen,
      FibraHub: () => FibraHubScreen,
      FibraOrcamento: () => FibraOrcamentoScreen,
      FibraMaxDistancia: () => FibraMaxDistanciaScreen,
    },
  },
};
