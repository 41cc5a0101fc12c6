/** Paints a floor, on the screen or for a document. */

import type { Andar, NomeDeLista } from '@/engenharia/desenho';
import { type Achado, caixaDos, elementosDe, tipos, todosDoAndar, visivel } from '../elementos/tipos';
import { curto } from '../modelo/medidas';
import { type Caixa, direcao, esquerda, somar } from '../modelo/plano';
import { desenho } from '../nucleo/estado';
import { bolinha, type Cena, CORES, escrever, linha, type OpcoesDePintura } from './cena';

interface Pintor {
  ordem: number;
  pintar(cena: Cena): void;
}
const pintores: Pintor[] = [];

/** Paints something that is no element of a floor, in the order of the elements' kinds. */
export function registrarPintor(pintor: Pintor) {
  pintores.push(pintor);
}

const aceito = ({ aceitar }: Pick<Cena, 'aceitar'>, achado: Pick<Achado, 'tipo' | 'e'>) =>
  aceitar ? !achado.e.oculto && aceitar(achado.tipo.lista, achado.e) : visivel(achado);

export function pintarAndar(cena: Cena) {
  const { ctx, andar } = cena;
  Object.assign(ctx, { lineJoin: 'round', lineCap: 'round', textAlign: 'center' });
  const dosTipos = tipos().flatMap((tipo) => {
    const elementos = elementosDe(andar, tipo.lista).filter((e) => aceito(cena, { tipo, e }));
    const passadas = tipo.porBaixo ? [tipo.porBaixo, tipo] : [tipo];
    return passadas.map((passada) => ({ ordem: passada.ordem, pintar: () => passada.pintar(cena, elementos) }));
  });
  for (const { pintar } of [...dosTipos, ...pintores].sort((a, b) => a.ordem - b.ordem)) {
    ctx.save();
    try {
      pintar(cena);
    } finally {
      ctx.restore();
    }
  }
}

/** The box around all that shows of a floor; null when nothing does. */
export function caixaDoAndar(andar: Andar, opcoes: Pick<Cena, 'aceitar'> = {}): Caixa | null {
  const caixa = caixaDos(
    andar,
    todosDoAndar(andar).filter((achado) => aceito(opcoes, achado)),
    1,
  );
  return Number.isFinite(caixa.x0) ? caixa : null;
}

/** The graphic scale, with the arrow of north beside it, so many points from the left and the bottom. */
export function pintarEscala(cena: Cena, daEsquerda: number, deBaixo: number) {
  const { px, janela } = cena;
  const cm = [10, 20, 50, 100, 200, 500, 1000, 2000, 5000].find((medida) => medida >= 44 * px) ?? 10_000;
  const [x, y] = [janela.x0 + daEsquerda * px, janela.y1 - deBaixo * px];
  const alto = y - 5 * px;
  const barra = [
    { x, y: alto },
    { x, y },
    { x: x + cm, y },
    { x: x + cm, y: alto },
  ];
  linha(cena, barra, { cor: CORES.suave, peso: 1.5 });
  escrever(cena, `${curto(cm / 100)} m`, { x: x + cm / 2, y }, { cor: CORES.suave, abaixo: -10 });

  const { norte } = desenho();
  if (norte == null) return;
  const centro = { x: x + cm + 34 * px, y: y - 12 * px };
  const d = direcao(norte - 90);
  const cauda = (lado: number) => somar(somar(centro, d, -7 * px), esquerda(d), lado * 5 * px);
  bolinha(cena, centro, 12, CORES.papel);
  linha(cena, [somar(centro, d, 10 * px), cauda(1), somar(centro, d, -3 * px), cauda(-1)], { fundo: CORES.erro });
  escrever(cena, 'N', somar(centro, d, 18 * px), { forte: true, cor: CORES.suave });
}

interface OpcoesDeImagem extends Partial<OpcoesDePintura> {
  /** The part of the plan; else all that is drawn, with a margin and the graphic scale. */
  caixa?: Caixa;
  /** the longer side in points, of which each takes `nitidez` pixels */
  lado?: number;
  nitidez?: number;
}

/** A document shows a plan whatever layers this visit has hidden, but nothing that lies over it. */
export const naPlanta = (lista: NomeDeLista) => lista !== 'telhados' && lista !== 'forros';

/** A floor on white, for a document; null when nothing is drawn on it. */
export function imagemDoAndar(andar: Andar, opcoes: OpcoesDeImagem = {}): HTMLCanvasElement | null {
  const { lado = 800, nitidez = 2, caixa: pedida, ...pintura } = opcoes;
  const caixa = pedida ?? caixaDoAndar(andar, pintura);
  if (!caixa) return null;
  const [largura, altura] = [caixa.x1 - caixa.x0, caixa.y1 - caixa.y0];
  const px = Math.max(largura, altura, pedida ? 1 : 400) / lado;
  // A plan that is printed across a page must not be taller than it is wide.
  const [emX, emY] = pedida ? [0, 0] : [Math.max(60 * px, (Math.max(altura, 400) - largura) / 2), 60 * px];
  const janela = { x0: caixa.x0 - emX, y0: caixa.y0 - emY, x1: caixa.x1 + emX, y1: caixa.y1 + emY };
  const zoom = nitidez / px;
  const tela = document.createElement('canvas');
  tela.width = Math.max(1, Math.round((janela.x1 - janela.x0) * zoom));
  tela.height = Math.max(1, Math.round((janela.y1 - janela.y0) * zoom));
  const ctx = tela.getContext('2d') as CanvasRenderingContext2D;
  ctx.fillStyle = CORES.papel;
  ctx.fillRect(0, 0, tela.width, tela.height);
  ctx.setTransform(zoom, 0, 0, zoom, -janela.x0 * zoom, -janela.y0 * zoom);
  const padrao = { cotasDasParedes: true, cotasDosCabos: false, cones: false };
  const cena = { ...padrao, ...pintura, ctx, andar, px, janela, naTela: false };
  pintarAndar(cena);
  if (!pedida) pintarEscala(cena, 16, 12);
  return tela;
}
