import { expect, test } from 'vitest';
import { criarSyncAutomatico } from './agendador';

function montar() {
  const esperas: number[] = [];
  const estado = { pode: true, falha: false, rodadas: 0 };
  let proxima = () => {};
  const automatico = criarSyncAutomatico({
    podeSincronizar: () => estado.pode,
    async sincronizar() {
      estado.rodadas += 1;
      if (estado.falha) throw new Error('sem rede');
    },
    agendar(acao, ms) {
      esperas.push(ms / 1000);
      proxima = acao;
      return setTimeout(() => undefined);
    },
  });
  return { automatico, estado, esperas, passarTempo: () => proxima() };
}

test('it waits ever longer while it fails, and starts over after a success', async () => {
  const { automatico, estado, esperas, passarTempo } = montar();
  estado.falha = true;
  await automatico.tentar();
  for (let i = 0; i < 5; i++) await passarTempo();
  estado.falha = false;
  await passarTempo();
  expect(esperas).toEqual([30, 60, 120, 240, 300, 300, 120]);
});

test('when the signal comes back during an attempt that fails, the next one follows at once', async () => {
  const { automatico, estado, esperas, passarTempo } = montar();
  estado.falha = true;
  await automatico.tentar();
  await Promise.all([automatico.tentar(), automatico.aoVoltarOSinal()]);
  await passarTempo();
  estado.falha = false;
  await Promise.all([automatico.tentar(), automatico.aoVoltarOSinal()]);
  expect([estado.rodadas, esperas]).toEqual([4, [30, 0, 120, 120]]);
});

test('it runs once at a time, and rests while it may not run', async () => {
  const { automatico, estado, esperas } = montar();
  const primeiras = [automatico.tentar(), automatico.tentar()];
  estado.pode = false;
  await Promise.all(primeiras);
  await automatico.tentar();
  expect([estado.rodadas, esperas]).toEqual([1, []]);

  estado.pode = true;
  automatico.encerrar();
  await automatico.tentar();
  expect(estado.rodadas).toBe(1);
});
