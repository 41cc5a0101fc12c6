/** The drawings of the technical sheets: each floor's plan in black and white, then the project's views. */
import type { Andar } from '@/engenharia/desenho';
import { DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import type { PaginaDeDesenho } from '@/engenharia/documentos/entrada';
import { type Caixa, caixaDe, cantos } from '../modelo/plano';
import { desenho } from '../nucleo/estado';
import type { OpcoesDePintura } from '../planta/cena';
import { caixaDoAndar, imagemDoAndar } from '../planta/pintura';

const fontes: (() => PaginaDeDesenho[])[] = [];

/** Adds drawings to the sheets. A source may throw a sentence for the user. */
export function registrarPaginas(fonte: () => PaginaDeDesenho[]) {
  fontes.push(fonte);
}

const ESCALAS = [20, 25, 50, 75, 100, 125, 200, 250, 500, 1000, 2000, 5000];
const MARGEM_CM = 40;
/** Letters of 11 points come out about 2.5 mm high. */
const PONTOS_POR_MM = 4.4;
const MAIOR_LADO_EM_PIXELS = 3600;

/** A part of a floor as a grey picture, with its letters sized for this scale. */
export function plantaEmCinza(andar: Andar, caixa: Caixa, escala: number, pintura: Partial<OpcoesDePintura>) {
  const lado = (Math.max(caixa.x1 - caixa.x0, caixa.y1 - caixa.y0) * 10 * PONTOS_POR_MM) / escala;
  const nitidez = Math.min(3, MAIOR_LADO_EM_PIXELS / lado);
  const tela = imagemDoAndar(andar, { ...pintura, caixa, lado, nitidez }) as HTMLCanvasElement;
  const ctx = tela.getContext('2d') as CanvasRenderingContext2D;
  ctx.resetTransform();
  // The colour goes, then the floors' pale tints turn white.
  for (const [globalCompositeOperation, fillStyle] of [
    ['saturation', '#000'],
    ['color-dodge', '#1c1c1c'],
  ]) {
    Object.assign(ctx, { globalCompositeOperation, fillStyle });
    ctx.fillRect(0, 0, tela.width, tela.height);
  }
  return tela.toDataURL('image/png');
}

interface Papel {
  pageW: number;
  pageH: number;
  /** 0 takes the largest usual scale that fits */
  escala: number;
}

function planta(
  andar: Andar,
  { pageW, pageH, escala: pedida }: Papel,
  pintura: Partial<OpcoesDePintura>,
): PaginaDeDesenho[] {
  const desenhado = caixaDoAndar(andar, pintura);
  if (!desenhado) return [];
  const caixa = caixaDe(cantos(desenhado), MARGEM_CM);
  const extensao = { larguraCm: caixa.x1 - caixa.x0, alturaCm: caixa.y1 - caixa.y0 };
  const escala = pedida || (ESCALAS.find((n) => DocumentacaoH.cabe({ ...extensao, escala: n }, pageW, pageH)) ?? 5000);
  return [
    { nome: andar.nome, img: plantaEmCinza(andar, caixa, escala, pintura), escala, ...extensao, estritaH: pedida > 0 },
  ];
}

export const paginasDoProjeto = (papel: Papel, pintura: Partial<OpcoesDePintura>) => [
  ...desenho().andares.flatMap((andar) => planta(andar, papel, pintura)),
  ...fontes.flatMap((fonte) => fonte()),
];
