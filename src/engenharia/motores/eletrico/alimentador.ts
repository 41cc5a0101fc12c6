import { positivo } from '@/engenharia/motores/numeros';
import type { Equipamento } from '@/engenharia/motores/projeto';
import { demandaDe, fasesPedidas, type No, subarvore } from './arvore';
import { dimensionar, queda, secPE } from './circuito';
import type { Config } from './config';
import { fiosDeAlimentacao, type Instalacao, nomeMedicao, pedeTrifasico } from './instalacao';
import type { Alimentador } from './resultado';
import { comprimentoEstimado, distancia } from './trajeto';

const SECAO_MINIMA = 4;

/** The current of evenly loaded phases, A. */
export const correnteDe = (S: number, fases: number, { fn, ff }: Config) =>
  S / (fases === 1 ? fn : fases === 2 ? ff : Math.sqrt(3) * ff);

/**
 * The demand of a board with those that it feeds, and the phases and current that this asks for, whether or not its
 * feeder is drawn. Its main breaker reaches `disjuntor`: none behind it is larger.
 */
export function cargaDoQuadro(no: No, { proposta, entradaPerfil, perfil, CE }: Instalacao) {
  const nos = subarvore(no);
  const { P, S } = demandaDe(nos, perfil, CE);
  const polos = proposta || (fasesPedidas(nos) === 3 ? 3 : entradaPerfil?.fases || (pedeTrifasico(P, CE) ? 3 : 2));
  const I = correnteDe(S, polos, CE);
  const atras = [...no.quadro.linhas, ...no.filhos.flatMap(({ alim }) => alim ?? [])];
  return { P, S, polos, I, disjuntor: Math.max(I, ...atras.map(({ In }) => In ?? 0)) };
}

/** The section that the distributor asks of the branch between the meter and a first-level board. */
function secaoDoRamal(no: No, { perfil, entradaPerfil }: Instalacao): number {
  if (no.pai || !perfil?.secaoMinimaRamalInterno) return SECAO_MINIMA;
  return Math.max(SECAO_MINIMA, positivo(entradaPerfil?.sec) ?? 0);
}

/** The drawn conduit between both boards, or an estimate from the plan. */
function medir(origem: Equipamento, no: No, inst: Instalacao): { L: number; estimado: boolean } {
  const { uid, e, virtual } = no.quadro;
  const conduto = inst.condutos
    .filter(({ ancA, ancB }) => (ancA === origem.uid && ancB === uid) || (ancA === uid && ancB === origem.uid))
    .at(-1);
  if (conduto) return { L: inst.comprimentoConduto(conduto), estimado: false };
  return { L: virtual ? 5 : comprimentoEstimado(distancia(origem, e)), estimado: true };
}

/** The feeder of a board, from its parent board or from the meter; nothing when neither exists. Those behind it come first. */
export function alimentador(no: No, inst: Instalacao): Alimentador | null {
  const { CE, fct, medicao } = inst;
  const origem = no.pai?.quadro.e ?? medicao?.e;
  if (!origem) return null;
  const { P, S, polos, I, disjuntor } = cargaDoQuadro(no, inst);
  const minSec = secaoDoRamal(no, inst);
  const { In, sec, Ic } = dimensionar(disjuntor, polos === 3 ? 3 : 2, minSec, fct, 1, 'B1', 'cobre', CE.isolacao);
  const comCarga = P > 0;
  const semDim = comCarga && (In === null || Ic < In);
  const { L, estimado } = medir(origem, no, inst);
  const fp = S > 0 ? P / S : 1;
  return {
    brovela: fiosDeAlimentacao(polos),
    I,
    In: comCarga ? In : null,
    sec,
    secN: sec,
    secPE: secPE(sec),
    L,
    estimado,
    dV: semDim ? 0 : (queda(I, L, sec, polos === 1 ? CE.fn : CE.ff, polos, fp, 'cobre', CE.isolacao)?.pct ?? 0),
    polos,
    semDim,
    S,
    P,
    secMinRamal: minSec > SECAO_MINIMA ? minSec : null,
    desde: no.pai?.quadro.nome ?? (medicao ? nomeMedicao(medicao) : ''),
  };
}
