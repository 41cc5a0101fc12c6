import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearContratos } from './demo';

export const contratos: Funcionalidade = { demo: semearContratos };
