import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDoCliente } from './cliente';
import { semearAcompanhamento } from './demo';
import { rotasDeDescontos } from './descontos';
import { rotasDeImpressao } from './impressao';
import * as regras from './regras';
import { rotasDeOrcamentos } from './rotas';

export const orcamentos: Funcionalidade = {
  rotas: [rotasDeDescontos, rotasDeOrcamentos, rotasDoCliente, rotasDeImpressao],
  recusas: { erro: ['/api/app/orcamentos/:id/aprovacao/desfazer'] },
  regras,
  demo: semearAcompanhamento,
};
