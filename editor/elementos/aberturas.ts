/*
 * Describes doors and windows through one factory, which yields a descriptor for each list. An
 * opening holds no coordinates: it names a wall by uid and keeps `pos`, a fraction of that wall's
 * length, so painting, outline and measures first find the wall and then the two jambs. Moving and
 * resizing turn `pos` into centimetres and leave it to `porAberturaEm` to put the opening on the
 * wall. The actions look the opening up again inside `alterar`, whereas the drag and the property
 * fields write to the object they are given.
 */
import type { Abertura, Andar, Parede, Ponto } from '@/engenharia/desenho';
import { esbarra, porAberturaEm } from '../modelo/editarParedes';
import { curto } from '../modelo/medidas';
import { alturasDe, batentesDe, espessuraDe, paredeDe, paredeProxima, solidosDoAndar, vaoDe } from '../modelo/paredes';
import {
  comprimentoDoArco,
  direcao,
  distancia,
  emPassos,
  entre,
  menos,
  noArco,
  pontosDoArco,
  retangulo,
  rumo,
  segmento,
  somar,
  vetorial,
} from '../modelo/plano';
import { alterar, emGesto } from '../nucleo/estado';
import { precisao } from '../nucleo/exibicao';
import { achar } from '../nucleo/selecao';
import { type Cena, CORES, cotado, destacarMedida, linha } from '../planta/cena';
import { emCm } from '../planta/vista';
import { pedirNumero } from '../ui/avisos';
import { campoMarcar, campoNumero, emGrade, presets } from '../ui/campos';
import { ICONES } from '../ui/icones';
import type { TipoDeElemento } from './tipos';

export const LARGURAS = { portas: [60, 70, 80, 90, 160], janelas: [60, 100, 120, 150, 200] };
export const MODELOS_DE_PORTA = [
  ['giro', 'Giro'],
  ['dupla', 'Dupla'],
  ['correr', 'Correr'],
  ['vao', 'Vão'],
] as const;

const VIDRO = '#0284c7';

/** Between the jambs, from the hinge on, along the face towards which the door opens. */
function vaoDaPorta(porta: Abertura, parede: Parede) {
  const [a, b] = batentesDe(porta, parede);
  // Angles are in degrees. A quarter turn from the line between the jambs points to one face of
  // the wall, and `flip` to the other.
  const paraFora = direcao(rumo(a, b) + (porta.flip ? -90 : 90));
  const noLado = (p: Ponto) => somar(p, paraFora, espessuraDe(parede) / 2);
  // `de` is the hinge's end whichever way the door is set, so callers need not look at `inverter`.
  const [de, ate] = porta.inverter ? [noLado(b), noLado(a)] : [noLado(a), noLado(b)];
  return { de, ate, paraFora };
}

/** The leaves of a door that swings: the hinge of each, and the arc along which it opens. */
export function folhasDaPorta(porta: Abertura, parede: Parede) {
  const { de, ate, paraFora } = vaoDaPorta(porta, parede);
  const folha = (dobradica: Ponto, batente: Ponto) => {
    // An open leaf is as long as its opening: a single door of 80 has its tip 80 out from the
    // face, and each leaf of a double one 40.
    const ponta = somar(dobradica, paraFora, distancia(dobradica, batente));
    // The arc's sign has to be worked out, because `flip` and `inverter` each mirror the leaf:
    // either one alone reverses the sign, and both together restore it.
    const sentido = Math.sign(vetorial(menos(batente, dobradica), paraFora));
    return { dobradica, ponta, giro: pontosDoArco({ ...segmento(batente, ponta), curva: (sentido * Math.PI) / 2 }) };
  };
  const meio = entre(de, ate);
  return porta.modelo === 'dupla' ? [folha(de, meio), folha(ate, meio)] : [folha(de, ate)];
}

