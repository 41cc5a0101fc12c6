import type { Funcionalidade } from '@service/base/funcionalidade';

export const ajuda: Funcionalidade = {};
