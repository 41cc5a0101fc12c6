import { getDb } from '@/core/db/conexao';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { preencherGanchos } from '@/core/sync/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { limparAprovacoesLocais, sanearAprovacoesLocais } from './aprovacao/copias';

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
  aoIniciar: () => {
    preencherGanchos({ sanearAprovacoesLocais: () => getDb().then(sanearAprovacoesLocais) });
    aoEncerrarSessao(() => void getDb().then(limparAprovacoesLocais, () => undefined));
  },
};
