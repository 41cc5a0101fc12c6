/*
 * Registers the update route and lists its path as one that needs no session.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeAtualizacao } from './rotas';

export const atualizacao: Funcionalidade = { rotas: [rotasDeAtualizacao], semSessao: ['/api/app/atualizacao'] };
