import AsyncStorage from '@react-native-async-storage/async-storage';
import { quemEntrou } from '@tests/node/usuario';
import { expect, test } from 'vitest';
import { useAppStore } from '@/core/session/estado';
import { autorizarTours, geometriaDoPasso, isScreenTourDone, markScreenTourDone } from './tours';

const entrar = (id: number) => useAppStore.getState().setUser(quemEntrou(id, 'Marina'));

test('each screen has its tour once per user, and only for users who were allowed tours', async () => {
  expect(await isScreenTourDone('home')).toBe(true);
  await markScreenTourDone('home');
  expect(await AsyncStorage.getAllKeys()).toEqual([]);

  entrar(7);
  expect(await isScreenTourDone('home')).toBe(true);
  await autorizarTours(7);
  expect(await isScreenTourDone('home')).toBe(false);
  await markScreenTourDone('home');
  await markScreenTourDone('agenda');
  expect([await isScreenTourDone('home'), await isScreenTourDone('clientes')]).toEqual([true, false]);

  entrar(8);
  await autorizarTours(8);
  expect(await isScreenTourDone('home')).toBe(false);
});

test('the frame and its tooltip stay inside the window', () => {
  const janela = { width: 320, height: 600 };
  const passo = (x: number, y: number, w: number, h: number) => ({ x, y, w, h, padding: 6 });
  // A card at the top, below the status bar: the tooltip goes beneath it.
  expect(geometriaDoPasso(passo(16, 40, 288, 80), janela, 24)).toEqual({
    moldura: { left: 10, top: 58, width: 300, height: 92 },
    abaixo: true,
    dica: { left: 16, width: 288, top: 164 },
    ponta: 136,
  });
  // The last tab, in the corner.
  expect(geometriaDoPasso(passo(256, 540, 64, 60), janela)).toEqual({
    moldura: { left: 250, top: 534, width: 70, height: 62 },
    abaixo: false,
    dica: { left: 16, width: 288, bottom: 80 },
    ponta: 260,
  });
  // A block that leaves no room above it, nor beneath: the way out stays in sight, over the block.
  expect(geometriaDoPasso(passo(16, 96, 288, 380), janela, 24, 170)).toMatchObject({
    abaixo: true,
    dica: { top: 600 - 170 - 8 },
  });
});
