import type { Funcionalidade } from '@service/base/funcionalidade';
import { paginasDeRecibos } from './paginas';
import { recibos as regraDeRecibos } from './regras';
import { rotasDeRecibos } from './rotas';

export const recibos: Funcionalidade = {
  rotas: [rotasDeRecibos, paginasDeRecibos],
  regras: { recibos: regraDeRecibos },
};
