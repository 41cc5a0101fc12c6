import type { Funcionalidade } from '@/ui/navegacao/rotas';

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
    OSSignature: { id: number };
    OSPDF: { id: number };
    OSItens: { id: number };
    OSEquipamentos: { id: number };
  }
}

export const ordens: Funcionalidade = {};
