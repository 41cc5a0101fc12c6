import AsyncStorage from '@react-native-async-storage/async-storage';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { api } from '@/core/session/api';
import { umaVez } from '@/core/umaVez';

const CHAVE = 'brovelabook_liberado';

/** Whether the professionals' network is released; unknown until the phone's copy or the service has told. */
let estado: boolean | undefined;
let cacheLido = false;
let ouvindoApp = false;
const leitores = new Set<() => void>();

function definir(liberado: boolean) {
  if (liberado === estado) return;
  estado = liberado;
  for (const leitor of leitores) leitor();
}

async function lerCache() {
  if (cacheLido) return;
  cacheLido = true;
  const guardado = await AsyncStorage.getItem(CHAVE).catch(() => null);
  if (guardado !== null && estado === undefined) definir(guardado === '1');
}

/** Asks the service. Without an answer everything stays as it was. */
export const atualizarBrovelaBook = umaVez(async () => {
  try {
    const { data } = await api.get<{ liberado?: unknown }>('/brovelabook/estado');
    const liberado = Boolean(data.liberado);
    definir(liberado);
    await AsyncStorage.setItem(CHAVE, liberado ? '1' : '0');
  } catch {}
});

function ouvirApp() {
  if (ouvindoApp) return;
  ouvindoApp = true;
  AppState.addEventListener('change', (situacao) => {
    if (situacao === 'active') void atualizarBrovelaBook();
  });
}

function entrar(leitor: () => void) {
  leitores.add(leitor);
  ouvirApp();
  void lerCache();
  void atualizarBrovelaBook();
  return () => void leitores.delete(leitor);
}

/** `liberado` only when the network is known to be released; `pronto` once that is known at all. */
export function useBrovelaBook() {
  const atual = useSyncExternalStore(entrar, () => estado);
  return { liberado: atual === true, pronto: atual !== undefined };
}
