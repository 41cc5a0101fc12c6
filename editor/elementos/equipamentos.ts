/*
 * Places, draws and edits the equipment of a floor plan, and registers all of that as one element
 * type. Geometry starts from the symbol's middle and side, which depend on the zoom, so outline,
 * caption and hit boxes agree with what is painted. Dragging goes through one placement routine
 * that looks for a wall first and falls back to lining up with equipment of the same type.
 * Painting has two passes, furniture in a separate lower one and symbols with all labels in the
 * main one. Stretched symbol paths are kept in a shared map between frames.
 */
import type { Andar, Equipamento, Ponto } from '@/engenharia/desenho';
import { alturaDe, chaveDaEspecie, ehMovel, ITENS, itemDe, nomeDe, tamanhoDe } from '../biblioteca/biblioteca';
import { type Simbolo, tamanhoDaLetra } from '../biblioteca/simbolos';
import { tensaoPrevista } from '../eletrica/circuitos';
import { frenteDe } from '../modelo/cobertura';
import { espessuraDe, paredeProxima } from '../modelo/paredes';
import {
  type Caixa,
  caixaDe,
  direcao,
  emPassos,
  limitar,
  limpo,
  menos,
  naCaixa,
  numaVolta,
  produtoEscalar,
  radianos,
  retangulo,
  rumo,
  somar,
} from '../modelo/plano';
import { desenho } from '../nucleo/estado';
import { precisao } from '../nucleo/exibicao';
import { pagina } from '../nucleo/ponte';
import { bolinha, type Cena, CORES, escrever, fonte, linha } from '../planta/cena';
import { encaixar } from '../planta/encaixe';
import { emCm } from '../planta/vista';
import { campoLista, campoNumero, campoTexto, emGrade } from '../ui/campos';
import { ICONES } from '../ui/icones';
import type { TipoDeElemento } from './tipos';

/** A symbol grows with the zoom, within what an eye can read; cm. */
export const ladoDoSimbolo = (px: number) => limitar(48, 19 * px, 38 * px);

/** Where the symbol's middle is: in front of the wall, for what is mounted on one. */
export const centroDoSimbolo = (e: Equipamento, px: number): Ponto =>
  itemDe(e).naParede ? somar(e, direcao(frenteDe(e)), ladoDoSimbolo(px) / 2) : e;

function contornoDe(e: Equipamento, px: number) {
  // Without a size of its own the outline is a square 1.1 times the symbol's side; with a width
  // alone, the depth equals it.
  const [largura = ladoDoSimbolo(px) * 1.1, profundidade = largura] = tamanhoDe(e) ?? [];
  return retangulo(centroDoSimbolo(e, px), largura, profundidade, e.rot);
}

export function apontar(e: Equipamento, alvo: Ponto) {
  // `rot` runs 90 degrees behind the direction faced. A target at 137 degrees gives 47, which
  // becomes 45 in steps of 5.
  e.rot = numaVolta(emPassos(rumo(e, alvo) - 90, precisao.angulo > 0 ? 5 : 1));
}

/** Puts an equipment at a place: with its back to a wall that is near, else in line with the others. */
export function assentar(andar: Andar, e: Equipamento, p: Ponto) {
  const item = itemDe(e);
  // Half the depth of furniture, from its middle to its back; zero for symbols.
  const fundo = ehMovel(e) ? (tamanhoDe(e)?.[1] ?? 0) / 2 : 0;
  const encosta = precisao.encostar && (item.naParede || e.tipo === 'camera' || fundo > 0);
  const perto = encosta ? paredeProxima(andar.paredes, p, fundo + emCm(item.naParede ? 30 : 12)) : null;
  if (!perto) {
    // It must leave itself out, or it would line up with its own old place.
    const outros = andar.equipamentos.filter((outro) => outro.uid !== e.uid && outro.tipo === e.tipo);
    Object.assign(e, encaixar(andar, p, { linhas: outros }).p);
    return;
  }
  // The front is square to the wall, on the side that `lado` tells.
  const frente = perto.rumo + 90 * perto.lado;
  // Furniture stands half its depth from the face, so its back touches the wall; anything without
  // depth stands 1 cm off.
  Object.assign(e, limpo(somar(perto.naFace, direcao(frente), fundo || 1)));
  // A camera keeps its aim, which its own grip sets.
  if (e.tipo !== 'camera') e.rot = numaVolta(frente - 90);
  // In a corner it stays clear of the other wall too.
  const outra = paredeProxima(
    andar.paredes.filter((parede) => parede !== perto.parede),
    e,
    0,
  );
  if (!outra) return;
  const paraFora = direcao(outra.rumo + 90 * outra.lado);
  // How far the point lies inside the second wall. With a 15 cm wall and a point 4 cm out from its
  // axis, 7.5 - 4 = 3.5 cm, so the push below is 4.5 cm and ends 1 cm off the face.
  const dentroDela = espessuraDe(outra.parede) / 2 - produtoEscalar(menos(e, outra.noEixo), paraFora);
  // Walls within about 26 degrees of parallel are skipped: a push from them would run along the
  // first wall's front and undo the distance just set.
  if (Math.abs(produtoEscalar(paraFora, direcao(frente))) < 0.9)
    Object.assign(e, limpo(somar(e, paraFora, dentroDela + 1)));
}

