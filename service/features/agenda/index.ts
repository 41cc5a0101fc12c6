import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeCaminhos } from './caminhos';
import { demo } from './demo';
import { rotasDeEquipes } from './equipes';
import * as regras from './regras';

export const agenda: Funcionalidade = {
  rotas: [rotasDeEquipes, rotasDeCaminhos],
  recusas: { msg: ['/api/app/equipes', '/api/app/equipes/*', '/api/app/visitas/:id/trocar'] },
  regras,
  demo,
};
