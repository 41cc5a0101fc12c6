import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearAfiliados } from './demo';
import { rotasDaGestao } from './gestao';
import { rotasDeAfiliados } from './rotas';

export const afiliado: Funcionalidade = { rotas: [rotasDeAfiliados, rotasDaGestao], demo: semearAfiliados };
