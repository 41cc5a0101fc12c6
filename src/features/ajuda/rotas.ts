import type { Funcionalidade } from '@/ui/navegacao/rotas';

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

export const ajuda: Funcionalidade = {};
