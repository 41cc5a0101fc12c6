import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { IaAssistenteScreen } from './assistente/IaAssistenteScreen';
import { AjudaArtigoScreen } from './central/AjudaArtigoScreen';
import { AjudaCentralScreen } from './central/AjudaCentralScreen';
import { AjudaColecaoScreen } from './central/AjudaColecaoScreen';
import { ConteudoDevScreen } from './conteudo/ConteudoDevScreen';
import { IdeiasDevScreen, IdeiasScreen, NovidadesScreen } from './quadro/QuadroScreen';
import { AjudaSuporteScreen } from './suporte/AjudaSuporteScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    AjudaSuporte: undefined;
    Novidades: undefined;
    Ideias: undefined;
    AjudaCentral: undefined;
    AjudaArtigo: { slug: string };
    AjudaColecao: { colecao: string };
    ConteudoDev: undefined;
    DevConteudo: undefined;
    DevIdeias: undefined;
    IaAssistente: undefined;
  }
}

export const ajuda: Funcionalidade = {
  telas: {
    AuthStack: { AjudaSuporte: () => AjudaSuporteScreen },
    DrawerNavigator: {
      Novidades: () => NovidadesScreen,
      Ideias: () => IdeiasScreen,
      AjudaCentral: () => AjudaCentralScreen,
      AjudaColecao: () => AjudaColecaoScreen,
      AjudaArtigo: () => AjudaArtigoScreen,
      IaAssistente: () => IaAssistenteScreen,
      ConteudoDev: () => ConteudoDevScreen,
    },
    DevStack: { DevConteudo: () => ConteudoDevScreen, DevIdeias: () => IdeiasDevScreen },
  },
};
