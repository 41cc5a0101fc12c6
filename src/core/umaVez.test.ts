/*
 * Pins down how the two wrappers treat overlapping calls: `umaVez` shares the run in progress,
 * `emFila` gives each call a run of its own, and a rejection blocks neither.
 */
import { expect, test } from 'vitest';
import { emFila, umaVez } from './umaVez';

test('a call during a run joins it; the next one, also after a failure, runs again', async () => {
  let execucoes = 0;
  const enviar = umaVez(async (falhar: boolean) => {
    execucoes += 1;
    await Promise.resolve();
    if (falhar) throw new Error('sem sinal');
    return execucoes;
  });
  // The second call asks for no failure but still rejects, because the run it joins was started
  // with the first call's argument.
  await Promise.all([
    expect(enviar(true)).rejects.toThrow('sem sinal'),
    expect(enviar(false)).rejects.toThrow('sem sinal'),
  ]);
  // Run 1 served both failed calls, so this pair shares run 2.
  expect(await Promise.all([enviar(false), enviar(false)])).toEqual([2, 2]);
});

test('work that waits its turn runs for each call, in their order, also after one that failed', async () => {
  const passos: string[] = [];
  const guardar = emFila(async (nome: string) => {
    passos.push(`+${nome}`);
    await Promise.resolve();
    if (nome === 'b') throw new Error('sem espaço');
    passos.push(`-${nome}`);
    return nome;
  });
  const resultados = await Promise.allSettled(['a', 'b', 'c'].map(guardar));
  expect(passos.join()).toBe('+a,-a,+b,+c,-c');
  expect(resultados.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled']);
});
