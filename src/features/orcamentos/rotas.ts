import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OrcamentosList: undefined;
    OrcamentoDetail: { id: number; fromGarantias?: boolean };
    OrcamentoSignature: { id: number };
    AguardandoResposta: undefined;
    AprovacoesDesconto: undefined;
  }
}

export const orcamentos: Funcionalidade = {};
