import { getDb } from '@/core/db/conexao';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { AguardandoRespostaScreen } from './aguardando/AguardandoRespostaScreen';
import { limparAprovacoesLocais, sanearAprovacoesLocais } from './aprovacao/copias';
import { OrcamentoSignatureScreen } from './aprovacao/OrcamentoSignatureScreen';
import { AprovacoesDescontoScreen } from './descontos/AprovacoesDescontoScreen';
import { OrcamentoDetailScreen } from './OrcamentoDetailScreen';
import { OrcamentosListScreen } from './OrcamentosListScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OrcamentosList: undefined;
    OrcamentoDetail: { id: number; fromGarantias?: boolean };
    OrcamentoSignature: { id: number };
    AguardandoResposta: undefined;
    AprovacoesDesconto: undefined;
  }
}

export const orcamentos: Funcionalidade = {
  telas: {
    OrcamentosStack: {
      OrcamentosList: () => OrcamentosListScreen,
      OrcamentoDetail: () => OrcamentoDetailScreen,
      OrcamentoSignature: () => OrcamentoSignatureScreen,
      AguardandoResposta: () => AguardandoRespostaScreen,
      AprovacoesDesconto: () => AprovacoesDescontoScreen,
    },
  },
  aoIniciar: () => {
    preencherGanchos({ sanearAprovacoesLocais: () => getDb().then(sanearAprovacoesLocais) });
    aoEncerrarSessao(() => void getDb().then(limparAprovacoesLocais, () => undefined));
  },
};