const caminhos = new Map<string, Path2D>();

/** A symbol's path, stretched to a size in its square's units. */
function caminho(d: string, largura: number, altura: number): Path2D {
  // The size is part of the key, because the same drawing stretched differently is another path.
  const chave = `${largura},${altura},${d}`;
  let pronto = caminhos.get(chave);
  if (!pronto) {
    pronto = new Path2D();
    // Symbols are drawn in a 32-unit square, so a width of 64 scales x by 2. Scaling the path and
    // not the canvas keeps the stroke equally thick in both directions.
    pronto.addPath(new Path2D(d), { a: largura / 32, d: altura / 32 });
    caminhos.set(chave, pronto);
  }
  return pronto;
}

function tracarSimbolo(ctx: CanvasRenderingContext2D, simbolo: Simbolo, cor: string, largura = 32, altura = 32) {
  ctx.strokeStyle = cor;
  // The order matters: the paper-coloured ground goes first, or it would cover the rest. A part
  // without ink is only stroked.
  const partes = [
    [simbolo.fundo, CORES.papel],
    [simbolo.cheio, cor],
    [simbolo.traco, null],
  ] as const;
  for (const [d, tinta] of partes) {
    if (!d) continue;
    const parte = caminho(d, largura, altura);
    if (tinta) {
      ctx.fillStyle = tinta;
      ctx.fill(parte);
    }
    ctx.stroke(parte);
  }
}

function pintarEquipamento({ ctx, px }: Cena, e: Equipamento) {
  const { simbolo, categoria } = itemDe(e);
  const tamanho = tamanhoDe(e);
  const { x, y } = centroDoSimbolo(e, px);
  const giro = radianos(e.rot ?? 0);
  ctx.save();
  ctx.translate(x, y);
  ctx.rotate(giro);
  if (tamanho) {
    ctx.lineWidth = px;
    tracarSimbolo(ctx, simbolo, categoria.cor, tamanho[0], tamanho[1]);
  } else {
    // Here the canvas itself is scaled, so the line width below is in symbol units: a 48 cm side
    // gives a scale of 1.5 and a 2.7 cm line.
    const escala = ladoDoSimbolo(px) / 32;
    ctx.scale(escala, escala);
    ctx.lineWidth = 1.8;
    tracarSimbolo(ctx, simbolo, categoria.cor);
  }
  if (simbolo.letra) {
    ctx.translate(0, simbolo.letraY ?? 0);
    // Turned back after moving to its place, so the letter follows the symbol round but stays
    // upright.
    ctx.rotate(-giro);
    ctx.font = fonte(tamanhoDaLetra(simbolo.letra), true);
    ctx.fillStyle = categoria.cor;
    ctx.fillText(simbolo.letra, 0, tamanhoDaLetra(simbolo.letra) * 0.36);
  }
  ctx.restore();
}

/** Names and circuits only show from this close; cm per point. */
const LONGE = 4;

/** Its name and circuit, so many points below the symbol's middle: on the side that is away from the wall. */
function legendaDe(e: Equipamento, px: number) {
  // Name "T1" on circuit 3 reads "T1 -3-"; a missing part leaves no stray space.
  const texto = [e.nome, e.circuito && `-${String(e.circuito).trim()}-`].filter(Boolean).join(' ');
  const acima = (itemDe(e).naParede || e.tipo === 'camera') && direcao(frenteDe(e)).y < -0.5;
  // In points, not cm: a 48 cm symbol at 2 cm per point gives 12 + 8 = 20. What has a real size
  // carries its caption in the middle.
  return { texto, abaixo: tamanhoDe(e) ? 0 : (acima ? -1 : 1) * (ladoDoSimbolo(px) / 2 / px + 8) };
}

/** What the symbol and its caption cover, with the number that a document gives it. */
export function caixasDoSimbolo(e: Equipamento, px: number): Caixa[] {
  const centro = centroDoSimbolo(e, px);
  const { texto, abaixo } = legendaDe(e, px);
  const caixa = caixaDe(contornoDe(e, px), 3 * px);
  if (!texto) return [caixa];
  // Half the width, estimated from the letter count without a canvas: 10 letters give 38 points.
  // The caption drawn in `rotular` uses the same text and offset.
  const meia = (texto.length * 3.3 + 5) * px;
  const y = centro.y + abaixo * px;
  return [caixa, { x0: centro.x - meia, x1: centro.x + meia, y0: y - 8 * px, y1: y + 8 * px }];
}