function pintarPorta(cena: Cena, porta: Abertura, parede: Parede) {
  const [a, b] = batentesDe(porta, parede);
  const esp = espessuraDe(parede);
  const soleira = {
    fechado: true,
    fundo: CORES.papel,
    cor: '#cbd5e1',
    dash: porta.modelo === 'vao' ? [4, 4] : undefined,
  };
  // The threshold stops one screen pixel short of each jamb. On a plan zoomed far out those two
  // pixels can exceed the door, and `Math.max` keeps the width from turning negative.
  linha(cena, retangulo(entre(a, b), Math.max(0, distancia(a, b) - 2 * cena.px), esp, rumo(a, b)), soleira);
  if (porta.modelo === 'vao') return;
  if (porta.modelo === 'correr') {
    const { de, ate, paraFora } = vaoDaPorta(porta, parede);
    // `de` and `ate` lie on the face, so the leaves are set back into the wall: 4.5 and 10.5 deep
    // in one of 15. They overlap between 0.44 and 0.56 of the width.
    const trilho = (t0: number, t1: number, recuo: number) =>
      [t0, t1].map((t) => somar(entre(de, ate, t), paraFora, -esp * recuo));
    for (const pontos of [trilho(0, 0.56, 0.3), trilho(0.44, 1, 0.7)])
      linha(cena, pontos, { cor: CORES.tinta, peso: 2 });
    return;
  }
  for (const { dobradica, ponta, giro } of folhasDaPorta(porta, parede)) {
    linha(cena, giro, { cor: '#94a3b8' });
    // Beyond 2 cm per pixel the leaf gets thinner, down to 1.25 at 4 cm per pixel, so that small
    // doors do not clot.
    linha(cena, [dobradica, ponta], { cor: CORES.tinta, peso: Math.min(2.5, 5 / cena.px) });
  }
}

function pintarJanela(cena: Cena, janela: Abertura, parede: Parede) {
  const [a, b] = batentesDe(janela, parede);
  const caixilho = (esp: number) => retangulo(entre(a, b), distancia(a, b), esp, rumo(a, b));
  linha(cena, caixilho(espessuraDe(parede)), { fechado: true, fundo: CORES.papel, cor: CORES.parede });
  linha(cena, caixilho(espessuraDe(parede) / 3), { fechado: true, fundo: '#bae6fd', cor: VIDRO });
}

/** From the inner corners of its wall to its two jambs, cm. */
function folgasDe(andar: Andar, abertura: Abertura, parede: Parede): [number, number] {
  const [de, ate] = vaoDe(abertura, parede);
  // The inner corner lies beyond the end of the wall's centre line by half the root of the squared
  // mitre less the squared thickness. Two walls of 15 at a right angle have a mitre of 21.2, so
  // √(450 − 225) / 2 = 7.5. A square end has a mitre of 15 and gives 0, as does a wall without
  // corners.
  const { ini, fim } = solidosDoAndar(andar).pontas[parede.uid] ?? {};
  const canto = (cantos: typeof ini) =>
    cantos ? Math.sqrt(Math.max(0, distancia(cantos.esq, cantos.dir) ** 2 - espessuraDe(parede) ** 2)) / 2 : 0;
  // Either gap is negative when a jamb reaches past the inner corner.
  return [de - canto(ini), comprimentoDoArco(parede) - ate - canto(fim)];
}

function mudarLargura(andar: Andar, abertura: Abertura, largura: number) {
  const parede = paredeDe(andar, abertura);
  if (!parede) return;
  // The cap is rounded down to a whole centimetre, so the opening is never wider than its wall.
  // The width is set before the placing, which starts from the old centre.
  abertura.largura = Math.min(largura, Math.floor(comprimentoDoArco(parede)));
  porAberturaEm(abertura, parede, abertura.pos * comprimentoDoArco(parede));
}

