import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeConsultas } from './consultas';
import * as regras from './regras';
import { rotasDeClientes } from './rotas';

export const clientes: Funcionalidade = { rotas: [rotasDeConsultas, rotasDeClientes], regras };
