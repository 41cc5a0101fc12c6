import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OrcamentoCreate:
      | {
          cliente_id?: number;
          cliente_nome?: string;
          visita_id?: number;
          tipo_servico?: 'venda' | 'manutencao' | 'instalacao';
        }
      | undefined;
    OrcamentoEdit: { id: number; isNew?: boolean };
    ClausulasBanco: undefined;
  }
}

export const editorDeOrcamento: Funcionalidade = {};
