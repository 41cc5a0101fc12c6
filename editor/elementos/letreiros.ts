/** Where a room's name stands: in the middle, or else above or below the symbols that are there. */
import type { Andar, Equipamento, Ponto } from '@/engenharia/desenho';
import type { Ambiente } from '@/engenharia/geometria/comodos';
import { ehMovel, itemDe } from '../biblioteca/biblioteca';
import { emMetrosQuadrados } from '../modelo/medidas';
import { comodosDoAndar } from '../modelo/paredes';
import { atravessa, type Caixa, caixaDe, cantos, dentro, distancia, doPar, entre, seTocam } from '../modelo/plano';
import { exibicao } from '../nucleo/exibicao';
import type { Cena } from '../planta/cena';
import { caixasDoSimbolo } from './equipamentos';

/** A room's name over its area. */
export interface Letreiro {
  nome: string;
  area: string;
  tamanho: number;
  p: Ponto;
  caixa: Caixa;
}

/** Points of the screen: the usual letters, those of a small room, and the last resort, which may leave the area out. */
const LETRAS = [13, 10.5, 8.5];
const PASSO = 4;
const DESVIOS = [0, ...[-1, 1].flatMap((lado) => Array.from({ length: 40 }, (_, i) => lado * (i + 1) * PASSO))];

/** Null where the room has no place for it: coming closer makes one. On paper nobody can, so there it stands anyway. */
export function letreiroDe(
  { nome, rotulo, ambiente }: { nome: string; rotulo: Ponto; ambiente: Ambiente | null },
  px: number,
  simbolos: readonly Caixa[],
  noPapel = false,
): Letreiro | null {
  const lado = ambiente ? Math.sqrt(ambiente.area) / px : Infinity;
  if (lado < 44) return null;
  const contorno = ambiente?.poly.map(doPar);
  const { x0, x1 } = caixaDe(contorno ?? []);
  // The measures stand along the walls: a long name in a narrow room makes way for them.
  const apertado = lado < 90 || (contorno && (x1 - x0) / px < nome.length * 8 + 44);
  const area = ambiente ? emMetrosQuadrados(ambiente.area) : 'sem paredes em volta';

  const em = (tamanho: number, desvio: number, area: string): Letreiro => {
    const p = { x: rotulo.x, y: rotulo.y + desvio * px };
    const meiaLargura = (Math.max(nome.length * 0.6, area.length * 0.55) * tamanho * px) / 2;
    const meiaAltura = (area ? 1.2 : 0.6) * tamanho * px;
    const caixa = {
      x0: p.x - meiaLargura,
      x1: p.x + meiaLargura,
      y0: p.y - meiaAltura,
      y1: p.y + meiaAltura,
    };
    return { nome, area, tamanho, p, caixa };
  };
  const noComodo = ({ p, caixa }: Letreiro) =>
    !contorno || [caixa.y0, caixa.y1].every((y) => dentro({ x: p.x, y }, contorno));
  const letras = LETRAS.slice(apertado ? 1 : 0);
  const tentativas = [...letras.map((tamanho) => [tamanho, area] as const), [8.5, ''] as const];
  for (const [tamanho, texto] of tentativas) {
    for (const desvio of DESVIOS) {
      const letreiro = em(tamanho, desvio, texto);
      const livre = !simbolos.some((simbolo) => seTocam(simbolo, letreiro.caixa));
      if (livre && (desvio === 0 || noComodo(letreiro))) return letreiro;
    }
  }
  return noPapel ? em(letras[0] as number, 0, area) : null;
}

/** What the symbols and their captions cover. Furniture lies under the names. */
export const simbolosDe = (equipamentos: readonly Equipamento[], px: number) =>
  equipamentos.filter((e) => !e.oculto && !ehMovel(e)).flatMap((e) => caixasDoSimbolo(e, px));

/** The same for the screen, with the layers that it shows. */
export const simbolosAVista = (andar: Andar, px: number) =>
  simbolosDe(
    andar.equipamentos.filter((e) => !exibicao.ocultas.has(itemDe(e).categoria.camada)),
    px,
  );

interface Ocupado {
  simbolos: Caixa[];
  letreiros: Letreiro[];
}
const prontos = new WeakMap<Cena, Ocupado>();

function ocupadoEm(cena: Cena): Ocupado {
  const { andar, px, aceitar } = cena;
  const pronto = prontos.get(cena);
  if (pronto) return pronto;
  const simbolos = aceitar
    ? simbolosDe(
        andar.equipamentos.filter((e) => aceitar('equipamentos', e)),
        px,
      )
    : simbolosAVista(andar, px);
  const comodos = aceitar || !exibicao.ocultas.has('comodos') ? comodosDoAndar(andar) : [];
  const letreiros = comodos.flatMap((comodo) => {
    const letreiro = comodo.registro?.oculto ? null : letreiroDe(comodo, px, simbolos, !cena.naTela);
    return letreiro ?? [];
  });
  prontos.set(cena, { simbolos, letreiros });
  return { simbolos, letreiros };
}

/** The names of the rooms that a scene shows. */
export const letreirosDe = (cena: Cena) => ocupadoEm(cena).letreiros;

/** The part of a → b around whose middle a note covers no name and no symbol: the whole of it where that can be. */
export function trechoLivre(cena: Cena, [a, b]: [Ponto, Ponto]): [Ponto, Ponto] {
  const { simbolos, letreiros } = ocupadoEm(cena);
  const nomes = letreiros.map(({ caixa }) => caixaDe(cantos(caixa), 10 * cena.px));
  const nota = (26 * cena.px) / (distancia(a, b) || 1);
  const em = (t: number, meia: number): [Ponto, Ponto] => [entre(a, b, t - meia), entre(a, b, t + meia)];
  const t = [0.5, 0.4, 0.6, 0.3, 0.7, 0.2, 0.8].find(
    (meio) => ![...nomes, ...simbolos].some((caixa) => atravessa(em(meio, nota), caixa)),
  );
  return t ? em(t, Math.min(t, 1 - t)) : [a, b];
}
