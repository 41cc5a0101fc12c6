import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearRotas } from './demo';
import { ordensSalvas } from './dia';
import { rotasDaEquipe } from './equipe';
import { rotasDeLugares } from './lugares';
import { rotasDeNavegacao } from './navegacao';
import { rotasDoDia } from './rotaDoDia';
import { os_apontamentos, rotasDeViagens } from './viagens';

export const deslocamentos: Funcionalidade = {
  rotas: [rotasDeViagens, rotasDaEquipe, rotasDoDia, rotasDeNavegacao, rotasDeLugares],
  recusas: { mensagem: ['/api/app/geo/sugestoes'] },
  // All of them in every pull: the phone takes the list for all there is.
  secoes: [({ armazem, conta }) => ({ rota_ordem_dia: ordensSalvas(armazem, conta.empresa) })],
  regras: { os_apontamentos },
  demo: semearRotas,
};
