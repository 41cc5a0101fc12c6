import { expect, test } from 'vitest';
import { kmEntre, resumoTrajeto, rumoEntre } from './distancias';

test('bearings and estimates', () => {
  const para = ([latitude = 0, longitude = 0]: number[]) =>
    rumoEntre({ latitude: 0, longitude: 0 }, { latitude, longitude });
  expect(
    [
      [0, 1],
      [1, 0],
      [0, -1],
      [0, 1e-7],
    ].map(para),
  ).toEqual([90, 0, 270, null]);
  expect([kmEntre(0, 0, 0, 0.1), resumoTrajeto(0, 0, 0, 0.01)]).toEqual([15.01, '1,5 km · ~5 min']);
});
