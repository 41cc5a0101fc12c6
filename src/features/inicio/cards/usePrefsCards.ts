import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';
import { lerJson } from '@/core/json';
import { useAppStore } from '@/core/session/estado';
import { normalizarPrefs, type PrefsCards } from './escolha';

type Id = number | null | undefined;

export const chavePrefs = (empresa: Id, usuario: Id) => `dash-cards-prefs:v1:${empresa ?? 0}:${usuario ?? 0}`;

/** The cards that this user fixed on this phone; null leaves the choice to the app. */
export function usePrefsCards() {
  const chave = useAppStore(({ user }) => user && chavePrefs(user.empresa_id, user.id));
  const simulada = useAppStore((estado) => estado.simulandoEmpresa);
  const [prefs, setPrefs] = useState<PrefsCards | null>(null);

  useEffect(() => {
    setPrefs(null);
    if (!chave || simulada) return;
    let vale = true;
    AsyncStorage.getItem(chave)
      .then((texto) => vale && setPrefs(normalizarPrefs(lerJson(texto))))
      .catch(() => undefined); // an unreadable choice is none
    return () => {
      vale = false;
    };
  }, [chave, simulada]);

  const salvar = (novas: PrefsCards | null) => {
    setPrefs(novas);
    if (!chave || simulada) return;
    const escrita = novas ? AsyncStorage.setItem(chave, JSON.stringify(novas)) : AsyncStorage.removeItem(chave);
    escrita.catch(() => undefined); // it then lasts until the app ends
  };
  return { prefs, salvar };
}