function rotular(cena: Cena, e: Equipamento) {
  const { px } = cena;
  const centro = centroDoSimbolo(e, px);
  const lado = ladoDoSimbolo(px);
  const { cor } = itemDe(e).categoria;
  const numero = cena.numeros?.get(e.uid);
  const canto = somar(centro, { x: 1, y: -1 }, lado * 0.48);
  if (numero)
    escrever(cena, String(numero), canto, { tamanho: 9, forte: true, cor: CORES.papel, fundo: CORES.marcaEscura });
  if (cena.naTela && pagina.EQUIP_COM_FOTO[e.uid] === 1) {
    bolinha(cena, canto, 6, CORES.guia, CORES.papel);
    bolinha(cena, canto, 2, CORES.papel);
  }
  const { texto, abaixo } = legendaDe(e, px);
  // The distance limit holds for the screen only; elsewhere the caption is written at any scale.
  if (!texto || (cena.naTela && px > LONGE)) return;
  escrever(cena, texto, centro, { tamanho: 10, forte: true, cor, abaixo, fundo: 'rgba(255, 255, 255, 0.85)' });
}

/**
 * The margin is the larger side, or 60 points without a size, so a symbol whose middle is just
 * outside the window still shows.
 */
const aVista = (cena: Cena, e: Equipamento) => naCaixa(e, cena.janela, Math.max(...(tamanhoDe(e) ?? [60 * cena.px])));

const MIRA = 64;
const miraDe = (camera: Equipamento, px: number) => somar(camera, direcao(frenteDe(camera)), MIRA * px);

function trocarEspecie(e: Equipamento, chave: string) {
  const item = ITENS.find((outro) => chaveDaEspecie(outro) === chave);
  if (!item) return;
  // This must be read before the kind changes, since the expected voltage is worked out from the
  // equipment itself. A voltage that differs from it was set apart and is kept.
  const semAjuste = e.tensaoV == null || e.tensaoV === tensaoPrevista(desenho(), e);
  Object.assign(e, { sub: item.sub, nomeTipo: item.nome });
  if (semAjuste) e.tensaoV = tensaoPrevista(desenho(), e);
}

export const EQUIPAMENTOS: TipoDeElemento<'equipamentos'> = {
  lista: 'equipamentos',
  forma: 'area',
  rotulo: nomeDe,
  camada: (e) => itemDe(e).categoria.camada,
  titulo: 'Equipamentos',
  icone: ICONES.camera,
  ordem: 70,
  solto: (e) => !tamanhoDe(e),
  pintar(cena, equipamentos) {
    const vistos = equipamentos.filter((e) => aVista(cena, e));
    const simbolos = vistos.filter((e) => !ehMovel(e));
    // Sized symbols go first, so that the small ones stay visible on top of them; labels come
    // after both.
    for (const e of simbolos) if (tamanhoDe(e)) pintarEquipamento(cena, e);
    for (const e of simbolos) if (!tamanhoDe(e)) pintarEquipamento(cena, e);
    for (const e of vistos) rotular(cena, e);
  },
  porBaixo: {
    ordem: 15,
    pintar(cena, equipamentos) {
      for (const e of equipamentos) if (ehMovel(e) && aVista(cena, e)) pintarEquipamento(cena, e);
    },
  },
  contorno: (e, _, px) => contornoDe(e, px),
  transformar(e, levar, giro) {
    Object.assign(e, levar(e), { rot: numaVolta((e.rot ?? 0) + giro) });
  },
  arrastar: (e, deslocamento, andar) => assentar(andar, e, somar(e, deslocamento)),
  // The grip stays 64 points from the camera at any zoom, and dragging it only turns the camera.
  alcas: (e, _, px) => (e.tipo === 'camera' ? [{ p: miraDe(e, px), arrastar: (camera, p) => apontar(camera, p) }] : []),
  realcar(cena, e) {
    if (e.tipo === 'camera') linha(cena, [e, miraDe(e, cena.px)], { cor: CORES.marcaEscura, dash: [3, 4] });
  },
  propriedades(e, andar) {
    const parentes = ITENS.filter(({ tipo }) => tipo === e.tipo).map(
      (item) => [chaveDaEspecie(item), item.nome] as const,
    );
    const tamanho = tamanhoDe(e);
    return [
      parentes.length > 1 && campoLista('Tipo', chaveDaEspecie(e), parentes, (chave) => trocarEspecie(e, chave)),
      emGrade(
        campoTexto('Nome', e.nome, (nome) => (e.nome = nome), { exemplo: itemDe(e).nome }),
        campoNumero('Altura do piso (cm)', alturaDe(e, andar), (z) => (e.z = z), {
          max: 5000,
          // Removing the field, instead of writing a number, leaves the height to `alturaDe`
          // again.
          limpar: () => delete e.z,
        }),
        campoNumero('Rotação (°)', e.rot ?? 0, (rot) => (e.rot = numaVolta(rot)), { max: 360 }),
        tamanho && campoNumero('Largura (cm)', tamanho[0], (cm) => (e.largura = cm), { min: 5, max: 5000 }),
        tamanho && campoNumero('Profundidade (cm)', tamanho[1], (cm) => (e.profundidade = cm), { min: 5, max: 5000 }),
        typeof e.canais === 'number' &&
          campoNumero(e.tipo === 'switch' ? 'Portas' : 'Canais', e.canais, (n) => (e.canais = Math.round(n)), {
            min: 1,
            max: 512,
          }),
        !ehMovel(e) && campoTexto('Observação', e.obs, (obs) => (e.obs = obs)),
      ),
    ];
  },
};
