import { palette } from '@/ui/tema/tema';

/** The head of the detail is dark in both appearances. */
export const HERO = {
  tinta: '#0E1A1F',
  superficie: 'rgba(255,255,255,0.06)',
  linha: '#2A3A41',
  texto: '#FFFFFF',
  apagado: '#A9BCC2',
  ok: '#4ADE80',
  realce: '#5FE3EA',
};

export const COR_DO_WHATSAPP = palette.whatsApp;
export const COR_DOS_MATERIAIS = '#f97316';
export const FUNDO_DE_IMAGEM = '#f1f5f9';
