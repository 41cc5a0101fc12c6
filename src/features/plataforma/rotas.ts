import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { AfiliadosListScreen } from './afiliados/AfiliadosListScreen';
import { AfiliadoTiersScreen } from './afiliados/AfiliadoTiersScreen';
import { ComissoesAfiliadoScreen } from './afiliados/ComissoesAfiliadoScreen';
import { AnunciosDevScreen } from './anuncios/AnunciosDevScreen';
import { AuditoriaScreen } from './auditoria/AuditoriaScreen';
import { ConfigHistoricoScreen } from './config/ConfigHistoricoScreen';
import { ConfigPlataformaScreen } from './config/ConfigPlataformaScreen';
import { EmpresaDevDetailScreen } from './empresas/EmpresaDevDetailScreen';
import { EmpresasListScreen } from './empresas/EmpresasListScreen';
import { EstatisticasScreen } from './estatisticas/EstatisticasScreen';
import { IaRespostasProntasScreen } from './ia/IaRespostasProntasScreen';
import { IaTicketsScreen } from './ia/IaTicketsScreen';
import { InsightsScreen } from './insights/InsightsScreen';
import { ModeracaoRedeScreen } from './moderacao/ModeracaoRedeScreen';
import { SyncMonitorScreen } from './monitor/SyncMonitorScreen';
import { DevDashboardScreen } from './painel/DevDashboardScreen';
import { SaudeDoSistemaScreen } from './saude/SaudeDoSistemaScreen';
import { SuporteCrmScreen } from './usuarios/SuporteCrmScreen';
import { SuporteUsuarioScreen } from './usuarios/SuporteUsuarioScreen';
import { UsuariosDevListScreen } from './usuarios/UsuariosDevListScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    DevDashboard: undefined;
    DevAuditoria: undefined;
    DevEmpresas: undefined;
    DevEmpresaDetail: { id: number; nome?: string };
    DevUsuarios: undefined;
    DevSyncMonitor: undefined;
    DevAnuncios: undefined;
    DevSaude: undefined;
    DevModeracao: undefined;
    DevSuporteCrm: undefined;
    DevIaTickets: undefined;
    DevIaRespostasProntas: undefined;
    DevSuporteUsuario: { id: number; nome?: string };
    DevConfig: undefined;
    DevConfigHistorico: { chave: string };
    DevEstatisticas: undefined;
    DevInsights: undefined;
    DevAfiliados: undefined;
    DevAfiliadoTiers: undefined;
    DevComissoesAfiliado: undefined;
  }
}

export const plataforma: Funcionalidade = {
  telas: {
    DevStack: {
      DevDashboard: () => DevDashboardScreen,
      DevAuditoria: () => AuditoriaScreen,
      DevEmpresas: () => EmpresasListScreen,
      DevEmpresaDetail: () => EmpresaDevDetailScreen,
      DevUsuarios: () => UsuariosDevListScreen,
      DevSyncMonitor: () => SyncMonitorScreen,
      DevAnuncios: () => AnunciosDevScreen,
      DevSaude: () => SaudeDoSistemaScreen,
      DevModeracao: () => ModeracaoRedeScreen,
      DevSuporteCrm: () => SuporteCrmScreen,
      DevIaTickets: () => IaTicketsScreen,
      DevIaRespostasProntas: () => IaRespostasProntasScreen,
      DevSuporteUsuario: () => SuporteUsuarioScreen,
      DevConfig: () => ConfigPlataformaScreen,
      DevConfigHistorico: () => ConfigHistoricoScreen,
      DevEstatisticas: () => EstatisticasScreen,
      DevInsights: () => InsightsScreen,
      DevAfiliados: () => AfiliadosListScreen,
      DevAfiliadoTiers: () => AfiliadoTiersScreen,
      DevComissoesAfiliado: () => ComissoesAfiliadoScreen,
    },
  },
};
