/** Walls and fences with their doors and windows. Heights count from the floor. */
import type { Abertura, Andar, Arco, Parede, Ponto } from '@/engenharia/desenho';
import { prismaCurvoV, tampaOcultaV, trechosCurvaV } from '@/engenharia/geometria/curvas3d';
import { type Intervalo, MotorParedes, type Quadrilatero } from '@/engenharia/geometria/motorParedes';
import { arestas } from '@/engenharia/geometria/poligono';
import { aoLadoDoArco, faixaDoArco } from '../modelo/estrutura';
import { alturasDe, batentesDe, espessuraDe, solidosDoAndar, vaoDe } from '../modelo/paredes';
import { circuloDe, comprimentoDoArco, direcao, distancia, entre, noArco, rumo, somar } from '../modelo/plano';
import { type Acabamento, barra, contornar, em, type ModeloRef, novaPeca, type Peca, prisma, tabua } from './pecas';

/**
 * Its colour is also the fallback for a wall that has none of its own.
 */
export const REBOCO: Acabamento = { cor: '#f4f1ea' };
export const MADEIRA: Acabamento = { cor: '#9a6a42' };
export const METAL: Acabamento = { cor: '#3f4650', polido: true };
export const VIDRO: Acabamento = { cor: '#9fd0ea', opacidade: 0.35, polido: true };

interface Vao {
  lista: 'portas' | 'janelas';
  abertura: Abertura;
  /**
   * From and to along the wall's line, measured from its start.
   */
  trecho: Intervalo;
  /**
   * Sill and head, counted from the floor and cut off at the wall's top.
   */
  alturas: Intervalo;
}

/**
 * Hidden openings are kept, because they still cut the wall; only their frames are left out later.
 * In a wall 150 high, a window with its sill at 100 and a height of 120 becomes 100 to 150.
 * Openings with 1 or less left in length or height are dropped.
 */
function vaosDe(andar: Andar, parede: Parede, topo: number): Vao[] {
  return (['portas', 'janelas'] as const).flatMap((lista) =>
    andar[lista]
      .filter((abertura) => abertura.parede === parede.uid)
      .map((abertura): Vao => {
        const { peitoril, altura } = alturasDe(lista, abertura);
        return {
          lista,
          abertura,
          trecho: vaoDe(abertura, parede),
          alturas: [peitoril, Math.min(topo, peitoril + altura)],
        };
      })
      .filter(({ trecho, alturas }) => trecho[1] - trecho[0] > 1 && alturas[1] - alturas[0] > 1),
  );
}

/** The stretches between these cuts and the jambs, each with the heights that are solid there. */
function colunas(cortes: number[], vaos: Vao[], [base, topo]: Intervalo) {
  // The jambs join the given cuts. A wall 400 long with a door from 100 to 180 is cut at 0, 100,
  // 180 and 400.
  const todos = [...cortes, ...vaos.flatMap(({ trecho }) => trecho)].sort((a, b) => a - b);
  // `arestas` also pairs the last cut with the first. That pair has a negative length, so the
  // filter drops it along with the empty stretches that equal cuts leave.
  return arestas(todos)
    .filter(([de, ate]) => ate - de > 0.01)
    .flatMap(([de, ate]) => {
      // Tested at the middle of the stretch, since its ends fall exactly on jambs.
      const abertos = vaos
        .filter(({ trecho }) => trecho[0] < (de + ate) / 2 && trecho[1] > (de + ate) / 2)
        .map(({ alturas }) => alturas)
        .sort((a, b) => a[0] - b[0]);
      let baixo = base;
      // Walks upwards and emits the solid below each opening; the empty interval at `topo` closes
      // the last one. In a wall 280 high, a window from 100 to 220 leaves 0 to 100 and 220 to 280,
      // and a door from 0 to 210 leaves only 210 to 280.
      return [...abertos, [topo, topo] satisfies Intervalo].flatMap(([inicio, fim]) => {
        const cheio = inicio - baixo > 0.01 ? [{ de, ate, baixo, cima: inicio }] : [];
        // The maximum matters when openings overlap: a lower one that ends inside a taller one
        // must not bring the solid back down.
        baixo = Math.max(baixo, fim);
        return cheio;
      });
    });
}

