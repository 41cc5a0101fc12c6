import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** In a frame, the page around it keeps the history and passes each "back" on as the event "voltar". */
const emMoldura = window.parent !== window;

/** A browser's "back" leads to the screen before, as a phone's key does; the address names no screen. */
export const historico: LinkingOptions<ParamListBase> | undefined = emMoldura
  ? undefined
  : { prefixes: [], getStateFromPath: () => undefined, getPathFromState: () => window.location.pathname };

const ouvintes = new Set<() => void>();

export function ouvirVoltar(acao: () => void): () => void {
  const ouvinte = () => acao();
  ouvintes.add(ouvinte);
  return () => ouvintes.delete(ouvinte);
}

let voltaPadrao = () => false;

export function definirVoltaPadrao(voltar: () => boolean): void {
  voltaPadrao = voltar;
}

/** While a sheet or a question is open, "back" closes it; then a screen may have its own way back. */
function voltaPropria(): (() => void) | undefined {
  const alerta = [...document.querySelectorAll('dialog[open]')].at(-1);
  if (alerta) return () => alerta.dispatchEvent(new Event('cancel'));
  if (document.querySelector('[role*=dialog][aria-modal=true]'))
    return () => document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
  return [...ouvintes].at(-1);
}

// The page stays where it is. Older browsers lack this.
window.navigation?.addEventListener('navigate', (evento) => {
  const voltou = evento.navigationType === 'traverse' && evento.userInitiated && evento.cancelable;
  const acao = voltou && voltaPropria();
  if (!acao) return;
  evento.preventDefault();
  acao();
});

window.addEventListener('voltar', (evento) => {
  const acao = voltaPropria();
  acao?.();
  if (acao || voltaPadrao()) evento.preventDefault();
});
