import { expect, test } from 'vitest';
import { umaVez } from './umaVez';

test('a call during a run joins it; the next one, also after a failure, runs again', async () => {
  let execucoes = 0;
  const enviar = umaVez(async (falhar: boolean) => {
    execucoes += 1;
    await Promise.resolve();
    if (falhar) throw new Error('sem sinal');
    return execucoes;
  });
  await Promise.all([
    expect(enviar(true)).rejects.toThrow('sem sinal'),
    expect(enviar(false)).rejects.toThrow('sem sinal'),
  ]);
  expect(await Promise.all([enviar(false), enviar(false)])).toEqual([2, 2]);
});
