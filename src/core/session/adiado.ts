import { AppState } from 'react-native';
import { aoEncerrarSessao } from './sessao';

/**
 * Tasks that wait for a pause, one for each key: the last one asked for is the one that runs. They outlive the screen
 * that asked, but not the session. Behind another app, timers stand still: nothing waits there. Make it once, at the
 * top of a module.
 */
export function criarAdiados(pausaMs: number) {
  const esperando = new Map<string, { relogio: ReturnType<typeof setTimeout>; rodar: () => void }>();
  const cancelar = (chave: string) => {
    clearTimeout(esperando.get(chave)?.relogio);
    esperando.delete(chave);
  };
  aoEncerrarSessao(() => [...esperando.keys()].forEach(cancelar));
  AppState.addEventListener('change', (estado) => {
    if (estado === 'background') for (const { rodar } of [...esperando.values()]) rodar();
  });
  return {
    cancelar,
    espera: (chave: string) => esperando.has(chave),
    /** Nobody hears of the task's failure: it keeps by itself what it could not send. */
    adiar(chave: string, tarefa: () => Promise<unknown>) {
      cancelar(chave);
      const rodar = () => {
        cancelar(chave);
        tarefa().catch(() => undefined);
      };
      if (AppState.currentState === 'background') rodar();
      else esperando.set(chave, { relogio: setTimeout(rodar, pausaMs), rodar });
    },
  };
}
