import { preencherGanchos } from '@/core/sync/ganchos';
import { cacheImagemLocalDetalhe } from '@/ui/documentos/copiaDeImagem';
import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OrcamentoPDF: { id: number };
    PropostaComercialPDF: { id: number };
    PDFLayout: undefined;
    PropostaComercial: { orcamentoId?: number } | undefined;
  }
}

export const documentos: Funcionalidade = {
  aoIniciar: () => preencherGanchos({ cacheImagemLocalDetalhe }),
};
