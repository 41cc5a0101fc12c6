import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearSite } from './demo';
import { rotasDoEditorDoSite } from './editor';
import { rotasDePaginasDoSite } from './paginas';
import { rotasDePedidosDoSite } from './pedidos';
import { rotasPublicasDoSite } from './publico';
import { rotasDoSite } from './site';

export const site: Funcionalidade = {
  recusas: { erro: ['PUT /api/app/meu-site'], msg: ['POST /api/app/site-pedidos/*'] },
  rotas: [rotasDoSite, rotasDePaginasDoSite, rotasDePedidosDoSite, rotasDoEditorDoSite, rotasPublicasDoSite],
  demo: semearSite,
};
