import type { Passo } from './mundo';

const DISPENSAVEIS = ['aberta', 'durante', 'enviando', 'noMeio', 'queda', 'recusa', 'sorte'];

/**
 * Takes away from a failing day what its fault does not need: halves, quarters and single steps, then what befalls a
 * step. Ends after so long at the latest.
 */
export async function reduzir(
  dia: { passos: readonly Passo[]; erro: unknown },
  viver: (passos: readonly Passo[]) => Promise<unknown>,
  limiteMs: number,
) {
  const ate = performance.now() + limiteMs;
  let menor = dia;
  async function falhaAinda(passos: readonly Passo[]) {
    if (performance.now() > ate) return false;
    try {
      await viver(passos);
      return false;
    } catch (erro) {
      menor = { passos, erro };
      return true;
    }
  }
  for (let tamanho = dia.passos.length >> 1; tamanho > 0; tamanho >>= 1)
    for (let i = 0; i < menor.passos.length; )
      if (!(await falhaAinda(menor.passos.toSpliced(i, tamanho)))) i += tamanho;
  for (let i = 0; i < menor.passos.length; i++) {
    const mudar = (campos: object) => falhaAinda(menor.passos.with(i, { ...menor.passos[i], ...campos } as Passo));
    for (const [campo, valor] of Object.entries(menor.passos[i] ?? {})) {
      if (DISPENSAVEIS.includes(campo) && valor !== undefined) await mudar({ [campo]: undefined });
      if (campo === 'sortes')
        for (let n = valor.length; n > 0 && (await mudar({ sortes: valor.slice(0, n - 1) })); ) n--;
    }
  }
  return menor;
}
