/*
 * Assembles the catalogue feature: routes for photos, related items and names, the sync rules
 * passed on as a whole module, and the demo data.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeCadastros } from './cadastros';
import { semearVitrine } from './demo';
import { rotasDeFotos } from './fotos';
import * as regras from './regras';
import { rotasDeRelacionados } from './relacionados';

export const catalogo: Funcionalidade = {
  rotas: [rotasDeFotos, rotasDeRelacionados, rotasDeCadastros],
  recusas: { erro: ['POST /api/app/catalogo/:item/relacionados'] },
  regras,
  demo: semearVitrine,
};
