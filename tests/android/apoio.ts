import { SENHA_DEMO } from '@service/demo';
import { expect, onTestFinished } from 'vitest';
import { type Android, ligarAndroid } from './telefone/aparelho';
import type { Memoria } from './telefone/nativos';

/** A new phone at the sign-in screen, for one test; or one that starts again with what it kept. */
export async function instalar(servico: { endereco: string }, memoria?: Memoria) {
  const android = await ligarAndroid(servico.endereco, memoria);
  onTestFinished(android.desligar);
  return android;
}

/** Signs in, and waits for the first synchronisation. */
export async function entrar(android: Android, email = 'marina@demo.com.br') {
  await android.digitar('E-mail', email);
  await android.digitar('Senha', SENHA_DEMO);
  await android.tocar('Entrar na plataforma');
  const { useAppStore } = android.modulo<typeof import('@/core/session/estado')>('src/core/session/estado.ts');
  await expect.poll(() => useAppStore.getState().lastSyncAt, { timeout: 60_000 }).not.toBeNull();
  await android.fazer(() => {});
}
