/*
 * Draws, checks, edits and creates stairs. A stair is stored as a foot point, a direction and a
 * few measures; its treads, walking line and checks are computed again from these and the floor
 * whenever they are needed. The tool builds one from two taps, the foot and the direction of
 * climb, then selects it so that its properties can be refined. The type last chosen in the tool
 * is kept for the next stair.
 */
import type { Andar, Escada, Ponto } from '@/engenharia/desenho';
import { LIMITES_ESCADA } from '@/engenharia/geometria/escada';
import type { TipoDeElemento } from '../elementos/tipos';
import { segmentos } from '../ferramentas/entradas';
import { largarFerramenta } from '../ferramentas/ferramenta';
import { ferramentaPorPontos } from '../ferramentas/porPontos';
import { novoUid } from '../modelo/documento';
import { escadaDe, LAJE, pisadasDe, vaosDeEscada } from '../modelo/estrutura';
import { curto } from '../modelo/medidas';
import { caixaDe, cantos, direcao, doPar, entre, girar, numaVolta, rumo, somar } from '../modelo/plano';
import { alterar, desenho } from '../nucleo/estado';
import { selecionar } from '../nucleo/selecao';
import { bolinha, type Cena, CORES, escrever, linha } from '../planta/cena';
import { campoLista, campoMarcar, campoNumero, dica, emGrade, informacoes, presets } from '../ui/campos';
import { ICONES } from '../ui/icones';

const TIPOS = [
  ['reta', 'Reta'],
  ['L', 'Em L'],
  ['U', 'Em U'],
  ['leque', 'Leque'],
  ['caracol', 'Caracol'],
] as const;
const LADOS = [
  ['esquerda', 'À esquerda'],
  ['direita', 'À direita'],
] as const;

function pintarEscada(cena: Cena, escada: Escada) {
  const { degraus, patamares, linha: caminho } = escadaDe(escada, cena.andar);
  for (const { poly } of [...degraus, ...patamares])
    linha(cena, poly.map(doPar), { fechado: true, fundo: CORES.papel, cor: CORES.suave });
  // A spiral's walking line has only its two ends.
  const meioDe = ({ poly }: (typeof degraus)[number]) => entre(doPar(poly[0] ?? [0, 0]), doPar(poly[2] ?? [0, 0]));
  const subida = escada.tipo === 'caracol' ? degraus.map(meioDe) : caminho.map(doPar);
  const inicio = subida[0];
  const antes = subida.at(-2);
  const fim = subida.at(-1);
  // The arrow needs two points to have a direction; with fewer, the treads are drawn without it.
  if (!inicio || !antes || !fim) return;
  // One side of the arrowhead: it starts at the tip and points back along the last stretch, opened
  // by 25° to either side.
  const aba = (giro: number) => somar(fim, direcao(rumo(fim, antes) + giro), 9 * cena.px);
  linha(cena, subida, { cor: CORES.tinta });
  linha(cena, [aba(25), fim, aba(-25)], { fundo: CORES.tinta });
  bolinha(cena, inicio, 2.5, CORES.tinta);
}

/**
 * A box that turns with the stair. The points are turned back by its angle about its foot, boxed,
 * and the corners turned forward again. Boxing them directly would give a stair at 45° a much
 * larger outline than it fills.
 */
function contorno(escada: Escada, andar: Andar): Ponto[] {
  const ang = escada.ang ?? 0;
  const pontos = pisadasDe(escada, andar).flatMap(({ poly }) => poly.map((p) => girar(doPar(p), escada, -ang)));
  return cantos(caixaDe(pontos)).map((p) => girar(p, escada, ang));
}

function conferencia(escada: Escada, andar: Andar) {
  // The verdicts in `confere` come from `escadaDe`; here they just become a tick or the limit that
  // was missed. The width of 90 used when none is set must agree with the one in the width field.
  const { erro, n, espelho, piso, blondel, alturaLivre, confere } = escadaDe(escada, andar);
  const L = LIMITES_ESCADA;
  const medida = (cm: number, serve: boolean, limite: string) =>
    `${curto(cm, 1)} cm ${serve ? '✓' : `· fora (${limite})`}`;
  return [
    erro && dica(erro),
    informacoes([
      ['Espelhos', n],
      ['Espelho', medida(espelho, confere.espelho, `${L.espelhoMin} a ${L.espelhoMax}`)],
      ['Piso', medida(piso, confere.piso, `${L.pisoMin} a ${L.pisoMax}`)],
      ['Blondel', medida(blondel, confere.blondel, `${L.blondelMin} a ${L.blondelMax}`)],
      ['Largura', medida(escada.largura || 90, confere.largura, `mínimo ${L.larguraMin}`)],
      ['Altura livre', medida(alturaLivre, confere.alturaLivre, 'mínimo 200')],
    ]),
  ];
}

