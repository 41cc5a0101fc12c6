const PROVISORIO = 'RASCUNHO';

/** The number of a quote that the service has not numbered yet. */
export const numeroProvisorio = () => `${PROVISORIO}-${Date.now().toString(36).toUpperCase()}`;

/** The number that the service gave a quote; empty while it is provisional. */
export const numeroDefinitivo = (numero: string | null | undefined) =>
  numero && !numero.startsWith(PROVISORIO) ? numero : '';
