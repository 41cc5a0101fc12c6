import { receptor } from '@tests/node/expo-location';
import { expect, test } from 'vitest';
import { posicaoAtual } from './localizacao';

test('where no position can be found, the last known one serves', async () => {
  expect(await posicaoAtual()).toEqual({ ok: false, motivo: 'falhou' });
  await receptor.mover(-19.9, -43.9);
  receptor.semCeu = true;
  expect(await posicaoAtual()).toMatchObject({ ok: true, lat: -19.9, lng: -43.9 });
});
