/*
 * Sizes the AC circuit between an inverter and its board. `circuitoCA` matches the inverter's
 * voltage to the network, finds the current, picks breaker and conductors, then estimates the
 * length and checks the voltage drop. Each stage needs the one before it, so a failure returns the
 * circuit with only the fields filled so far.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { dimensionar, fatorSeguro, queda, secPE } from '@/engenharia/motores/eletrico/circuito';
import { comprimentoEstimado, distancia, type PontoQuadro, SUBIDA } from '@/engenharia/motores/eletrico/trajeto';
import { fixo, positivo } from '@/engenharia/motores/numeros';
import type { BaseEletrica, CircuitoCA } from './resultado';
import { type InversorDesenhado, nomeDoInversor } from './usina';

/**
 * The tolerance is 5% of the inverter's voltage: 230 V fits a 220 V network (4.3% off), but 127 V
 * does not fit 120 V (5.5%). Three-phase units are compared with the line voltage only. Others try
 * phase to neutral first, then two phases, and 0 means no match.
 */
function fasesNaRede(V: number, trifasico: boolean, { fn, ff }: BaseEletrica): 0 | 1 | 2 | 3 {
  const serve = (rede: number) => Math.abs(rede - V) / V <= 0.05;
  if (trifasico) return serve(ff) ? 3 : 0;
  if (serve(fn)) return 1;
  return serve(ff) ? 2 : 0;
}

/** From the inverter to the nearest board, m. */
function comprimentoNaPlanta({ e, andar }: InversorDesenhado, quadros: readonly PontoQuadro[]): number | null {
  // Without this guard the minimum of an empty list would be Infinity.
  if (quadros.length === 0) return null;
  const metros = quadros.map((q) => distancia(e, q.e) + (q.andar === andar ? 0 : SUBIDA));
  return comprimentoEstimado(Math.min(...metros));
}

/** Sizes the AC circuit of one inverter. */
export function circuitoCA(
  inversor: InversorDesenhado,
  quadros: readonly PontoQuadro[],
  fasesUc: number | null,
  el: BaseEletrica,
): CircuitoCA {
  const { modelo, uid, e } = inversor;
  const nome = nomeDoInversor(inversor);
  const c: CircuitoCA = { uid, nome, alertas: [] };
  const avisar = (n: Alerta['n'], t: string) => c.alertas.push(alerta(n, `${nome}: ${t}`));
  const P = positivo(modelo?.pCA);
  const V = positivo(modelo?.vCA);
  const fasesCA = positivo(modelo?.fasesCA);
  if (P === null || V === null || fasesCA === null) return c;

  const trifasico = fasesCA === 3;
  const fasesRede = fasesNaRede(V, trifasico, el);
  Object.assign(c, { V, fasesRede, P });
  if (fasesRede === 0) {
    avisar('invalido', `tensão de ${V} V incompatível com a rede ${el.fn}/${el.ff} V`);
    return c;
  }
  // Too few phases at the consumer unit is reported, but sizing continues because the network
  // itself can supply the voltage.
  if (fasesUc !== null && fasesUc < fasesRede) {
    avisar('invalido', `pede ${fasesRede} fases e a unidade consumidora tem ${fasesUc}`);
  }
  const informada = positivo(modelo?.iMaxCA);
  // The datasheet current wins. Otherwise 10 kW at 380 V three-phase gives 10000 / (1.732 × 380) =
  // 15.2 A.
  const I = informada ?? P / (trifasico ? Math.sqrt(3) * V : V);
  c.I = I;
  c.iPresumida = informada === null;
  if (c.iPresumida) avisar('estimado', 'corrente CA pela potência nominal: informe a do datasheet');

  const fct = fatorSeguro(el.temp, el.isolacao, false);
  const { In, sec, Ic } = dimensionar(I, trifasico ? 3 : 2, 2.5, fct, 1, 'B1', 'cobre', el.isolacao);
  // Either no breaker was found or the conductor carries less than the breaker's rating. Length
  // and drop are then skipped.
  const semDim = In === null || Ic < In;
  Object.assign(c, { In, sec, secPE: secPE(sec), Iz: Ic, semDim });
  if (semDim) {
    avisar('invalido', 'corrente acima das tabelas');
    return c;
  }

  const digitado = positivo(e.caL);
  const L = digitado ?? comprimentoNaPlanta(inversor, quadros);
  if (L === null) {
    avisar('pendente', 'sem quadro nem comprimento do circuito CA');
    return c;
  }
  c.L = L;
  c.Lestimado = digitado === null;
  if (c.Lestimado) avisar('estimado', 'comprimento CA estimado: informe o comprimento');
  const dV = queda(I, L, sec, V, trifasico ? 3 : 2, 1, 'cobre', el.isolacao)?.pct;
  c.dV = dV;
  if (dV !== undefined && dV > el.limiteQueda.terminal) {
    avisar('revisar', `queda de tensão CA de ${fixo(dV)}%`);
  }
  return c;
}
