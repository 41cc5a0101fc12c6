import type { Funcionalidade } from '@service/base/funcionalidade';

export const operacao: Funcionalidade = {};
