/*
 * Joins the projects' routes, refusals and demo data into one feature; `rotasDeProjetos` leads the
 * list because it registers the permission check for all paths under /projetos.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearProjetos } from './demo';
import { rotasDaIa } from './ia';
import { rotasDeProjetos } from './rotas';
import { rotasDeVersoes } from './versoes';

export const projetos: Funcionalidade = {
  recusas: { erro: ['/api/app/projetos/*'] },
  rotas: [rotasDeProjetos, rotasDaIa, rotasDeVersoes],
  demo: semearProjetos,
};
