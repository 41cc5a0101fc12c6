import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade, Telas } from '@/ui/navegacao/rotas';
import { ClausulasBancoScreen } from './ClausulasBancoScreen';
import { OrcamentoCreateScreen } from './OrcamentoCreateScreen';
import { OrcamentoEditScreen } from './OrcamentoEditScreen';
import { corrigirSomas } from './somas';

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

const editor: Telas = { OrcamentoEdit: () => OrcamentoEditScreen, ClausulasBanco: () => ClausulasBancoScreen };

export const editorDeOrcamento: Funcionalidade = {
  telas: { OrcamentosStack: { ...editor, OrcamentoCreate: () => OrcamentoCreateScreen }, RecibosStack: editor },
  aoIniciar: () => preencherGanchos({ corrigirSomas }),
};
