/** Mbps of one camera at 30 frames per second. */
const BITRATES: Record<string, Record<string, number>> = {
  D1: { 'H.264': 0.5, 'H.265': 0.3 },
  '720p': { 'H.264': 1, 'H.265': 0.5 },
  '1080p': { 'H.264': 2, 'H.265': 1 },
  '4MP': { 'H.264': 4, 'H.265': 2 },
  '4K': { 'H.264': 8, 'H.265': 4 },
};
export const bitrate = (resolucao: string, compressao: string) => BITRATES[resolucao]?.[compressao] ?? 2;

export const COMPRESSOES = ['H.264', 'H.265'].map((value) => ({ label: value, value }));

const RESOLUCOES: Record<string, string> = {
  D1: 'D1  (720×480)',
  '720p': '720p  (1MP)',
  '1080p': '1080p  (2MP)',
  '4MP': '4MP  (QHD)',
  '4K': '8MP / 4K',
};
const QUADROS = [1, 6, 12, 15, 25, 30];

/** The choices of resolution; `notas` adds a remark to some of them. */
export const resolucoes = (notas: Record<string, string> = {}) =>
  Object.entries(RESOLUCOES).map(([value, label]) => ({ label: `${label}${notas[value] ?? ''}`, value }));

/** The choices of frame rate, with remarks in the same way. */
export const quadros = (notas: Record<number, string> = {}) =>
  QUADROS.map((value) => ({ label: `${value} FPS${notas[value] ?? ''}`, value }));
