import type { Funcionalidade } from '@service/base/funcionalidade';
import { recibos as regraDeRecibos } from './regras';
import { rotasDeRecibos } from './rotas';

export const recibos: Funcionalidade = { rotas: [rotasDeRecibos], regras: { recibos: regraDeRecibos } };
