/*
 * Draws the rooms and describes their names. A room is found from the walls, whereas a stored
 * `comodo` is a point with a name and a floor finish that belongs to the room it lies in. Floors
 * and measures therefore run over the rooms found, which may lack a record, while outline and
 * properties start from the record, which may lack a room. `ocupadoEm` gives both painters the
 * same labels, so the measures keep clear of the names painted later.
 */
import { agrupar } from '@/core/listas';
import type { Andar, Comodo } from '@/engenharia/desenho';
import type { Ambiente } from '@/engenharia/geometria/comodos';
import { emMetros, emMetrosQuadrados } from '../modelo/medidas';
import { ambienteEm, comodosDoAndar } from '../modelo/paredes';
import { distancia, doPar, lances, numaVolta, retangulo, rumo } from '../modelo/plano';
import { exibicao } from '../nucleo/exibicao';
import { type Cena, CORES, escrever, escreverMedida, tracar } from '../planta/cena';
import { campoLista, campoTexto, dica, informacoes, ladoALado } from '../ui/campos';
import { ICONES } from '../ui/icones';
import { levarPonto } from './comuns';
import { type Letreiro, letreiroDe, obstaculosNaTela, ocupadoEm } from './letreiros';
import type { TipoDeElemento } from './tipos';

/** The floor finishes, each with its tint on the plan. */
export const PISOS = new Map([
  ['Cerâmica', '#fbf3e9'],
  ['Porcelanato', '#f3f4f6'],
  ['Madeira', '#f6e7d2'],
  ['Vinílico', '#f4ecdf'],
  ['Cimento', '#e9ecef'],
  ['Pedra', '#ebe8e3'],
  ['Carpete', '#e9e9f5'],
  ['Grama', '#e3f2dc'],
]);

export function tracarAmbiente(caminho: CanvasPath, { poly, furos }: Ambiente) {
  // Outline and holes go into one path, so callers must fill it with 'evenodd' for the holes to
  // stay open whatever their direction.
  for (const anel of [poly, ...furos]) tracar(caminho, anel.map(doPar), true);
}

function pintarLetreiro(cena: Cena, { nome, area, tamanho, p }: Letreiro) {
  const contorno = 'rgba(255, 255, 255, 0.8)';
  // With an area below it, the name moves up by 0.6 of its size and the area down by as much;
  // alone, it is centred on the point.
  escrever(cena, nome, p, { tamanho, forte: true, cor: '#334155', contorno, abaixo: area ? -tamanho * 0.6 : 0 });
  if (area) escrever(cena, area, p, { tamanho: tamanho - 1, cor: CORES.suave, contorno, abaixo: tamanho * 0.6 });
}

/**
 * A room without a record is shown as well. `aceitar` overrides the hidden layer here without
 * being asked about the single room.
 */
const comodosAVista = (cena: Cena) =>
  comodosDoAndar(cena.andar).filter(
    ({ registro }) => !registro?.oculto && (cena.aceitar || !exibicao.ocultas.has('comodos')),
  );

/** Parallel sides of one length need one measure: by preference on the upper or the left one. */
function ladosIguais({ poly }: Ambiente) {
  // Sorting by the sum of the end coordinates puts upper and left sides first, and that order
  // carries over into each group.
  const lados = lances(poly.map(doPar), true).sort(([a, b], [c, d]) => a.x + a.y + b.x + b.y - (c.x + c.y + d.x + d.y));
  // Opposite sides run in opposite directions, so the angle is taken modulo 180: two sides of 400
  // at 0° and 180° share the key '400,0'.
  const grupos = agrupar(
    lados,
    (lado) => `${Math.round(distancia(...lado))},${Math.round(numaVolta(rumo(...lado))) % 180}`,
  );
  return [...grupos.values()];
}

