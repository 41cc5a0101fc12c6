import { ligarTelefone } from './telefone';

/** A phone with a receiver and the tracker, as the app starts them. Give it to `pararRastreioDaSessao` at the end. */
export async function ligarMotorista(...argumentos: Parameters<typeof ligarTelefone>) {
  const telefone = await ligarTelefone(...argumentos);
  const { receptor } = await import('./expo-location');
  const rastreio = await import('@/features/deslocamentos/deslocamento');
  const fundo = await import('@/features/deslocamentos/segundoPlano');
  const { vincularVisitaLocalDosTrechos } = await import('@/features/deslocamentos/chegada');
  const { aplicarOrdemPull } = await import('@/features/deslocamentos/paradas');
  const { aplicarRotaConfigPull } = await import('@/negocio/operacao/configuracao');
  const { rearmarDeslocamentoAtivo } = rastreio;
  (await import('@/core/sync/ganchos')).preencherGanchos({
    aplicarOrdemPull,
    aplicarRotaConfigPull,
    vincularVisitaLocalDosTrechos,
    rearmarDeslocamentoAtivo,
  });
  (await import('@/platform/tarefaLocalizacao')).definirTarefa(fundo.TAREFA_DESLOCAMENTO, fundo.receberPosicoes);
  return { ...telefone, ...rastreio, ...fundo, receptor };
}

export type Motorista = Awaited<ReturnType<typeof ligarMotorista>>;
