import AsyncStorage from '@react-native-async-storage/async-storage';
import { useAppStore } from './estado';
import { PREFIXO_DAS_COPIAS } from './preferencias';

// The last answers of the service, for screens that have no table. They are a convenience: a failure means no copy.

const chaveDe = (nome: string) => `${PREFIXO_DAS_COPIAS}${useAppStore.getState().user?.id}:${nome}`;

export const guardarCopia = (nome: string, dados: unknown) =>
  AsyncStorage.setItem(chaveDe(nome), JSON.stringify(dados)).catch(() => undefined);

export const lerCopia = <T>(nome: string): Promise<T | undefined> =>
  AsyncStorage.getItem(chaveDe(nome))
    .then((texto) => (texto === null ? undefined : JSON.parse(texto)))
    .catch(() => undefined);
