import { guardarEditor } from '@editor/pagina';
import { Platform } from 'react-native';
import { aoLimparDados } from '@/core/db/conexao';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { apagarArquivosDosProjetos } from './anfitriao/arquivos';
import { Projeto2dViewerScreen } from './Projeto2dViewerScreen';
import { ProjetosListScreen } from './ProjetosListScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ProjetosList: { openModal?: boolean } | undefined;
    Projeto2dViewer: {
      id: number;
      nome?: string;
      novo?: boolean;
      abrirVisao3D?: boolean;
      fromOrcamentoDetail?: boolean;
      orcamentoId?: number;
    };
  }
}

export const projetos: Funcionalidade = {
  telas: {
    ProjetosStack: { ProjetosList: () => ProjetosListScreen, Projeto2dViewer: () => Projeto2dViewerScreen },
  },
  aoIniciar() {
    aoLimparDados(() => apagarArquivosDosProjetos());
    if (Platform.OS === 'web') guardarEditor().catch(() => undefined); // opening a project tries again
  },
};
