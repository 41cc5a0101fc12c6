import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** A browser's "back" leads to the screen before, as a phone's key does; the address names no screen. */
export const historico: LinkingOptions<ParamListBase> = {
  prefixes: [],
  getStateFromPath: () => undefined,
  getPathFromState: () => window.location.pathname,
};

const ouvintes = new Set<() => void>();

export function ouvirVoltar(acao: () => void): () => void {
  const ouvinte = () => acao();
  ouvintes.add(ouvinte);
  return () => ouvintes.delete(ouvinte);
}

// While a sheet or a question is open, "back" closes it; then a screen may have its own way back. The page stays where
// it is. Older browsers lack this.
window.navigation?.addEventListener('navigate', (evento) => {
  const voltou = evento.navigationType === 'traverse' && evento.userInitiated && evento.cancelable;
  if (!voltou) return;
  const aberto = document.querySelector('[role*=dialog][aria-modal=true]');
  const acao = [...ouvintes].at(-1);
  if (!aberto && !acao) return;
  evento.preventDefault();
  if (aberto) document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
  else acao?.();
});