/** A band along a line, between two heights; a bent one is a row of chords. */
export function faixa(
  pecas: Peca[],
  modelo: Pick<Peca, 'ref' | 'acabamento'>,
  arco: Arco,
  largura: number,
  alturas: Intervalo,
  vaos: Vao[] = [],
) {
  const circulo = circuloDe(arco);
  const nova = () => novaPeca(pecas, modelo.ref, modelo.acabamento);
  // A straight band is one prism and takes no account of `vaos`; `erguerParedes` sends only bent
  // walls here.
  if (!circulo) return prisma(nova(), [faixaDoArco(arco, largura)], ...alturas);
  const La = comprimentoDoArco(arco);
  const cordas = trechosCurvaV({ La, sw: circulo.varredura });
  const cortes = Array.from({ length: cordas + 1 }, (_, i) => (i * La) / cordas);
  const centro = { cx: circulo.centro.x, cy: circulo.centro.y };
  const canto = (s: number, lado: number) => aoLadoDoArco(arco, s / La, (lado * largura) / 2);
  const trechos = vaos.map(({ trecho }) => trecho);
  const oculta = (s: number) => s < La - 0.01 && tampaOcultaV(s / La, La, trechos);
  for (const { de, ate, baixo, cima } of colunas(cortes, vaos, alturas)) {
    const q: Quadrilatero = [canto(de, -1), canto(ate, -1), canto(ate, 1), canto(de, 1)];
    // The result's fields replace those of the piece, normals included, so each chord needs a
    // piece of its own.
    Object.assign(nova(), prismaCurvoV(centro, q, baixo, [cima, cima, cima, cima], oculta(de), oculta(ate)));
  }
  // One more piece carries the lines of the whole band and no triangles.
  contornar(nova(), faixaDoArco(arco, largura), ...alturas);
}

function cerca(pecas: Peca[], parede: Parede, topo: number, vaos: Vao[]) {
  const total = comprimentoDoArco(parede);
  // Bays are at most 200 long, or 60 on a bend, until the cap of 500 is reached. A straight fence
  // of 450 gets three bays of 150.
  const lances = Math.min(500, Math.ceil(total / (circuloDe(parede) ? 60 : 200)));
  const cortes = Array.from({ length: lances + 1 }, (_, i) => (i * total) / lances);
  const ref: ModeloRef = { kind: 'parede', uid: parede.uid };
  const mouroes = novaPeca(pecas, ref, METAL);
  const tela = novaPeca(pecas, ref, { cor: parede.cor ?? '#5b6b63', opacidade: 0.35 });
  for (const { de, ate, baixo, cima } of colunas(cortes, vaos, [0, topo])) {
    const [a, b] = [noArco(parede, de / total).p, noArco(parede, ate / total).p];
    prisma(tela, [tabua(a, b, 1)], baixo, cima);
    // Both ends share one plan point, which makes `barra` set an upright. Posts stand 4 above
    // their panel, also beside openings.
    for (const p of [a, b]) barra(mouroes, em(p, baixo), em(p, cima + 4), 6);
  }
}

const MARCO = 4;
/** Doors stand open, so that one sees and walks through them; degrees. */
const ABERTA = 80;

