import { registrarPreferencias } from '@/core/session/preferencias';
import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { ContasBancariasScreen } from './ContasBancariasScreen';
import { EmpresaConfigScreen } from './EmpresaConfigScreen';
import { TaxasAdminScreen } from './TaxasAdminScreen';
import { TaxasCartaoScreen } from './TaxasCartaoScreen';
import { syncSaveAdminTaxas, TAXAS_A_ENVIAR } from './taxas/useTaxasCartao';
import { UsuarioCreateScreen } from './UsuarioCreateScreen';
import { UsuarioDetailScreen } from './UsuarioDetailScreen';
import { UsuariosListScreen } from './UsuariosListScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    EmpresaConfigMain: undefined;
    UsuariosList: undefined;
    UsuarioDetail: { id: number };
    UsuarioCreate: undefined;
    TaxasCartao: undefined;
    TaxasAdmin: undefined;
    ContasBancarias: { modoSelecao?: boolean; orcamentoId?: number } | undefined;
  }
}

export const empresa: Funcionalidade = {
  telas: {
    EmpresaConfigStack: { EmpresaConfigMain: () => EmpresaConfigScreen },
    UsuariosStack: {
      UsuariosList: () => UsuariosListScreen,
      UsuarioDetail: () => UsuarioDetailScreen,
      UsuarioCreate: () => UsuarioCreateScreen,
    },
    RecibosStack: { TaxasCartao: () => TaxasCartaoScreen, ContasBancarias: () => ContasBancariasScreen },
    DrawerNavigator: { TaxasCartao: () => TaxasCartaoScreen },
    OrcamentosStack: {
      TaxasCartao: () => TaxasCartaoScreen,
      TaxasAdmin: () => TaxasAdminScreen,
      ContasBancarias: () => ContasBancariasScreen,
    },
  },
  aoIniciar: () => {
    preencherGanchos({ syncSaveAdminTaxas });
    registrarPreferencias({ aEnviar: [TAXAS_A_ENVIAR] });
  },
};
