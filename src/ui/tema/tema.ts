import { createContext, useContext } from 'react';
import { useEscuro as useAppEscuro } from '@/platform/aparencia';

/** `<SempreEscuro value>` makes all that is inside it dark, whatever the app's appearance. */
export const SempreEscuro = createContext(false);

export function useEscuro() {
  const sempre = useContext(SempreEscuro);
  const agora = useAppEscuro();
  return sempre || agora;
}

export const palette = {
  brand: '#00B7C2',
  brandDark: '#0891b2',
  brandLight: '#67e8f9',
  orange: '#f97316',
  green: '#22c55e',
  yellow: '#f59e0b',
  red: '#ef4444',
  whatsApp: '#25D366',
  neutral50: '#f8fafc',
  neutral100: '#e9eef5',
  neutral200: '#d8e0ea',
  neutral300: '#bfcad8',
  neutral400: '#9fadc0',
  neutral500: '#4f5d74',
  neutral600: '#475569',
  neutral700: '#334155',
  neutral800: '#1e293b',
  neutral900: '#0f172a',
  white: '#ffffff',
  black: '#000000',
} as const;

export const lightTheme = {
  bg: palette.neutral50,
  bgCard: palette.white,
  bgInput: palette.white,
  bgMuted: palette.neutral100,
  bgOverlay: 'rgba(15,23,42,0.40)',
  text: palette.neutral900,
  textSecond: palette.neutral500,
  textMuted: '#5b6a80',
  textInverse: palette.white,
  border: palette.neutral200,
  borderFocus: palette.brand,
  brand: palette.brand,
  brandText: palette.white,
  shadow: 'rgba(15,23,42,0.10)',
};

export type Tema = Readonly<Record<keyof typeof lightTheme, string>>;

export const darkTheme: Tema = {
  bg: '#0a0f1a',
  bgCard: '#111827',
  bgInput: palette.neutral800,
  bgMuted: palette.neutral800,
  bgOverlay: 'rgba(0,0,0,0.60)',
  text: palette.neutral100,
  textSecond: palette.neutral400,
  textMuted: '#8f9eb3',
  textInverse: palette.white,
  border: palette.neutral800,
  borderFocus: palette.brand,
  brand: palette.brand,
  brandText: palette.white,
  shadow: 'rgba(0,0,0,0.40)',
};

/** The colours of the app's current appearance; the component is drawn again when it changes. */
export const useTheme = (): Tema => (useEscuro() ? darkTheme : lightTheme);

export const spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 20, xxl: 24, '3xl': 32, '4xl': 48, '5xl': 64 } as const;

export const radius = { sm: 8, md: 12, lg: 16, xl: 20, xxl: 24, full: 9999 } as const;

export const fontSize = {
  xs: 11,
  sm: 12,
  base: 14,
  md: 15,
  lg: 16,
  xl: 18,
  '2xl': 20,
  '3xl': 24,
  '4xl': 28,
  '5xl': 32,
} as const;

export const fontWeight = {
  regular: '400',
  medium: '500',
  semibold: '600',
  bold: '700',
  extrabold: '800',
  black: '900',
} as const;

const elevacao = (height: number, shadowOpacity: number, shadowRadius: number, elevation: number) => ({
  shadowColor: palette.black,
  shadowOffset: { width: 0, height },
  shadowOpacity,
  shadowRadius,
  elevation,
});

export const shadow = {
  sm: elevacao(1, 0.06, 4, 2),
  md: elevacao(4, 0.1, 12, 6),
  lg: elevacao(8, 0.14, 24, 12),
};
