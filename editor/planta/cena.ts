/** What a painter gets, and the strokes that all of them use. The context is in centimetres of the plan. */
import type { Andar, Elemento, NomeDeLista, Ponto } from '@/engenharia/desenho';
import { tamanhoDe } from '../biblioteca/biblioteca';
import { textoDaCota } from '../modelo/medidas';
import {
  type Caixa,
  caixaDe,
  direcao,
  distancia,
  entre,
  esquerda,
  naCaixa,
  numaVolta,
  radianos,
  retangulo,
  rumo,
  seTocam,
  somar,
} from '../modelo/plano';
import { desenho } from '../nucleo/estado';

export const CORES = {
  fundo: '#f7fafc',
  papel: '#ffffff',
  tinta: '#0f172a',
  parede: '#475569',
  suave: '#64748b',
  marca: '#00b7c2',
  marcaEscura: '#0e7490',
  guia: '#f97316',
  erro: '#dc2626',
};

export interface OpcoesDePintura {
  cotasDasParedes: boolean;
  cotasDosCabos: boolean;
  cones: boolean;
  /** for a document: the number that marks each equipment, by uid */
  numeros?: Map<string, number>;
  /** for a document: conduits carry a number in place of their wires' marks */
  fiacaoNumerada?: boolean;
  /** Takes the place of the display layers. */
  aceitar?: (lista: NomeDeLista, elemento: Elemento) => boolean;
}

export interface Cena extends OpcoesDePintura {
  ctx: CanvasRenderingContext2D;
  andar: Andar;
  /** centimetres in one point of the screen: lines and letters are sized with it */
  px: number;
  /** the part of the plan that can be seen */
  janela: Caixa;
  /** on the screen, as opposed to in a document */
  naTela: boolean;
}

export function tracar(caminho: CanvasPath, pontos: readonly Ponto[], fechado = false) {
  for (const [i, { x, y }] of pontos.entries()) {
    if (i === 0) caminho.moveTo(x, y);
    else caminho.lineTo(x, y);
  }
  if (fechado) caminho.closePath();
}

interface Traco {
  cor?: string;
  /** points of the screen, as are the dashes */
  peso?: number;
  dash?: readonly number[];
  fundo?: string;
  fechado?: boolean;
}

export function linha({ ctx, px }: Cena, pontos: readonly Ponto[], { cor, peso = 1, dash, fundo, fechado }: Traco) {
  ctx.beginPath();
  tracar(ctx, pontos, fechado);
  if (fundo) {
    ctx.fillStyle = fundo;
    ctx.fill();
  }
  if (!cor) return;
  ctx.strokeStyle = cor;
  ctx.lineWidth = peso * px;
  if (dash) ctx.setLineDash(dash.map((n) => n * px));
  ctx.stroke();
  if (dash) ctx.setLineDash([]);
}

/** A dot whose radius is in points of the screen. */
export function bolinha({ ctx, px }: Cena, { x, y }: Ponto, raio: number, fundo: string, borda?: string) {
  ctx.beginPath();
  ctx.arc(x, y, raio * px, 0, 2 * Math.PI);
  ctx.fillStyle = fundo;
  ctx.fill();
  if (!borda) return;
  ctx.strokeStyle = borda;
  ctx.lineWidth = 2 * px;
  ctx.stroke();
}

export const fonte = (tamanho: number, forte = false) =>
  `${forte ? 700 : 500} ${tamanho}px system-ui, Roboto, sans-serif`;

interface Letra {
  /** points of the screen */
  tamanho?: number;
  cor?: string;
  forte?: boolean;
  fundo?: string;
  /** a thin rim in this colour, which sets the letters off from lines that cross them */
  contorno?: string;
  /** along this direction, never upside down */
  angulo?: number;
  /** so many points below the place */
  abaixo?: number;
}

/** A text centred on a point, of the same size at every zoom. */
export function escrever(cena: Cena, texto: string, p: Ponto, letra: Letra = {}) {
  const { ctx, px } = cena;
  const { tamanho = 11, cor = CORES.tinta, forte, fundo, contorno, angulo = 0, abaixo = 0 } = letra;
  if (!naCaixa(p, cena.janela, 120 * px)) return;
  const volta = numaVolta(angulo);
  // Outside of save and restore, so that the next text finds its font ready.
  ctx.font = fonte(tamanho, forte);
  ctx.save();
  ctx.translate(p.x, p.y);
  if (volta) ctx.rotate(radianos(volta >= 90 && volta < 270 ? volta - 180 : volta));
  ctx.scale(px, px);
  if (fundo) {
    const meia = Math.max(0.01, ctx.measureText(texto).width / 2 - tamanho * 0.3);
    ctx.beginPath();
    ctx.arc(-meia, abaixo, tamanho * 0.72, Math.PI / 2, -Math.PI / 2);
    ctx.arc(meia, abaixo, tamanho * 0.72, -Math.PI / 2, Math.PI / 2);
    ctx.fillStyle = fundo;
    ctx.fill();
  }
  if (contorno) {
    Object.assign(ctx, { strokeStyle: contorno, lineWidth: 3 });
    ctx.strokeText(texto, 0, abaixo + tamanho * 0.35);
  }
  ctx.fillStyle = cor;
  ctx.fillText(texto, 0, abaixo + tamanho * 0.35);
  ctx.restore();
}

export const cotado = (cm: number) => textoDaCota(cm, desenho().ajustesCota);

/**
 * The length of sides that are equally long, so many centimetres to the left of one of them: the first place that covers
 * no equipment and nothing in `ocupado`. On the screen, one without such a place waits until one comes closer.
 */
export function escreverMedida(
  cena: Cena,
  lados: readonly [Ponto, Ponto][],
  afastamento: number,
  ocupado: readonly Caixa[] = [],
) {
  const { px, andar, naTela } = cena;
  const [a, b] = lados[0] ?? [];
  if (!a || !b || distancia(a, b) < 56 * px || !seTocam(caixaDe(lados.flat()), cena.janela)) return;
  const angulo = rumo(a, b);
  const texto = (lugar: Ponto) => caixaDe(retangulo(lugar, 34 * px, 12 * px, angulo));
  const livre = (lugar: Ponto) =>
    !ocupado.some((caixa) => seTocam(caixa, texto(lugar))) &&
    andar.equipamentos.every((e) => distancia(e, lugar) > 22 * px + Math.max(10 * px, (tamanhoDe(e)?.[0] ?? 0) / 2));
  const lugares = lados.flatMap(([c, d]) => {
    const paraDentro = esquerda(direcao(rumo(c, d)));
    return [0.5, 0.35, 0.65, 0.2, 0.8]
      .filter((t) => Math.min(t, 1 - t) * distancia(c, d) >= 24 * px)
      .map((t) => somar(entre(c, d, t), paraDentro, afastamento + 9 * px));
  });
  const p = lugares.find(livre) ?? (naTela ? null : lugares[0]);
  if (p) escrever(cena, cotado(distancia(a, b)), p, { angulo, cor: CORES.suave, tamanho: 10.5 });
}

/** A measure that changes under the finger. */
export const destacarMedida = (cena: Cena, texto: string, p: Ponto, angulo = 0) =>
  escrever(cena, texto, p, {
    angulo,
    tamanho: 13,
    forte: true,
    cor: CORES.papel,
    fundo: CORES.marcaEscura,
    abaixo: -22,
  });
