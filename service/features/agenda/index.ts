import type { Funcionalidade } from '@service/base/funcionalidade';
import * as regras from './regras';

export const agenda: Funcionalidade = { regras };
