import { aoEncerrarSessao } from './session/sessao';

/**
 * Saves that wait for a pause, one for each key: the last one asked for is the one that runs. They outlive the screen
 * that asked, but not the session. Make it once, at the top of a module.
 */
export function criarAdiados(pausaMs: number) {
  const relogios = new Map<string, ReturnType<typeof setTimeout>>();
  const cancelar = (chave: string) => {
    clearTimeout(relogios.get(chave));
    relogios.delete(chave);
  };
  aoEncerrarSessao(() => [...relogios.keys()].forEach(cancelar));
  return {
    cancelar,
    espera: (chave: string) => relogios.has(chave),
    /** Nobody hears of the task's failure: it keeps by itself what it could not send. */
    adiar(chave: string, tarefa: () => Promise<unknown>) {
      cancelar(chave);
      const rodar = () => {
        relogios.delete(chave);
        tarefa().catch(() => undefined);
      };
      relogios.set(chave, setTimeout(rodar, pausaMs));
    },
  };
}