function esquadria(pecas: Peca[], parede: Parede, { lista, abertura, alturas: [baixo, cima] }: Vao) {
  const ehPorta = lista === 'portas';
  const ref: ModeloRef = { kind: ehPorta ? 'porta' : 'janela', uid: abertura.uid };
  const [a, b] = batentesDe(abertura, parede);
  const largura = distancia(a, b) || 1;
  const esp = espessuraDe(parede);
  // A board over part of the opening, measured from `a` and centred on the wall's line. At `esp +
  // 2` the frame stands out by 1 on both faces.
  const trecho = (de: number, ate: number, grossura: number) => [
    tabua(entre(a, b, de / largura), entre(a, b, ate / largura), grossura),
  ];
  const deVidro = !ehPorta || abertura.modelo === 'correr';
  const marco = novaPeca(pecas, ref, deVidro ? METAL : MADEIRA);
  for (const de of [0, largura - MARCO]) prisma(marco, trecho(de, de + MARCO, esp + 2), baixo, cima);
  // A door gets no bottom rail, so its threshold stays free; a window gets one at the sill too.
  for (const de of ehPorta ? [cima - MARCO] : [baixo, cima - MARCO])
    prisma(marco, trecho(MARCO, largura - MARCO, esp + 2), de, de + MARCO);
  if (abertura.modelo === 'vao') return;

  if (deVidro) {
    const meio = largura / 2;
    // A window is glazed over its full width, a sliding door over one half. At 160 wide the pane
    // covers 0 to 80, or 80 to 160 when inverted, and the other half stays open.
    const [de, ate] = !ehPorta ? [0, largura] : abertura.inverter ? [meio, largura] : [0, meio];
    prisma(marco, trecho(meio - 2, meio + 2, 5), baixo, cima - MARCO);
    return prisma(novaPeca(pecas, ref, VIDRO), trecho(de, ate, 1), baixo + 1, cima - 1, { comLinhas: false });
  }
  const paraFora = direcao(rumo(a, b) + (abertura.flip ? -90 : 90));
  const folha = (dobradica: Ponto, batente: Ponto, medida: number) => {
    const giro = direcao(ABERTA);
    const fechada = direcao(rumo(dobradica, batente));
    // The hinge sits inside the frame and on the wall's face, so that the open leaf does not cut
    // through the wall.
    const eixo = somar(somar(dobradica, fechada, MARCO), paraFora, esp / 2);
    // A point so many centimetres along the open leaf. At 80 degrees the end of a leaf of 72 lies
    // about 12.5 along the opening and 70.9 out from the wall.
    const ao = (cm: number) => somar(somar(eixo, fechada, cm * giro.x), paraFora, cm * giro.y);
    prisma(novaPeca(pecas, ref, { cor: '#b98a5a' }), [tabua(eixo, ao(medida), 3.5)], 1, cima - MARCO);
    prisma(novaPeca(pecas, ref, METAL), [tabua(ao(medida - 16), ao(medida - 5), 11)], cima / 2 - 1, cima / 2 + 1);
  };
  const dupla = abertura.modelo === 'dupla';
  // The clear width between the jambs, halved for two leaves: a double door of 160 has leaves of
  // 76.
  const medida = (largura - 2 * MARCO) / (dupla ? 2 : 1);
  if (dupla || !abertura.inverter) folha(a, b, medida);
  if (dupla || abertura.inverter) folha(b, a, medida);
}

export function erguerParedes(pecas: Peca[], andar: Andar) {
  const { pontas } = solidosDoAndar(andar);
  for (const parede of andar.paredes) {
    const total = comprimentoDoArco(parede);
    const topo = parede.altura || andar.altura;
    // A skipped wall takes its doors and windows with it. The minimum length also spares the steps
    // below a division by zero.
    if (parede.oculto || total < 1) continue;
    const vaos = vaosDe(andar, parede, topo);
    const ref: ModeloRef = { kind: 'parede', uid: parede.uid };
    const acabamento = { cor: parede.cor || REBOCO.cor };
    if (parede.cerca) cerca(pecas, parede, topo, vaos);
    else if (circuloDe(parede)) faixa(pecas, { ref, acabamento }, parede, espessuraDe(parede), [0, topo], vaos);
    else {
      // All bands share one piece and draw no lines, as their seams would show on the wall. The
      // outline is drawn once, over the full length.
      const peca = novaPeca(pecas, ref, acabamento);
      for (const { de, ate, baixo, cima } of colunas([0, total], vaos, [0, topo]))
        prisma(peca, [MotorParedes.quadro(parede, pontas, de, ate)], baixo, cima, { comLinhas: false });
      contornar(peca, MotorParedes.quadro(parede, pontas, 0, total), 0, topo);
    }
    for (const vao of vaos) if (!vao.abertura.oculto) esquadria(pecas, parede, vao);
  }
}
