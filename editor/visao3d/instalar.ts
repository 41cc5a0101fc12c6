/** The layer of the 3D view, and the way into it. */
import { prismaCurvoV, tampaOcultaV, trechosCurvaV, unirParedesCurvasV } from '@/engenharia/geometria/curvas3d';
import { largarFerramenta, registrarFerramenta } from '../ferramentas/ferramenta';
import { desenho } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { atender, postar, publicar } from '../nucleo/ponte';
import { propriedades } from '../paineis/propriedades';
import { enquadrarNova } from '../planta/tela';
import { draw } from '../planta/vista';
import { informar } from '../ui/avisos';
import { h, mostrarEm, naPagina, svg } from '../ui/dom';
import { fecharFolhas, folhaDaFerramenta } from '../ui/folhas';
import { ICONES } from '../ui/icones';
import { acharBiblioteca } from './biblioteca';
import { comandosDe } from './comandos';
import { controles, doPasseio, facesDoCubo } from './controles';
import { Palco } from './palco';
import { Sessao } from './sessao';

const tela = h('canvas#td-cv', { role: 'img', 'aria-label': 'Projeto em 3D' });
const capa = h('div#td-loading', null, 'Carregando visão 3D…');
const bussola = h(
  'div#td-compass',
  { role: 'img', 'aria-label': 'Bússola' },
  svg(
    'svg',
    { viewBox: '0 0 40 40' },
    svg('circle', { cx: 20, cy: 20, r: 18.5, fill: 'none', stroke: '#94a3b8' }),
    svg('path', { d: 'M20 13l4 10h-8z', fill: '#ef4444' }),
    svg('path', { d: 'M20 33l4-10h-8z', fill: '#e2e8f0' }),
    svg('text', { x: 20, y: 11.5, fill: '#fff', 'font-size': 9, 'font-weight': 700, 'text-anchor': 'middle' }, 'N'),
  ),
);
const cubo = h('div#d-cubo-corpo');
const painel = h('div');
const pad = h('div#td-passeio-pad', { hidden: true });
const camada = h(
  'div#td-modal',
  { hidden: true },
  tela,
  painel,
  pad,
  bussola,
  h('div#d-cubo', { role: 'group', 'aria-label': 'Cubo de orientação' }, cubo),
  capa,
  h('button#td-close', { 'aria-label': 'Fechar a visão 3D', onclick: close3D }, '✕'),
);

let sessao: Sessao | undefined;
let aberta = false;
let giroDaBussola = 0;

/** Told of each frame: the cover goes with the first. */
function orientar(giro: number, inclinacao: number) {
  if (aberta) capa.hidden = true;
  cubo.style.transform = `rotateX(${inclinacao}deg) rotateY(${-giro}deg)`;
  // The short way round, or the needle would spin where the heading wraps.
  const falta = giro + (desenho().norte ?? 0) - giroDaBussola;
  giroDaBussola += falta - 360 * Math.round(falta / 360);
  bussola.style.transform = `rotate(${giroDaBussola}deg)`;
}

function criarSessao() {
  const botaoDaAlavanca = h('div#td-joystick-knob');
  const nova: Sessao = new Sessao(new Palco(tela, orientar), () => {
    mostrarEm(painel, controles(nova, comandos));
    pad.hidden = !nova.passeio;
    camada.classList.toggle('passeando', !pad.hidden);
    folhaDaFerramenta.atualizar();
  });
  const comandos = comandosDe(nova, botaoDaAlavanca);
  mostrarEm(cubo, facesDoCubo(comandos));
  mostrarEm(pad, doPasseio(comandos, botaoDaAlavanca));
  addEventListener('resize', () => camada.hidden || nova.palco.ajustar());
  publicar(comandos);
  return nova;
}

function pedirVisao3D() {
  if (!camada.hidden) return;
  largarFerramenta();
  fecharFolhas();
  camada.hidden = false;
  capa.hidden = false;
  document.body.classList.add('em-3d');
  // After a frame, so that the cover shows while the scene is built.
  if (acharBiblioteca()) requestAnimationFrame(() => setTimeout(open3D));
  else postar({ tipo: 'need3d' });
}

/** The library may arrive after the user has given up waiting. */
function open3D() {
  if (camada.hidden || aberta) return;
  try {
    if (acharBiblioteca()) sessao ??= criarSessao();
  } catch (erro) {
    if (!String(erro).includes('WebGL')) throw erro;
  }
  if (!sessao) {
    close3D();
    return void informar('Visão 3D', 'Este aparelho não conseguiu desenhar em 3D. A planta continua disponível.');
  }
  aberta = true;
  sessao.abrir();
}

function close3D() {
  if (camada.hidden) return;
  if (aberta) sessao?.fechar();
  aberta = false;
  fecharFolhas();
  camada.hidden = true;
  document.body.classList.remove('em-3d');
  // A frame later: the plan shows as it was at once, and what has changed since follows.
  requestAnimationFrame(draw);
}

export function instalarVisao3D() {
  naPagina(camada);
  registrarFerramenta({
    id: '3d',
    nome: '3D',
    icone: ICONES.cubo,
    grupo: 'tresD',
    soLeitura: true,
    acionar: pedirVisao3D,
  });
  // The properties lie under this layer: asked for from the model tree, they show on the plan.
  ouvir('folhas', () => {
    if (camada.hidden || !propriedades.aberta()) return;
    close3D();
    // Before the sheet takes its part of the screen.
    enquadrarNova();
    propriedades.abrir();
  });
  atender({ pedirVisao3D, open3D });
  publicar({ close3D, trechosCurvaV, prismaCurvoV, tampaOcultaV, unirParedesCurvasV });
}
