type Numero = string | number | null | undefined;

// Service orders: the service numbers them "OS-0012-2025".

/** "0012-2025". */
export const semOs = (numero: Numero) => String(numero ?? '').replace(/^OS[\s#-]*/i, '');
/** "OS #0012-2025". */
export const numeroOS = (numero: Numero) => `OS #${semOs(numero)}`;
/** "OS 0012-2025": what heads an order's screens. */
export const nomeDaOs = (numero: Numero) => `OS ${semOs(numero)}`;
/** As it is stored, "OS-0012-2025"; with "OS" before one that lacks it. */
export function comOs(numero: Numero) {
  const texto = String(numero ?? '').trim();
  return /^OS($|[- ])/i.test(texto) ? texto : `OS ${texto}`.trim();
}

/** A title that says it twice: "OS OS-0042 · Ana" reads "OS-0042 · Ana". */
export const semOsRepetido = (titulo: string | null | undefined) => (titulo ?? '').replace(/^OS\s+(?=OS-)/i, '');
/** The same, as lists write it: "OS 0042 · Ana". */
export const comOsUmaVez = (titulo: string) => titulo.replace(/^OS OS[\s-]*/i, 'OS ');

// Quotes.

const PROVISORIO = 'RASCUNHO';

/** The number of a quote that the service has not numbered yet. */
export const numeroProvisorio = () => `${PROVISORIO}-${Date.now().toString(36).toUpperCase()}`;

/** The number that the service gave a quote; empty while it is provisional. */
export const numeroDefinitivo = (numero: string | null | undefined) =>
  numero && !numero.startsWith(PROVISORIO) ? numero : '';
