import { exigirOperador } from '@service/base/direitos';
import type { Funcionalidade } from '@service/base/funcionalidade';
import type { Rotas } from '@service/base/http';
import { rotasDeModeracao } from '@service/features/rede/moderacao';
import { rotasDosAnuncios } from './anuncios';
import { rotasDaConfig } from './config';
import { semearPlataforma } from './demo';
import { rotasDasEmpresas } from './empresas';
import { rotasDosNumeros } from './numeros';
import { rotasDaSaude } from './saude';
import { rotasDoMonitor } from './sincronizacao';
import { rotasDosUsuarios } from './usuarios';

/** Guards the console's routes that are registered after it, the affiliate programme's among them. */
const soOperadores: Rotas = ({ app }) => {
  app.use('/api/app/dev/*', (c, seguir) => {
    exigirOperador(c.get('conta'));
    return seguir();
  });
};

export const plataforma: Funcionalidade = {
  rotas: [
    soOperadores,
    rotasDosNumeros,
    rotasDasEmpresas,
    rotasDosUsuarios,
    rotasDoMonitor,
    rotasDaSaude,
    rotasDosAnuncios,
    rotasDaConfig,
    rotasDeModeracao,
  ],
  recusas: { erro: ['POST /api/app/dev/config'] },
  demo: semearPlataforma,
};
