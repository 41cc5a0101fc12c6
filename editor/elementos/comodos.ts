import type { Comodo, Ponto } from '@/engenharia/desenho';
import type { Ambiente } from '@/engenharia/geometria/comodos';
import { emMetros, emMetrosQuadrados } from '../modelo/medidas';
import { ambienteEm, comodosDoAndar } from '../modelo/paredes';
import { caixaDe, distancia, doPar, lances, numaVolta, retangulo, rumo } from '../modelo/plano';
import { exibicao } from '../nucleo/exibicao';
import { type Cena, CORES, escrever, escreverMedida, tracar } from '../planta/cena';
import { campoLista, campoTexto, dica, informacoes, ladoALado } from '../ui/campos';
import { ICONES } from '../ui/icones';
import { levarPonto } from './comuns';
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
  for (const anel of [poly, ...furos]) tracar(caminho, anel.map(doPar), true);
}

function pintarNome(cena: Cena, nome: string, p: Ponto, ambiente: Ambiente | null) {
  const lado = ambiente ? Math.sqrt(ambiente.area) / cena.px : Infinity;
  if (lado < 44) return;
  // The measures stand along the walls: a long name in a narrow room makes way for them.
  const caixa = ambiente && caixaDe(ambiente.poly.map(doPar));
  const apertado = caixa && (caixa.x1 - caixa.x0) / cena.px < nome.length * 8 + 44;
  const tamanho = lado < 90 || apertado ? 10.5 : 13;
  escrever(cena, nome, p, { tamanho, forte: true, cor: '#334155', abaixo: -tamanho * 0.6 });
  const area = ambiente ? emMetrosQuadrados(ambiente.area) : 'sem paredes em volta';
  escrever(cena, area, p, { tamanho: tamanho - 1, cor: CORES.suave, abaixo: tamanho * 0.6 });
}

const comodosAVista = (cena: Cena) =>
  comodosDoAndar(cena.andar).filter(
    ({ registro }) => !registro?.oculto && (cena.aceitar || !exibicao.ocultas.has('comodos')),
  );

/** Of two parallel sides of one length, the plan measures only the upper or the left one. */
function ladosDistintos({ poly }: Ambiente) {
  const lados = lances(poly.map(doPar), true).sort(([a, b], [c, d]) => c.x + c.y + d.x + d.y - (a.x + a.y + b.x + b.y));
  return new Map(
    lados.map((lado) => [`${Math.round(distancia(...lado))},${Math.round(numaVolta(rumo(...lado))) % 180}`, lado]),
  ).values();
}

/** The names and inner measures, over the furniture and the cones. */
export const ROTULOS_DOS_COMODOS = {
  ordem: 55,
  pintar(cena: Cena) {
    const comodos = comodosAVista(cena);
    for (const { nome, rotulo, ambiente } of comodos) {
      pintarNome(cena, nome, rotulo, ambiente);
      if (!cena.cotasDasParedes || Math.sqrt(ambiente.area) < 84 * cena.px) continue;
      for (const [a, b] of ladosDistintos(ambiente)) escreverMedida(cena, a, b, 0);
    }
    if (!cena.naTela || exibicao.ocultas.has('comodos')) return;
    // A name that has lost its room stays in sight, to be moved or removed.
    const emUso = new Set(comodos.map(({ registro }) => registro));
    for (const comodo of cena.andar.comodos) {
      if (!comodo.oculto && !emUso.has(comodo))
        pintarNome(cena, nomeDoComodo(comodo), comodo, ambienteEm(cena.andar, comodo));
    }
  },
};

const nomeDoComodo = (comodo: Comodo) => comodo.nome || 'Cômodo';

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
      ctx.fillStyle = PISOS.get(registro?.piso ?? '') ?? CORES.papel;
      ctx.fill('evenodd');
    }
  },
  contorno: (comodo, _, px) => retangulo(comodo, Math.max(64, nomeDoComodo(comodo).length * 8) * px, 36 * px),
  transformar: levarPonto,
  realcar({ ctx, andar }, comodo) {
    const ambiente = ambienteEm(andar, comodo);
    if (!ambiente) return;
    ctx.beginPath();
    tracarAmbiente(ctx, ambiente);
    ctx.fillStyle = 'rgba(0, 183, 194, 0.08)';
    ctx.fill('evenodd');
  },
  propriedades(comodo, andar) {
    const ambiente = ambienteEm(andar, comodo);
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
