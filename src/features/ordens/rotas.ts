import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { OSSignatureScreen } from './assinatura/OSSignatureScreen';
import { OSChecklistScreen } from './checklist/OSChecklistScreen';
import { OSDetailScreen } from './detalhe/OSDetailScreen';
import { OSEquipamentosScreen } from './equipamentos/OSEquipamentosScreen';
import { OSCreateScreen } from './formulario/OSCreateScreen';
import { OSEditScreen } from './formulario/OSEditScreen';
import { ganchosDasFotos } from './fotos/ganchos';
import { OSPhotosScreen } from './fotos/OSPhotosScreen';
import { OSItensScreen } from './itens/OSItensScreen';
import { OSNotesScreen } from './notas/OSNotesScreen';
import { OSPDFScreen } from './relatorio/OSPDFScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OSDetail: {
      id: number;
      aba?: 'geral' | 'execucao' | 'conclusao' | 'historico';
      secao?: string;
      voltarPara?: string;
    };
    OSCreate: { cliente_id?: number; cliente_nome?: string } | undefined;
    OSEdit: { id: number };
    OSPhotos: { id: number };
    OSChecklist: { id: number; tipo?: string };
    OSNotes: { id: number };
    OSSignature: {
      id: number;
      /** The closing sheet asked for it, and is shown again afterwards. */
      noFechamento?: boolean;
    };
    OSPDF: { id: number };
    OSItens: { id: number };
    OSEquipamentos: { id: number };
  }
}

export const ordens: Funcionalidade = {
  telas: {
    OSStack: {
      OSDetail: () => OSDetailScreen,
      OSCreate: () => OSCreateScreen,
      OSEdit: () => OSEditScreen,
      OSPhotos: () => OSPhotosScreen,
      OSChecklist: () => OSChecklistScreen,
      OSNotes: () => OSNotesScreen,
      OSSignature: () => OSSignatureScreen,
      OSPDF: () => OSPDFScreen,
      OSItens: () => OSItensScreen,
      OSEquipamentos: () => OSEquipamentosScreen,
    },
  },
  aoIniciar: () => preencherGanchos(ganchosDasFotos),
};
