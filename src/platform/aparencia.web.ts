import { useSyncExternalStore } from 'react';
import type { Aparencia } from './aparencia.tipos';

const doSistema = matchMedia('(prefers-color-scheme: dark)');
const ouvintes = new Set<() => void>();
let escolhida: Aparencia = 'system';

const escuro = () => (escolhida === 'system' ? doSistema.matches : escolhida === 'dark');

function avisar() {
  // Scroll bars, native controls and dialogs follow the page's colour scheme.
  document.documentElement.style.colorScheme = escuro() ? 'dark' : 'light';
  for (const ouvinte of ouvintes) ouvinte();
}

doSistema.addEventListener('change', avisar);
avisar();

function ouvir(ouvinte: () => void) {
  ouvintes.add(ouvinte);
  return () => ouvintes.delete(ouvinte);
}

export function definirAparencia(aparencia: Aparencia) {
  escolhida = aparencia;
  avisar();
}

export const useEscuro = () => useSyncExternalStore(ouvir, escuro);
