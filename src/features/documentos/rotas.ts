import { aoSincronizar } from '@/core/sync/eventos';
import { preencherGanchos } from '@/core/sync/ganchos';
import { enviarPropostasPendentes } from '@/features/orcamentos/proposta/loja';
import { cacheImagemLocalDetalhe } from '@/ui/documentos/copiaDeImagem';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { PDFLayoutScreen } from './layout/PDFLayoutScreen';
import { gravarPdfLayoutDoSync } from './layout/pull';
import { OrcamentoPDFScreen } from './orcamento/OrcamentoPDFScreen';
import { PropostaComercialPDFScreen } from './proposta/PropostaComercialPDFScreen';
import { PropostaComercialScreen } from './proposta/PropostaComercialScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OrcamentoPDF: { id: number };
    PropostaComercialPDF: { id: number };
    PDFLayout: undefined;
    PropostaComercial: { orcamentoId?: number } | undefined;
  }
}

const AJUSTES = { PDFLayout: () => PDFLayoutScreen, PropostaComercial: () => PropostaComercialScreen };

export const documentos: Funcionalidade = {
  telas: {
    DrawerNavigator: AJUSTES,
    OrcamentosStack: {
      ...AJUSTES,
      OrcamentoPDF: () => OrcamentoPDFScreen,
      PropostaComercialPDF: () => PropostaComercialPDFScreen,
    },
  },
  aoIniciar: () => {
    preencherGanchos({ cacheImagemLocalDetalhe, gravarPdfLayoutDoSync });
    aoSincronizar(() => void enviarPropostasPendentes().catch(() => undefined)); // they wait for the next one
  },
};
