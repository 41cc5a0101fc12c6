// A browser's "back" is the phone's back key; the address names no screen.

const telas = new Set<() => void>();
const janelas = new Set<() => void>();

function ouvir(ouvintes: Set<() => void>, acao: () => void): () => void {
  const ouvinte = () => acao();
  ouvintes.add(ouvinte);
  return () => ouvintes.delete(ouvinte);
}

export const ouvirVoltar = (acao: () => void) => ouvir(telas, acao);
export const ouvirVoltarNaJanela = (acao: () => void) => ouvir(janelas, acao);

let voltaPadrao = () => false;

export function definirVoltaPadrao(voltar: () => boolean): void {
  voltaPadrao = voltar;
}

/** "Back" belongs to an open question, then to the window in front; then a screen may have its own way back. */
function voltaPropria(): (() => void) | undefined {
  const alerta = [...document.querySelectorAll('dialog[open]')].at(-1);
  if (alerta) return () => alerta.dispatchEvent(new Event('cancel'));
  return [...janelas].at(-1) ?? [...telas].at(-1);
}

/** Whether the app had somewhere to go back to. */
function voltar() {
  const acao = voltaPropria();
  acao?.();
  return acao !== undefined || voltaPadrao();
}

/** One entry of the history stands for the whole app: each step back from it is made good, until the app is left. */
function guardarHistorico() {
  if (!history.state) history.pushState('app', '');
  window.addEventListener('popstate', ({ state }) => state || history.go(voltar() ? 1 : -1));
  // With no page before this one, the step back led nowhere: the next touch takes the key up again.
  window.addEventListener('pointerdown', () => history.state || history.forward(), true);
}

// In a frame, the page around it keeps the history and passes each "back" on as the event "voltar".
if (window.parent === window) guardarHistorico();
else window.addEventListener('voltar', (evento) => voltar() && evento.preventDefault());
