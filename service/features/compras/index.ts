import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeCompras } from './rotas';

export const compras: Funcionalidade = { rotas: [rotasDeCompras] };
