import type { Funcionalidade } from '@/ui/navegacao/rotas';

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

export const plataforma: Funcionalidade = {};
