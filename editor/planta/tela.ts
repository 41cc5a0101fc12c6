/** The canvas of the plan. */
import { ferramentaAtiva } from '../ferramentas/ferramenta';
import { cordasDe, pontasDe } from '../modelo/paredes';
import { andarAtual, desenho } from '../nucleo/estado';
import { emitir, ouvir } from '../nucleo/eventos';
import { exibicao } from '../nucleo/exibicao';
import { h, naPagina } from '../ui/dom';
import { type Cena, CORES, tracar } from './cena';
import { pintarEncaixe } from './encaixe';
import { caixaDoAndar, pintarAndar, pintarEscala } from './pintura';
import { draw, enquadrar, fixar, paraPlanta, pintarCom, vista } from './vista';

export const cv = naPagina(h('canvas#cv', { role: 'img', 'aria-label': 'Planta do projeto' }));
const ctx = cv.getContext('2d', { alpha: false }) as CanvasRenderingContext2D;
// An opaque canvas is black until something is painted, and the first frame of a large plan takes its time.
ctx.fillStyle = CORES.fundo;
ctx.fillRect(0, 0, cv.width, cv.height);

/** Whole pixels of the display, so that the lines are crisp. */
function pintarGrade(nitidez: number) {
  const fino = [10, 50, 100, 500, 1000, 5000].find((passo) => passo * vista.escala >= 14) ?? 10_000;
  for (const [passo, cor] of [
    [fino, '#ebf0f5'],
    [fino < 100 ? 100 : fino * 5, '#dde5ed'],
  ] as const) {
    const intervalo = passo * vista.escala * nitidez;
    const peso = Math.max(1, Math.floor(nitidez / 1.5));
    ctx.fillStyle = cor;
    for (let x = (vista.x * nitidez) % intervalo; x < cv.width; x += intervalo)
      ctx.fillRect(Math.round(x), 0, peso, cv.height);
    for (let y = (vista.y * nitidez) % intervalo; y < cv.height; y += intervalo)
      ctx.fillRect(0, Math.round(y), cv.width, peso);
  }
}

function pintarAndarDeBaixo(cena: Cena) {
  const { andares } = desenho();
  ctx.beginPath();
  for (const corda of cordasDe(andares[andares.indexOf(cena.andar) - 1]?.paredes ?? [])) tracar(ctx, pontasDe(corda));
  Object.assign(ctx, { strokeStyle: '#d5dde6', lineWidth: 15, lineCap: 'square' });
  ctx.stroke();
}

let enquadrada = false;
/** A plan that has not been in view yet begins with the whole drawing. */
export function enquadrarNova() {
  if (!enquadrada) fitView(true);
  enquadrada = true;
}

function pintar() {
  const [largura, altura] = [innerWidth, innerHeight];
  if (largura === 0 || altura === 0) return;
  // Nobody sees the plan beneath the 3D view, which has it painted when it closes.
  if (document.body.classList.contains('em-3d')) return;
  // It asks for the next frame: to paint this one too would be for nothing.
  if (!enquadrada) return enquadrarNova();
  const nitidez = Math.min(devicePixelRatio || 1, 3);
  const colunas = Math.round(largura * nitidez);
  const linhas = Math.round(altura * nitidez);
  if (cv.width !== colunas || cv.height !== linhas) Object.assign(cv, { width: colunas, height: linhas });
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  ctx.fillStyle = CORES.fundo;
  ctx.fillRect(0, 0, colunas, linhas);
  if (exibicao.grade) pintarGrade(nitidez);

  const zoom = vista.escala * nitidez;
  ctx.setTransform(zoom, 0, 0, zoom, vista.x * nitidez, vista.y * nitidez);
  const [de, ate] = [paraPlanta({ x: 0, y: 0 }), paraPlanta({ x: largura, y: altura })];
  const { paredes = true, cabos = true } = desenho().ajustesCota ?? {};
  const cena: Cena = {
    ctx,
    andar: andarAtual(),
    px: 1 / vista.escala,
    janela: { x0: de.x, y0: de.y, x1: ate.x, y1: ate.y },
    naTela: true,
    cotasDasParedes: paredes,
    cotasDosCabos: cabos,
    cones: exibicao.cones,
  };
  if (exibicao.andarDeBaixo) pintarAndarDeBaixo(cena);
  pintarAndar(cena);
  ferramentaAtiva().pintar?.(cena);
  pintarEncaixe(cena);
  pintarEscala(cena, 14, altura - (document.getElementById('hint')?.offsetTop ?? altura) + 12);
  emitir('quadro');
}

export function fitView(deUmaVez = false) {
  enquadrar(caixaDoAndar(andarAtual()) ?? { x0: 0, y0: 0, x1: 600, y1: 600 }, { deUmaVez });
}

export function instalarTela() {
  pintarCom(pintar);
  ouvir(['mudou', 'arrastando', 'andar', 'selecao', 'ferramenta', 'exibicao', 'modo', 'folhas'], draw);
  let janela = { largura: innerWidth, altura: innerHeight };
  addEventListener('resize', () => {
    const meio = paraPlanta({ x: janela.largura / 2, y: janela.altura / 2 });
    // A keyboard takes height alone, and moves nothing.
    if (innerWidth !== janela.largura) fixar(meio, { x: innerWidth / 2, y: innerHeight / 2 }, vista.escala);
    janela = { largura: innerWidth, altura: innerHeight };
    draw();
  });
  draw();
}