export const ESCADAS: TipoDeElemento<'escadas'> = {
  lista: 'escadas',
  titulo: 'Escadas',
  icone: ICONES.escada,
  ordem: 18,
  forma: 'area',
  camada: () => 'estrutura',
  rotulo: (escada, andar) => escada.nome || `Escada de ${escadaDe(escada, andar).n} espelhos`,
  pintar(cena, escadas) {
    // The openings come from the whole drawing, as a stair can cut the floor above its own. They
    // are painted first, so this floor's stairs lie over them.
    for (const vao of vaosDeEscada(desenho(), cena.andar)) {
      const pontos = vao.map(doPar);
      linha(cena, pontos, { fechado: true, fundo: '#e2e8f0', cor: CORES.suave, dash: [6, 4] });
      // The first and third corners are opposite, so the label falls in the middle of a four-sided
      // opening.
      const [a, , c] = pontos;
      if (a && c) escrever(cena, 'vão da escada', entre(a, c), { cor: CORES.suave, tamanho: 10 });
    }
    for (const escada of escadas) pintarEscada(cena, escada);
  },
  contorno,
  // `levar` gives the new foot, whose coordinates replace the old ones. The angle has to turn
  // along with it and is kept within one turn: 350° plus 20° becomes 10°.
  transformar(escada, levar, giro) {
    Object.assign(escada, levar(escada), { ang: numaVolta((escada.ang ?? 0) + giro) });
  },
  propriedades(escada, andar) {
    const tipo = escada.tipo ?? 'reta';
    // For measures that may stay unset. Clearing the field deletes the property instead of storing
    // zero, so the value is worked out again, and the example text says from what.
    const opcional = (rotulo: string, campo: 'altura' | 'piso' | 'raio', exemplo: string, min: number, max: number) =>
      campoNumero(rotulo, escada[campo], (cm) => (escada[campo] = cm), {
        min,
        max,
        exemplo,
        limpar: () => delete escada[campo],
      });
    // The fields follow the type: a straight stair has no turning side, a spiral has a radius and
    // turns instead of a tread depth, and just the U type has a gap between flights. The turning
    // point is shown as a percentage but stored as a fraction, so 50 becomes 0.5.
    return [
      presets('Tipo', tipo, TIPOS, (novo) => (escada.tipo = novo)),
      emGrade(
        tipo !== 'reta' && campoLista('Vira', escada.lado ?? 'direita', LADOS, (lado) => (escada.lado = lado)),
        campoNumero('Largura (cm)', escada.largura || 90, (cm) => (escada.largura = cm), { min: 40, max: 1000 }),
        opcional('Altura a vencer (cm)', 'altura', `${andar.altura + LAJE} (do andar)`, 30, 3000),
        campoNumero('Direção (°)', escada.ang ?? 0, (ang) => (escada.ang = numaVolta(ang)), { max: 360 }),
        tipo === 'caracol'
          ? [
              opcional('Raio (cm)', 'raio', 'a largura', 60, 1000),
              campoNumero('Voltas', escada.voltas || 1, (n) => (escada.voltas = n), { min: 0.25, max: 3 }),
            ]
          : opcional('Piso (cm)', 'piso', 'por Blondel', 15, 100),
        tipo !== 'reta' &&
          tipo !== 'caracol' &&
          campoNumero('Vira em (%)', (escada.divisao ?? 0.5) * 100, (n) => (escada.divisao = n / 100), { max: 100 }),
        tipo === 'U' && campoNumero('Entre lances (cm)', escada.vao ?? 10, (cm) => (escada.vao = cm), { max: 500 }),
      ),
      campoMarcar('Abrir o vão no andar de cima', escada.cortarPiso !== false, (sim) => (escada.cortarPiso = sim)),
      conferencia(escada, andar),
    ];
  },
};

let tipo: (typeof TIPOS)[number][0] = 'reta';

/**
 * The second tap gives nothing but the direction; its distance from the foot is not used.
 */
const escadaPor = (a: Ponto, b: Ponto): Escada => ({ uid: novoUid(), ...a, tipo, ang: numaVolta(rumo(a, b)) });

export const ESCADA = ferramentaPorPontos({
  id: 'escada',
  nome: 'Escada',
  icone: ICONES.escada,
  grupo: 'estrutura',
  dicas: ['Toque no pé da escada (no caracol, no centro)', 'Toque na direção em que ela sobe'],
  dinc: () => segmentos('Tipo de escada', tipo, TIPOS, (novo) => (tipo = novo)),
  aoPonto([a, b]) {
    if (!a || !b) return false;
    // Built before the change to the floor, so that its uid is at hand for the selection
    // afterwards.
    const escada = escadaPor(a.p, b.p);
    alterar((andar) => andar.escadas.push(escada));
    largarFerramenta();
    selecionar([{ lista: 'escadas', uid: escada.uid }]);
    return true;
  },
  // Each preview builds a throwaway stair with its own uid; none of them enters the floor.
  previa: (cena, [a, b]) => a && b && pintarEscada(cena, escadaPor(a, b)),
});
