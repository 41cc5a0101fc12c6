import { useCallback, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { diaCivilISO } from '@/core/datas';

function acompanhar(olhar: () => void) {
  // The script's timers stand still while the app is in the background.
  const volta = AppState.addEventListener('change', olhar);
  const relogio = setInterval(olhar, 30_000);
  return () => {
    volta.remove();
    clearInterval(relogio);
  };
}

/** Today. Whoever uses it is drawn again when the day changes while the app is open, or before it comes back. */
export const useHoje = () => useSyncExternalStore(acompanhar, () => diaCivilISO());

/** The hour and its day, in the same way: a phone that wakes up a day later may find the same hour. */
export const useHora = () => useSyncExternalStore(acompanhar, () => `${diaCivilISO()} ${new Date().getHours()}`);

/** The day that a screen shows: the one that was chosen, and else today, also when that becomes another day. */
export function useDiaMostrado(inicial?: string) {
  const hoje = useHoje();
  const [escolhido, setEscolhido] = useState(inicial === hoje ? undefined : inicial);
  const setDia = useCallback((dia: string) => setEscolhido(dia === diaCivilISO() ? undefined : dia), []);
  return { hoje, dia: escolhido ?? hoje, setDia };
}
