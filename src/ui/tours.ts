import AsyncStorage from '@react-native-async-storage/async-storage';
import { useAppStore } from '../core/session/estado';

const chave = (usuario: number, parte: 'ok' | 'feito') => `coach_marks_v2:${usuario}:${parte}`;

function usuarioAtual() {
  const id = useAppStore.getState().user?.id;
  return typeof id === 'number' && id > 0 ? id : undefined;
}

async function toursFeitos(usuario: number): Promise<unknown[]> {
  try {
    const feitos: unknown = JSON.parse((await AsyncStorage.getItem(chave(usuario, 'feito'))) ?? '[]');
    return Array.isArray(feitos) ? feitos : [];
  } catch {
    return [];
  }
}

/** Tours are for people who first signed in on this phone: the sign-in calls this before the user is published. */
export const autorizarTours = (usuario: number) =>
  AsyncStorage.setItem(chave(usuario, 'ok'), '1').catch(() => undefined);

/** Also true for people who get no tours at all. */
export async function isScreenTourDone(tela: string): Promise<boolean> {
  const usuario = usuarioAtual();
  if (!usuario) return true;
  const autorizado = await AsyncStorage.getItem(chave(usuario, 'ok')).catch(() => null);
  return autorizado !== '1' || (await toursFeitos(usuario)).includes(tela);
}

export async function markScreenTourDone(tela: string): Promise<void> {
  const usuario = usuarioAtual();
  if (!usuario) return;
  const feitos = new Set([...(await toursFeitos(usuario)), tela]);
  await AsyncStorage.setItem(chave(usuario, 'feito'), JSON.stringify([...feitos])).catch(() => undefined);
}