/** The inner measures, over the furniture and the cones. */
export const MEDIDAS_DOS_COMODOS = {
  ordem: 55,
  pintar(cena: Cena) {
    if (!cena.cotasDasParedes) return;
    const { letreiros, simbolos } = ocupadoEm(cena);
    const ocupado = [...letreiros.map(({ caixa }) => caixa), ...simbolos];
    for (const { ambiente } of comodosAVista(cena)) {
      // The root of the area is the side of a square as large as the room. One of 9 m² gives 300
      // cm, which at 4 cm per pixel is 75 pixels, and gets no measures.
      if (Math.sqrt(ambiente.area) < 84 * cena.px) continue;
      // Each group goes over whole, in order of preference, along with the boxes already taken.
      for (const lados of ladosIguais(ambiente)) escreverMedida(cena, lados, 0, ocupado);
    }
  },
};

/** The names, over whatever crosses the rooms. */
export const NOMES_DOS_COMODOS = {
  ordem: 75,
  pintar(cena: Cena) {
    for (const letreiro of ocupadoEm(cena).letreiros) pintarLetreiro(cena, letreiro);
    if (!cena.naTela || exibicao.ocultas.has('comodos')) return;
    // A name that has lost its room stays in sight, to be moved or removed.
    const emUso = new Set(comodosDoAndar(cena.andar).map(({ registro }) => registro));
    // Records are compared as objects, not by name, so two rooms of the same name do not hide each
    // other's loss.
    for (const comodo of cena.andar.comodos) {
      const letreiro = !comodo.oculto && !emUso.has(comodo) && letreiroDo(comodo, cena.andar, cena.px);
      if (letreiro) pintarLetreiro(cena, letreiro);
    }
  },
};

const nomeDoComodo = (comodo: Comodo) => comodo.nome || 'Cômodo';
const letreiroDo = (comodo: Comodo, andar: Andar, px: number) =>
  letreiroDe(
    { nome: nomeDoComodo(comodo), rotulo: comodo, ambiente: ambienteEm(andar, comodo) },
    px,
    obstaculosNaTela(andar, px),
  );

export const COMODOS: TipoDeElemento<'comodos'> = {
  lista: 'comodos',
  titulo: 'Cômodos',
  icone: ICONES.comodo,
  ordem: 10,
  forma: 'area',
  camada: () => 'comodos',
  rotulo: nomeDoComodo,
  pintar(cena) {
    const { ctx } = cena;
    for (const { ambiente, registro } of comodosAVista(cena)) {
      ctx.beginPath();
      tracarAmbiente(ctx, ambiente);
      // A room without a record, or with a finish that is not in the list, gets the colour of the
      // paper.
      ctx.fillStyle = PISOS.get(registro?.piso ?? '') ?? CORES.papel;
      ctx.fill('evenodd');
    }
  },
  // The outline follows the label as laid out and falls back to the record's own point. It allows
  // 8 pixels a letter but at least 64: 'Escritório' takes 80, 'Sala' 64.
  contorno: (comodo, andar, px) =>
    retangulo(letreiroDo(comodo, andar, px)?.p ?? comodo, Math.max(64, nomeDoComodo(comodo).length * 8) * px, 36 * px),
  transformar: levarPonto,
  realcar({ ctx, andar }, comodo) {
    const ambiente = ambienteEm(andar, comodo);
    // A name outside any closed room has nothing to highlight.
    if (!ambiente) return;
    ctx.beginPath();
    tracarAmbiente(ctx, ambiente);
    ctx.fillStyle = 'rgba(0, 183, 194, 0.08)';
    ctx.fill('evenodd');
  },
  propriedades(comodo, andar) {
    const ambiente = ambienteEm(andar, comodo);
    // The empty key is the choice of no finish, which is stored as undefined.
    const pisos = [['', '—'] as const, ...[...PISOS.keys()].map((piso) => [piso, piso] as const)];
    return [
      ladoALado(
        campoTexto('Nome', comodo.nome, (nome) => (comodo.nome = nome)),
        campoLista<string>('Piso', comodo.piso ?? '', pisos, (piso) => (comodo.piso = piso || undefined)),
      ),
      ambiente
        ? informacoes([
            ['Área', emMetrosQuadrados(ambiente.area)],
            ['Perímetro', emMetros(ambiente.perimetro)],
          ])
        : dica('Feche as paredes em volta deste nome, ou arraste-o para dentro de um cômodo, para ter a área.'),
    ];
  },
};
