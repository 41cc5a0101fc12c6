import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ProjetosList: { openModal?: boolean } | undefined;
    Projeto2dViewer: {
      id: number;
      nome?: string;
      novo?: boolean;
      abrirVisao3D?: boolean;
      fromOrcamentoDetail?: boolean;
      orcamentoId?: number;
    };
  }
}

export const projetos: Funcionalidade = {};
