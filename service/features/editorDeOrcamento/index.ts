import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeClausulas } from './clausulas';
import { semearModelos } from './demo';
import { rotasDeVersoes } from './versoes';

export const editorDeOrcamento: Funcionalidade = {
  rotas: [rotasDeVersoes, rotasDeClausulas],
  recusas: { erro: ['/api/app/clausulas/*'] },
  demo: semearModelos,
};
