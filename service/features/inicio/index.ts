import type { Funcionalidade } from '@service/base/funcionalidade';

export const inicio: Funcionalidade = {};
