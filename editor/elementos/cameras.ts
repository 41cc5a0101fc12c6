/** The cameras' cones, the blind spots, and what a camera's properties add. */

import type { Equipamento } from '@/engenharia/desenho';
import { COMPRESSOES } from '@/engenharia/motores/cameras';
import { alcanceDe, areasObservadas, camerasDe, conesDoAndar, NIVEIS, opticaDe, RESOLUCOES } from '../modelo/cobertura';
import { curto } from '../modelo/medidas';
import { ambientesDoAndar } from '../modelo/paredes';
import { caixaDe, cantos, doPar, seTocam } from '../modelo/plano';
import { exibicao } from '../nucleo/exibicao';
import { achar } from '../nucleo/selecao';
import { type Cena, tracar } from '../planta/cena';
import { campoLista, campoNumero, emGrade, informacoes, secao } from '../ui/campos';
import { tracarAmbiente } from './comodos';

/** Each level is a ring around the next. One path for all cameras: where they overlap, the colour stays. */
function pintarCones(cena: Cena) {
  const { ctx, andar, aceitar } = cena;
  // `aceitar`, where the scene has one, decides alone, and the hidden layers count only without
  // it. A cone whose camera is no longer found on the floor is dropped.
  const cones = conesDoAndar(andar).filter(({ uid }) => {
    const camera = achar(andar, { lista: 'equipamentos', uid });
    return camera && (aceitar ? aceitar('equipamentos', camera) : !exibicao.ocultas.has('cftv'));
  });
  ctx.globalAlpha = exibicao.noite ? 0.3 : 0.22;
  for (const [i, { cor }] of NIVEIS.entries()) {
    ctx.beginPath();
    for (const { niveis } of cones) {
      tracar(ctx, niveis[i] ?? [], true);
      // Traced backwards, the next level's outline cancels the winding of this one and leaves a
      // hole, while another camera's ring over that hole still fills it. The last level has no
      // next one and is filled whole.
      tracar(ctx, [...(niveis[i + 1] ?? [])].reverse(), true);
    }
    ctx.fillStyle = cor;
    ctx.fill();
  }
}

/** Each room is painted red through a mask from which every camera has cut what it observes. */
function pintarPontosCegos({ ctx, andar, janela }: Cena) {
  // The boxes are worked out once, as each room compares itself with all of them.
  const observadas = areasObservadas(andar).map((poligono) => [poligono, caixaDe(poligono)] as const);
  ctx.fillStyle = 'rgba(190, 18, 60, 0.3)';
  for (const ambiente of ambientesDoAndar(andar).comodos) {
    const caixa = caixaDe(ambiente.poly.map(doPar));
    if (!seTocam(caixa, janela)) continue;
    ctx.save();
    // Box and observed area in one even-odd path leave what lies in the box but outside the area.
    // Successive clips intersect, so in the end just the part that no camera observes remains.
    // Areas that do not touch the room have nothing to cut.
    for (const [poligono] of observadas.filter(([, dele]) => seTocam(dele, caixa))) {
      ctx.beginPath();
      tracar(ctx, cantos(caixa), true);
      tracar(ctx, poligono, true);
      ctx.clip('evenodd');
    }
    ctx.beginPath();
    tracarAmbiente(ctx, ambiente);
    ctx.fill('evenodd');
    // A clip can only shrink, so it must be undone before the next room.
    ctx.restore();
  }
}

export const COBERTURA = {
  ordem: 20,
  pintar(cena: Cena) {
    const { ctx, janela, naTela, andar } = cena;
    // The night shade goes down first, under blind spots and cones, and needs at least one camera
    // on the floor.
    if (naTela && exibicao.noite && camerasDe(andar).length > 0) {
      ctx.fillStyle = 'rgba(30, 41, 59, 0.16)';
      ctx.fillRect(janela.x0, janela.y0, janela.x1 - janela.x0, janela.y1 - janela.y0);
    }
    if (naTela && exibicao.pontosCegos) pintarPontosCegos(cena);
    if (cena.cones) pintarCones(cena);
  },
};

export function secaoDaCamera(camera: Equipamento) {
  // This section is offered for all equipment, and null means it has nothing to add.
  if (camera.tipo !== 'camera') return null;
  // The fields show the values that `opticaDe` works out, and write to the camera itself.
  const { pixels, angulo, alcanceIV, inclinacao, compressao, fps } = opticaDe(camera);
  const resolucoes = RESOLUCOES.map((r) => [r.pixels, `${r.nome} · ${r.pixels} px`] as const);
  const compressoes = COMPRESSOES.map(({ value, label }) => [value, label] as const);
  return [
    secao('Imagem'),
    emGrade(
      campoLista<number>('Resolução', pixels, resolucoes, (n) => (camera.pixels = n)),
      campoNumero('Ângulo de visão (°)', angulo, (n) => (camera.angulo = n), { min: 1, max: 170 }),
      campoNumero('Alcance IV (m)', alcanceIV, (n) => (camera.alcanceIV = n), { max: 1000 }),
      campoNumero('Inclinação (°)', inclinacao, (n) => (camera.inclinacao = n), { max: 90 }),
      campoLista('Compressão', compressao, compressoes, (valor) => (camera.compressao = valor)),
      campoNumero('Quadros por segundo', fps, (n) => (camera.fps = n), { min: 1, max: 60 }),
    ),
    informacoes(NIVEIS.map(({ nome, densidade }) => [nome, `até ${curto(alcanceDe(camera, densidade) / 100, 1)} m`])),
  ];
}
