import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeAfiliados } from './rotas';

export const afiliado: Funcionalidade = { rotas: [rotasDeAfiliados] };
