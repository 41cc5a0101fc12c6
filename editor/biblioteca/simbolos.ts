/**
 * A symbol is drawn in a square from −16 to 16, with its back at the top. Its parts are SVG paths, so that plan, tiles
 * and legends show the same thing.
 */
export interface Simbolo {
  /** outlined, over a light ground */
  fundo?: string;
  traco?: string;
  cheio?: string;
  /** stays upright when the symbol turns */
  letra?: string;
  /** where the letters' centre lies, from the symbol's centre towards its front */
  letraY?: number;
}

export const circulo = (r: number, x = 0, y = 0) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;

/** A rectangle around a centre, with rounded corners. */
export function caixa(largura: number, altura: number, r = 0, x = 0, y = 0) {
  const [l, a] = [largura - 2 * r, altura - 2 * r];
  const canto = (dx: number, dy: number) => (r ? `a${r} ${r} 0 0 1 ${dx * r} ${dy * r}` : '');
  const lados = `h${l}${canto(1, 1)}v${a}${canto(-1, 1)}h${-l}${canto(-1, -1)}v${-a}${canto(1, -1)}`;
  return `M${x - l / 2} ${y - altura / 2}${lados}z`;
}

export const tamanhoDaLetra = (letra: string) => [13, 13, 11, 9][letra.length] ?? 8;

/** `proporcao` is width over depth, for what is drawn at its true size; `papel` is the light ground. */
export function svgDoSimbolo(
  { fundo, traco, cheio, letra, letraY = 0 }: Simbolo,
  cor: string,
  { proporcao = 1, papel = '#fff' } = {},
): string {
  const escala = proporcao > 1 ? `1 ${Math.max(0.3, 1 / proporcao)}` : `${proporcao} 1`;
  const caminho = (d: string | undefined, tinta: string) => (d ? `<path d="${d}" fill="${tinta}"/>` : '');
  const texto = letra
    ? `<text y="${letraY + tamanhoDaLetra(letra) * 0.36}" font-size="${tamanhoDaLetra(letra)}" fill="${cor}">${letra}</text>`
    : '';
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="36" height="36" viewBox="-18 -18 36 36" text-anchor="middle" ' +
    'font-family="Roboto,Arial,sans-serif" font-weight="700" stroke-linejoin="round" stroke-linecap="round">' +
    `<g transform="scale(${escala})" stroke="${cor}" stroke-width="1.6">` +
    `${caminho(fundo, papel)}${caminho(cheio, cor)}${caminho(traco, 'none')}</g>${texto}</svg>`
  );
}
