/** The console's own colours; green, amber, red and grey are the app's tones. */
export const COR = {
  ciano: '#0891b2',
  roxo: '#7c3aed',
  azul: '#1d4ed8',
  laranja: '#f97316',
  cinza: '#94a3b8',
} as const;
