import AsyncStorage from '@react-native-async-storage/async-storage';
import { type Tema, useAppStore } from '@/core/session/estado';
import { definirAparencia } from '@/platform/aparencia';

const CHAVE = 'app_tema';
const TEMAS: Tema[] = ['light', 'dark', 'system'];

function aplicar(tema: Tema) {
  useAppStore.getState().setTheme(tema);
  definirAparencia(tema);
}

export async function aplicarTemaGuardado() {
  const guardado = await AsyncStorage.getItem(CHAVE).catch(() => null);
  aplicar(TEMAS.find((tema) => tema === guardado) ?? 'light');
}

export function escolherTema(tema: Tema) {
  aplicar(tema);
  AsyncStorage.setItem(CHAVE, tema).catch(() => undefined);
}
