import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** A browser's "back" leads to the screen before, as a phone's key does; the address names no screen. */
export const historico: LinkingOptions<ParamListBase> = {
  prefixes: [],
  getStateFromPath: () => undefined,
  getPathFromState: () => window.location.pathname,
};

// While a sheet or a question is open, "back" closes it and leaves the page beneath alone. Older browsers lack this.
window.navigation?.addEventListener('navigate', (evento) => {
  const voltou = evento.navigationType === 'traverse' && evento.userInitiated && evento.cancelable;
  if (!voltou || !document.querySelector('[aria-modal=true]')) return;
  evento.preventDefault();
  document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
});
