import { preencherGanchosDaSessao } from '@/core/session/ganchos';
import { preencherGanchos } from '@/core/sync/ganchos';
import { definirTarefa } from '@/platform/tarefaLocalizacao';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { vincularVisitaLocalDosTrechos } from './chegada';
import { pararRastreioDaSessao, rearmarDeslocamentoAtivo } from './deslocamento';
import { LocalizacaoEquipeScreen } from './equipe/LocalizacaoEquipeScreen';
import { aplicarOrdemPull } from './paradas';
import { RotaDiaScreen } from './rotaDoDia/RotaDiaScreen';
import { receberPosicoes, TAREFA_DESLOCAMENTO } from './segundoPlano';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    RotaDia: { data?: string; tecnico_id?: number } | undefined;
    LocalizacaoEquipe: { origem?: 'equipe' | 'central' } | undefined;
  }
}

export const deslocamentos: Funcionalidade = {
  telas: { RootStack: { RotaDia: () => RotaDiaScreen, LocalizacaoEquipe: () => LocalizacaoEquipeScreen } },
  aoIniciar: () => {
    definirTarefa(TAREFA_DESLOCAMENTO, receberPosicoes);
    preencherGanchos({ aplicarOrdemPull, vincularVisitaLocalDosTrechos, rearmarDeslocamentoAtivo });
    preencherGanchosDaSessao({ pararRastreioDaSessao });
  },
};
