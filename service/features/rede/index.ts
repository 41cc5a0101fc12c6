/*
 * Gathers the network's route groups, its demo seeding and a few lists of paths into the one
 * object that describes it to the service.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeBusca } from './busca';
import { rotasDoChat } from './chat';
import { rotasDeComentarios } from './comentarios';
import { semearRede } from './demo';
import { rotasDeDenuncias } from './denuncias';
import { rotasDeEmpresas } from './empresas';
import { rotasDoFeed } from './feed';
import { rotasDePerfis } from './perfis';
import { rotasPublicas } from './publica';
import { rotasDaRede } from './rotas';
import { rotasDeSeguir } from './seguir';
import { rotasDeStories } from './stories';

/**
 * semSessao and recusas name paths as plain text, so a path renamed in its route file must be
 * changed here as well.
 */
export const rede: Funcionalidade = {
  rotas: [
    rotasDaRede,
    rotasDeSeguir,
    rotasDoFeed,
    rotasDeComentarios,
    rotasDePerfis,
    rotasDeEmpresas,
    rotasDeDenuncias,
    rotasDoChat,
    rotasDeStories,
    rotasDeBusca,
    rotasPublicas,
  ],
  semSessao: ['/api/app/brovelabook/'],
  recusas: { erro: ['/api/app/stories/:id/responder', 'PUT /api/app/feed/:id', '/api/app/rede/perfil/:id/denunciar'] },
  demo: semearRede,
};
