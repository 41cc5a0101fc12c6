import { soma } from '@/engenharia/motores/numeros';
import type { Grupo, Grupos, Perfil } from '@/engenharia/motores/perfis/perfil';
import type { Config } from './config';
import type { Alimentador, QuadroCarregado } from './resultado';
import { dadosDaLigacao } from './tabelas';

/** A board in the feeding tree. */
export interface No {
  quadro: QuadroCarregado;
  pai: No | null;
  filhos: No[];
  /** lies on a feeding cycle, which is cut here */
  ciclo: boolean;
  alim: Alimentador | null;
}

function emCiclo(no: No): boolean {
  const vistos = new Set<No>();
  for (let atual = no.pai; atual && !vistos.has(atual); atual = atual.pai) {
    if (atual === no) return true;
    vistos.add(atual);
  }
  return false;
}

export function montarArvore(quadros: readonly QuadroCarregado[]): No[] {
  const nos = quadros.map((quadro): No => ({ quadro, pai: null, filhos: [], ciclo: false, alim: null }));
  for (const no of nos) {
    const origem = no.quadro.e.alimentadoPor;
    if (origem) no.pai = nos.find((outro) => outro !== no && outro.quadro.uid === origem) ?? null;
  }
  for (const no of nos) no.ciclo = emCiclo(no);
  for (const no of nos) {
    if (no.ciclo) no.pai = null;
    no.pai?.filhos.push(no);
  }
  return nos;
}

/** The board and all that it feeds, directly or not. */
export const subarvore = (no: No): No[] => [no, ...no.filhos.flatMap(subarvore)];

/** The board, the one that feeds it, and so on up to the origin. */
export function* subida(no: No): Generator<No> {
  for (let atual: No | null = no; atual; atual = atual.pai) yield atual;
}

export function somaGrupos(nos: readonly No[]): Grupos {
  const total: Grupos = {};
  for (const { quadro } of nos) {
    for (const [chave, carga] of Object.entries(quadro.grupos)) {
      const antes = total[chave as Grupo];
      total[chave as Grupo] = {
        P: carga.P + (antes?.P ?? 0),
        n: carga.n + (antes?.n ?? 0),
        itens: [...(antes?.itens ?? []), ...(carga.itens ?? [])],
      };
    }
  }
  return total;
}

export interface PotenciaDemandada {
  /** W */
  P: number;
  /** VA */
  S: number;
}

/** A distributor's factors apply to the load of all the boards together; our own, board by board. */
export function demandaDe(nos: readonly No[], perfil: Perfil | null, CE: Config): PotenciaDemandada {
  if (perfil) {
    const { P, S } = perfil.demanda(somaGrupos(nos), { uso: CE.uso });
    return { P, S };
  }
  return { P: soma(nos, (no) => no.quadro.demandaPropria), S: soma(nos, (no) => no.quadro.demandaPropriaS) };
}

/** Most phases that a circuit of these boards needs. */
export const fasesPedidas = (nos: readonly No[]) =>
  Math.max(1, ...nos.flatMap((no) => no.quadro.linhas.map((l) => dadosDaLigacao(l.brovela).fases)));
