import { createContext, useContext } from 'react';
import { corTexto, darkTheme, lightTheme, palette, useEscuro } from './tema';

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

function luminancia(cor: string) {
  const [r = 0, g = 0, b = 0] = canais(cor).map((c) => (c <= 10 ? c / 3294 : ((c / 255 + 0.055) / 1.055) ** 2.4));
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** From 1 to 21; small text needs 4.5. */
export function contraste(uma: string, outra: string) {
  const [a, b] = [luminancia(uma) + 0.05, luminancia(outra) + 0.05];
  return a > b ? a / b : b / a;
}

/** The colour, darkened or lightened just until it can be read on a card. */
function legivel(cor: string, escuro: boolean) {
  let atual = corTexto(cor, escuro);
  // White, or nearly: it is meant for a dark ground.
  if (!HEX.test(atual) || contraste(atual, palette.white) < 1.25) return atual;
  const [fundo, rumo, minimo] = escuro ? [darkTheme.bgCard, 255, 6] : [lightTheme.bgCard, 0, 4.5];
  while (contraste(atual, fundo) < minimo)
    atual = `#${canais(atual)
      .map((canal) => emHex(canal + (rumo - canal) * 0.08))
      .join('')}`;
  return atual;
}

export type Tom = Readonly<{
  /** The colour itself: strips, bars, dots. */
  cor: string;
  /** Readable as text or icon on a card, and on `fundo`. */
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
    const doTema = Object.entries(DO_TEMA).find(([outro]) => outro === nome)?.[1];
    const deTexto = doTema && (escuro ? darkTheme : lightTheme)[doTema];
    const cor = deTexto ?? Object.entries(TONS).find(([outro]) => outro === nome)?.[1] ?? nome;
    tom = {
      cor,
      // In the dark, second lines often stand on tinted grounds, where the theme's grey would fade.
      texto: deTexto && !(escuro && nome === 'secundario') ? deTexto : legivel(cor, escuro),
      fundo: comOpacidade(cor, escuro ? 0.2 : 0.11),
      borda: comOpacidade(cor, escuro ? 0.45 : 0.32),
      cheio: legivel(cor, false),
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
