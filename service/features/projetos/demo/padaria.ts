/*
 * Builds the drawing of a one-floor shop, 900 by 1100 cm, as plain data. Walls with openings and
 * devices with cables are made first, because openings and cables refer to them by uid and work
 * out positions from their coordinates. The caller's `produto` ties some devices to the catalogue;
 * where it finds nothing, the device stays without a link.
 */
import type { DesenhoGuardado } from '@/engenharia/desenho';
import { abertura, cabo, item, type Produto, parede } from './pecas';

/** A bakery with cameras, an alarm and a network. */
export function padaria(produto: Produto): DesenhoGuardado {
  const norte = parede('norte', 0, 0, 900, 0);
  // Runs from right to left, so positions along it are mirrored: an opening at x 170 gets pos (170
  // - 900) / (0 - 900) = 0.81.
  const sul = parede('sul', 900, 1100, 0, 1100);
  const leste = parede('leste', 900, 0, 900, 1100);
  const meio = parede('meio', 0, 420, 900, 420);
  // A vertical wall, so its openings are placed by y: the one at 110 gets pos 110 / 420 = 0.26.
  const fundos = parede('fundos', 560, 0, 560, 420);

  const gravador = item('nvr', 850, 290, 0, { nome: 'Gravador', canais: 8, ...produto('Gravador digital 8') });
  const comutador = item('switch', 850, 370, 0, { nome: 'Switch PoE', canais: 8 });
  const roteador = item('roteador', 770, 290, 0, produto('Roteador'));
  const antena = item('ap', 450, 800);
  // The uid comes from type and position, as in "camera-870-450", so two cameras must not share a
  // point.
  const camera = (nome: string, x: number, y: number, rot: number) =>
    item('camera:dome', x, y, rot, { nome, pixels: 2560, angulo: 100, alcanceIV: 30, ...produto('Câmera IP') });
  // `rot` turns from down towards left: 45 looks down and left from this upper right corner, 225
  // up and right from the lower left one.
  const caixa = camera('Caixa', 870, 450, 45);
  const salao = camera('Salão', 30, 1070, 225);
  const producao = camera('Produção', 30, 30, 315);
  const estoque = camera('Estoque', 870, 30, 55);

  // Devices on walls sit 8.5 from the wall's axis, half of its 15 plus 1: hence 218.5 beside the
  // wall at 210, 891.5 inside the one at 900, and 1108.5 on the outer side of the one at 1100. The
  // points given to `cabo` are only the bends, since it adds both ends itself.
  return {
    v: 1,
    refCatalogo: 2,
    ajustesCota: { paredes: false, cabos: false },
    diasRetencao: 30,
    andares: [
      {
        uid: 'loja',
        nome: 'Loja',
        altura: 320,
        paredes: [
          norte,
          leste,
          sul,
          parede('oeste', 0, 1100, 0, 0),
          meio,
          fundos,
          parede('escritorio', 560, 210, 900, 210),
        ],
        portas: [
          abertura(sul, 450, 180, { modelo: 'dupla' }),
          abertura(meio, 440, 100, { flip: true }),
          abertura(fundos, 110, 80, { flip: true }),
          abertura(fundos, 300, 80, { flip: true }),
          abertura(norte, 450, 90),
        ],
        janelas: [170, 730].map((x) => abertura(sul, x, 240, { peitoril: 50, altura: 190 })),
        comodos: [
          { uid: 'c-salao', nome: 'Salão', piso: 'Porcelanato', x: 450, y: 700 },
          { uid: 'c-producao', nome: 'Produção', piso: 'Cerâmica', x: 280, y: 210 },
          { uid: 'c-estoque', nome: 'Estoque', x: 740, y: 130 },
          { uid: 'c-escritorio', nome: 'Escritório', piso: 'Madeira', x: 690, y: 350 },
        ],
        bancadas: [
          { uid: 'balcao', x1: 60, y1: 570, x2: 560, y2: 570, profundidade: 70, altura: 105 },
          { uid: 'balcao-caixa', x1: 670, y1: 570, x2: 880, y2: 570, profundidade: 70, altura: 105 },
        ],
        equipamentos: [
          ...[170, 730].flatMap((x) => [
            ...[760, 960].map((y) => item('mesa_redonda', x, y)),
            ...[760, 960].flatMap((y) => [item('cadeira', x - 82, y, 270), item('cadeira', x + 82, y, 90)]),
          ]),
          item('planta', 310, 1050),
          item('planta', 590, 1050),
          item('armario', 740, 36),
          item('fogao', 140, 38),
          item('fogao', 205, 38),
          item('pia', 310, 35),
          item('geladeira', 43, 270, 270),
          item('geladeira', 43, 350, 270),
          gravador,
          comutador,
          roteador,
          antena,
          caixa,
          salao,
          producao,
          estoque,
          item('central', 680, 218.5),
          item('sensor:presenca', 891.5, 1050, 90),
          item('sensor:abertura', 520, 8.5),
          item('sensor:fumaca', 200, 130),
          item('sirene', 860, 1108.5),
        ],
        cabos: [
          cabo(caixa, comutador, [870, 370]),
          cabo(salao, comutador, [22, 1070], [22, 440], [835, 440], [835, 370]),
          cabo(producao, comutador, [22, 30], [22, 400], [850, 400]),
          cabo(estoque, comutador, [882, 30], [882, 370]),
          cabo(antena, comutador, [615, 800], [615, 452], [850, 452]),
          cabo(comutador, gravador),
          cabo(roteador, comutador, [810, 330]),
        ],
      },
    ],
  };
}
