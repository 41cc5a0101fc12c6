import type { Funcionalidade } from '@service/base/funcionalidade';

export const contratos: Funcionalidade = {};