function tipoDeAbertura<L extends 'portas' | 'janelas'>(lista: L): TipoDeElemento<L, Abertura> {
  const ehPorta = lista === 'portas';
  const nome = ehPorta ? 'Porta' : 'Janela';
  const editar = ({ uid }: Abertura, mudar: (abertura: Abertura, andar: Andar) => void) =>
    alterar((andar) => {
      // The opening is found anew by uid, since the action may run well after it was built, as
      // when a dialog has been open. If the opening is gone by then, nothing changes.
      const abertura = achar<'portas' | 'janelas'>(andar, { lista, uid });
      if (abertura) mudar(abertura, andar);
    });

  return {
    lista,
    titulo: `${nome}s`,
    icone: ehPorta ? ICONES.porta : ICONES.janela,
    ordem: 45,
    forma: 'area',
    camada: () => 'arquitetura',
    rotulo: (abertura) => abertura.nome || `${nome} de ${curto(abertura.largura)} cm`,
    solto: () => true,
    pintar(cena, aberturas) {
      const paredes = new Map(cena.andar.paredes.map((parede) => [parede.uid, parede]));
      for (const abertura of aberturas) {
        const parede = paredes.get(abertura.parede);
        if (parede && !parede.oculto) (ehPorta ? pintarPorta : pintarJanela)(cena, abertura, parede);
      }
    },
    contorno(abertura, andar, px) {
      const parede = paredeDe(andar, abertura);
      if (!parede || parede.oculto) return [];
      const [a, b] = batentesDe(abertura, parede);
      // The 16 pixels, 8 on each side of the wall, keep a thin opening within a finger's reach at
      // any zoom.
      return retangulo(entre(a, b), distancia(a, b), espessuraDe(parede) + 16 * px, rumo(a, b));
    },
    /** It slides along its wall, and jumps to another one that the finger reaches. */
    arrastar(abertura, deslocamento, andar) {
      const atual = paredeDe(andar, abertura);
      if (!atual) return;
      const dedo = somar(noArco(atual, abertura.pos).p, deslocamento);
      // Walls shorter than the opening are left out before the search, so a near but short wall
      // cannot hide a longer one.
      const cabem = andar.paredes.filter((parede) => comprimentoDoArco(parede) >= abertura.largura);
      // With no fitting wall within reach, the opening stays on its own, at the point nearest to
      // the finger however far away that is.
      const perto = paredeProxima(cabem, dedo, emCm(24)) ?? paredeProxima([atual], dedo, Infinity);
      if (!perto) return;
      // The move is tried on a copy and taken over only if it hits nothing. Otherwise wall and
      // position both stay as they were.
      const movida = { ...abertura, parede: perto.parede.uid };
      porAberturaEm(movida, perto.parede, emPassos(perto.t * comprimentoDoArco(perto.parede), precisao.passo));
      if (!esbarra(andar, movida, perto.parede)) Object.assign(abertura, movida);
    },
    realcar(cena, abertura) {
      const parede = paredeDe(cena.andar, abertura);
      if (!parede || !emGesto()) return;
      const batentes = batentesDe(abertura, parede);
      const angulo = rumo(...batentes);
      for (const [i, folga] of folgasDe(cena.andar, abertura, parede).entries()) {
        // The factor is −0.5 for the first jamb and 0.5 for the second, so each label stands
        // outside the opening, midway along its gap. Gaps under 30 pixels count as 30, which keeps
        // the label at least 15 pixels from the jamb.
        const meio = somar(batentes[i] as Ponto, direcao(angulo), (i - 0.5) * Math.max(folga, 30 * cena.px));
        destacarMedida(cena, cotado(Math.max(0, folga)), meio, angulo);
      }
    },
    acoes: (abertura) => [
      {
        texto: `${curto(abertura.largura)} cm`,
        async fazer() {
          // A null answer leaves the width alone.
          const largura = await pedirNumero('Largura (cm)', abertura.largura, 20, 2000);
          if (largura !== null) editar(abertura, (a, andar) => mudarLargura(andar, a, largura));
        },
      },
      ...(ehPorta
        ? [
            {
              texto: 'Abrir para o outro lado',
              icone: ICONES.espelharY,
              fazer: () => editar(abertura, (a) => (a.flip = !a.flip)),
            },
            {
              texto: 'Trocar a dobradiça',
              icone: ICONES.espelharX,
              fazer: () => editar(abertura, (a) => (a.inverter = !a.inverter)),
            },
          ]
        : []),
    ],
    propriedades(abertura, andar) {
      const parede = paredeDe(andar, abertura);
      if (!parede) return null;
      const { altura, peitoril } = alturasDe(lista, abertura);
      const [folga] = folgasDe(andar, abertura, parede);
      // The entered distance is compared with the exact gap, not the rounded one on show: from a
      // gap of 40.4, entering 55 shifts the centre by 14.6.
      const afastar = (cm: number) =>
        porAberturaEm(abertura, parede, abertura.pos * comprimentoDoArco(parede) + cm - folga);
      return [
        ehPorta &&
          presets('Modelo', abertura.modelo ?? 'giro', MODELOS_DE_PORTA, (modelo) => (abertura.modelo = modelo)),
        emGrade(
          campoNumero('Largura (cm)', abertura.largura, (cm) => mudarLargura(andar, abertura, cm), {
            min: 20,
            max: 2000,
          }),
          campoNumero('Altura (cm)', altura, (cm) => (abertura.altura = cm), { min: 20, max: 1000 }),
          campoNumero('Do canto (cm)', Math.round(folga), afastar),
          !ehPorta && campoNumero('Peitoril (cm)', peitoril, (cm) => (abertura.peitoril = cm), { max: 1000 }),
        ),
        ehPorta && campoMarcar('Abre para o outro lado', Boolean(abertura.flip), (sim) => (abertura.flip = sim)),
        ehPorta &&
          campoMarcar('Dobradiça no outro batente', Boolean(abertura.inverter), (sim) => (abertura.inverter = sim)),
      ];
    },
  };
}

export const PORTAS = tipoDeAbertura('portas');
export const JANELAS = tipoDeAbertura('janelas');
