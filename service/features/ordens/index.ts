import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearOrdens } from './demo';
import { rotasDeFotos } from './fotos';
import { paginasDoCliente } from './paginas';
import { os, os_equipamentos, os_fotos, os_itens, os_notas, os_pendencias, os_tecnicos } from './regras';
import { rotasDaOs } from './rotas';

export const ordens: Funcionalidade = {
  rotas: [rotasDeFotos, rotasDaOs, paginasDoCliente],
  demo: semearOrdens,
  regras: { os, os_equipamentos, os_fotos, os_itens, os_notas, os_pendencias, os_tecnicos },
};
