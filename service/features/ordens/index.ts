import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeFotos } from './fotos';
import { os, os_fotos, os_pendencias, os_tecnicos } from './regras';

export const ordens: Funcionalidade = { rotas: [rotasDeFotos], regras: { os, os_fotos, os_pendencias, os_tecnicos } };
