/*
 * Ties the warranty routes, the sync rules and the demo data into one feature.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearPosVenda } from './demo';
import * as regras from './regras';
import { rotasDeGarantias } from './rotas';

export const garantias: Funcionalidade = { rotas: [rotasDeGarantias], regras, demo: semearPosVenda };
