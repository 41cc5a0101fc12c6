import { createContext, useContext } from 'react';
import { darkTheme, lightTheme, palette, useEscuro } from './tema';

const TONS = {
  marca: palette.brand,
  perigo: '#dc2626',
  sucesso: '#16a34a',
  aviso: palette.yellow,
  info: '#2563eb',
  neutro: palette.neutral500,
};

const DO_TEMA = { texto: 'text', secundario: 'textSecond', apagado: 'textMuted', branco: 'textInverse' } as const;

export type NomeDeTom = keyof typeof TONS;

/** A tone, a colour of the theme's texts, the screen's own "acento", or a feature's "#rrggbb". */
export type Cor = NomeDeTom | keyof typeof DO_TEMA | 'acento' | (string & {});

/** The colour of the feature that a screen belongs to; `Tela` sets it. */
export const Acento = createContext<Cor>('marca');

const HEX = /^#[0-9a-f]{6}$/i;
const canais = (cor: string) => [1, 3, 5].map((i) => Number.parseInt(cor.slice(i, i + 2), 16));
const emHex = (canal: number) => Math.round(canal).toString(16).padStart(2, '0');

/** A "#rrggbb" that lets the ground through: `parte` 0 is clear, 1 is solid. */
export const comOpacidade = (cor: string, parte: number) => (HEX.test(cor) ? cor + emHex(parte * 255) : cor);

/** The first colour with so much of the second in it. */
export const misturar = (cor: string, outra: string, parte: number) =>
  `#${canais(cor)
    .map((canal, i) => emHex(canal + ((canais(outra)[i] ?? 0) - canal) * parte))
    .join('')}`;

function luminancia(cor: string) {
  const [r = 0, g = 0, b = 0] = canais(cor).map((c) => (c <= 10 ? c / 3294 : ((c / 255 + 0.055) / 1.055) ** 2.4));
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** From 1 to 21; small text needs 4.5. */
export function contraste(uma: string, outra: string) {
  const [a, b] = [luminancia(uma) + 0.05, luminancia(outra) + 0.05];
  return a > b ? a / b : b / a;
}

// Chosen by hand: a mere mixture with white or black would dull these.
const NO_ESCURO: Record<string, string> = {
  '#00B7C2': '#5BE0E9',
  '#0891b2': '#38bdf8',
  '#16a34a': '#4ade80',
  '#ea580c': '#fb923c',
  '#f59e0b': '#fbbf24',
  '#dc2626': '#f87171',
  '#b45309': '#fbbf24',
  '#047857': '#34d399',
};
const NO_CLARO: Record<string, string> = { '#00B7C2': '#00838C', '#0891b2': '#0e7490', '#f59e0b': '#b45309' };

/** Small text needs 4.5; tints that lie over each other take some of it. */
const MINIMO = 4.8;

/** The colour, darkened or lightened just until it can be read on each of these grounds. */
function legivel(cor: string, escuro: boolean, fundos: string[], minimo = MINIMO) {
  let atual = (escuro ? NO_ESCURO : NO_CLARO)[cor] ?? cor;
  // White, or nearly: it is meant for a dark ground.
  if (!HEX.test(atual) || contraste(atual, palette.white) < 1.25) return atual;
  while (fundos.some((fundo) => contraste(atual, fundo) < minimo))
    atual = misturar(atual, escuro ? palette.white : palette.black, 0.08);
  return atual;
}

export type Tom = Readonly<{
  /** The colour itself: strips, bars, dots. */
  cor: string;
  /** Readable as text or icon on a card, on a muted ground, and on `fundo`. */
  texto: string;
  /** A pale ground, and its border. */
  fundo: string;
  borda: string;
  /** A solid ground for white text. */
  cheio: string;
}>;

const tons = new Map<string, Tom>();

/** The shades of a colour in the light or the dark. */
export function tomDe(nome: Cor, escuro: boolean): Tom {
  const chave = `${nome} ${escuro}`;
  let tom = tons.get(chave);
  if (!tom) {
    const tema = escuro ? darkTheme : lightTheme;
    const doTema = Object.entries(DO_TEMA).find(([outro]) => outro === nome)?.[1];
    const cor = doTema ? tema[doTema] : (Object.entries(TONS).find(([outro]) => outro === nome)?.[1] ?? nome);
    const tinta = escuro ? 0.2 : 0.11;
    const tingidos = [tema.bg, tema.bgCard].map((fundo) => misturar(fundo, cor, tinta));
    tom = {
      cor,
      texto: doTema ? cor : legivel(cor, escuro, [tema.bgMuted, ...tingidos]),
      fundo: comOpacidade(cor, tinta),
      borda: comOpacidade(cor, escuro ? 0.45 : 0.32),
      cheio: legivel(cor, false, [palette.white], 4.5),
    };
    tons.set(chave, tom);
  }
  return tom;
}

export function useTom(cor: Cor = 'acento'): Tom {
  const acento = useContext(Acento);
  return tomDe(cor === 'acento' ? acento : cor, useEscuro());
}

/** A colour as text or icon. Names follow the appearance; a colour given by value stays as it is. */
export function useCor(cor: Cor) {
  const { texto } = useTom(cor);
  return /^(#|rgb|transparent)/.test(cor) ? cor : texto;
}

/** What lies over the screen: in the dark, a lighter ground and an edge set it off from the cards beneath. */
export const useElevado = () => (useEscuro() ? ELEVADO_NO_ESCURO : ELEVADO_NO_CLARO);

const ELEVADO_NO_CLARO = { backgroundColor: lightTheme.bgCard };
const ELEVADO_NO_ESCURO = { backgroundColor: '#172033', borderWidth: 1, borderColor: palette.neutral700 };

/** The edge of a control: the dark theme's own border is the colour of its fields, and would not show. */
export const useContorno = () => (useEscuro() ? palette.neutral700 : lightTheme.border);
