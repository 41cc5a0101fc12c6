import { comVirgula } from '@/core/numeros';
import { fixo, fracao, numero, positivo, type Valor, vazio } from '@/engenharia/motores/numeros';
import {
  capacidade,
  circuitosAgrupados,
  corrigir,
  fatorAgrupamento,
  fatorSeguro,
  fatorTemperatura,
  queda,
} from './circuito';
import { LIMITE_QUEDA, SECOES } from './tabelas';

export interface PedidoFio {
  /** design current, A */
  I: Valor;
  metodo?: string;
  isolacao?: string;
  material?: string;
  /** loaded conductors: 3, anything else counts as 2 */
  carregados?: number;
  /** ambient temperature, °C */
  temp: Valor;
  /** grouped circuits */
  grupo?: Valor;
}

interface LinhaBitola {
  bitola: number;
  /** corrected capacity, A */
  imax: number;
  ok: boolean;
}

export interface ResultadoFio {
  iCorrigida: number;
  ft: number;
  fg: number;
  tabela: LinhaBitola[];
  recomendada: LinhaBitola | null;
  pendencias: string[];
  fonte: string;
}

/** The smallest section that carries a current, with the whole table of sections. */
export function dimensionarFio(o: PedidoFio): ResultadoFio | null {
  const { metodo = 'B1', isolacao = 'pvc', material = 'cobre' } = o;
  const I = positivo(o.I);
  if (I === null) return null;
  const pendencias: string[] = [];
  const solo = metodo === 'D';
  const temp = numero(o.temp) ?? Number.NaN;
  if (fatorTemperatura(temp, isolacao, solo) === null) pendencias.push('Temperatura fora da tabela de correção');
  const ft = fatorSeguro(temp, isolacao, solo);
  let fg = fatorAgrupamento(o.grupo);
  if (solo && circuitosAgrupados(o.grupo) > 1) {
    pendencias.push('Método D com circuitos agrupados: o fator depende da distância entre dutos e não foi aplicado');
    fg = 1;
  }
  if (material === 'aluminio') {
    pendencias.push(
      'A NBR 5410 restringe o uso de alumínio conforme o tipo de instalação e a seção mínima: confira antes de usar',
    );
  }
  const tabela = SECOES.flatMap((s) => {
    const cap = capacidade(metodo, o.carregados === 3 ? 3 : 2, s, material, isolacao);
    if (cap === null) return [];
    const imax = corrigir(cap, ft, fg);
    return [{ bitola: Number(s), imax, ok: imax >= I }];
  });
  return {
    iCorrigida: I / (ft * fg),
    ft,
    fg,
    tabela,
    recomendada: tabela.find((l) => l.ok) ?? null,
    pendencias,
    fonte:
      'NBR 5410:2004 tabelas 36, 37, 40 e 42, pelo Guia Prysmian Rev. 9. Cálculo de apoio, sem validação profissional.',
  };
}

export interface PedidoQueda {
  V: Valor;
  /** m */
  L: Valor;
  /** section, mm² */
  S: Valor;
  /** 3 for three-phase; anything else is single- or two-phase */
  fases?: number;
  /** missing or empty counts as 1 */
  fp?: Valor;
  /** current, A, or else the power `P`, W */
  I?: Valor;
  P?: Valor;
  material?: string;
  isolacao?: string;
}

interface SemResistencia {
  semDados: true;
  I: number;
  texto: string;
}

interface ResultadoQueda {
  semDados?: undefined;
  I: number;
  dV: number;
  pct: number;
  vFinal: number;
  fp: number;
  ok: boolean;
  status: 'ok' | 'reprovado';
  texto: string;
  fonte: string;
}

/** The voltage drop of one circuit, judged by the limit of a final circuit. */
export function quedaTensao(o: PedidoQueda): ResultadoQueda | SemResistencia | null {
  const { material = 'cobre', isolacao = 'pvc' } = o;
  const V = positivo(o.V);
  const L = positivo(o.L);
  const S = positivo(o.S);
  const fp = vazio(o.fp) ? 1 : fracao(o.fp);
  if (V === null || L === null || S === null || fp === null) return null;
  const trifasico = o.fases === 3;
  const P = positivo(o.P);
  const I = positivo(o.I) ?? (P === null ? null : P / (V * fp * (trifasico ? Math.sqrt(3) : 1)));
  if (I === null) return null;
  const resultado = queda(I, L, S, V, trifasico ? 3 : 2, fp, material, isolacao);
  if (!resultado) {
    return { semDados: true, I, texto: `Sem resistência tabelada para ${comVirgula(S)} mm² de ${material}` };
  }
  const { dV, pct } = resultado;
  const { terminal, total } = LIMITE_QUEDA;
  const ok = pct <= terminal;
  return {
    I,
    dV,
    pct,
    vFinal: V - dV,
    fp,
    ok,
    status: ok ? 'ok' : 'reprovado',
    texto: `${fixo(pct)}% ${ok ? 'dentro de' : 'acima de'} ${terminal}% no circuito terminal; o total desde a entrega não deve passar de ${total}%`,
    fonte:
      'ΔV = k·I·L·(R·cos φ + X·sen φ). Limites da NBR 5410:2004 pelo Guia Prysmian Rev. 9. Cálculo de apoio, sem validação profissional.',
  };
}
