import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    RotaDia: { data?: string; tecnico_id?: number } | undefined;
    LocalizacaoEquipe: undefined;
  }
}

export const deslocamentos: Funcionalidade = {};
