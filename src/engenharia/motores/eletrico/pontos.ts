import { fracao, malInformado, positivo, type Valor, vazio } from '@/engenharia/motores/numeros';
import type { AjustesCircuito, Equipamento } from '@/engenharia/motores/projeto';
import { buscar, congelar } from '@/engenharia/motores/tabelas';
import { LIGACAO_PADRAO } from './tabelas';

/** Presumed power of a dedicated power point by subtype, W. */
const POT_PADRAO_FORCA: Readonly<Record<string, number>> = congelar({
  chuveiro: 5400,
  ar: 1500,
  forno: 2000,
  microondas: 1500,
  carro: 7400,
  outro: 1000,
  outro220: 1000,
  trifasico: 3000,
});

const terminaEm = (e: Equipamento, fim: string) => e.sub?.endsWith(fim) ?? false;
const ehForca = (e: Equipamento, ...subs: string[]) => e.tipo === 'ponto_forca' && subs.includes(e.sub ?? '');

/** Sockets, and switches that come with one. */
export const temTomada = (e: Equipamento) => e.tipo === 'tomada' || (e.tipo === 'interruptor' && terminaEm(e, '_t'));

/** Whether a demand factor, or a power factor, can be used. */
export const fdValido = (v: unknown) => fracao(v) !== null;

/** Typed power ("60W", "1,5") in W: nothing when not typed, not-a-number when it is no power. */
export function numPotencia(v: Valor): number | null {
  if (vazio(v)) return null;
  return positivo(typeof v === 'string' ? v.replace(/\s*w$/i, '') : v) ?? Number.NaN;
}

function potenciaPresumida(e: Equipamento): number {
  if (e.tipo === 'ponto_forca') return buscar(POT_PADRAO_FORCA, e.sub) ?? 1000;
  if (e.tipo === 'motor') return 750;
  if (e.tipo === 'tomada' && terminaEm(e, '_dupla')) return 200;
  return e.tipo === 'lampada' || temTomada(e) ? 100 : 0;
}

export function potPonto(e: Equipamento): number {
  const digitada = numPotencia(e.potencia);
  if (digitada === null) return potenciaPresumida(e);
  if (Number.isNaN(digitada)) return 0;
  return e.tipo === 'lampada' ? digitada * (positivo(e.qtdLampadas) ?? 1) : digitada;
}

export interface Leitura {
  w: number;
  /** why the point adds no load */
  erro?: string;
  presumida?: boolean;
  semDado?: boolean;
}

/** What a point adds to its circuit. An invalid point never adds load. */
export function leituraPonto(e: Equipamento): Leitura {
  const digitada = numPotencia(e.potencia);
  if (Number.isNaN(digitada)) return { w: 0, erro: 'potência inválida' };
  if (e.tipo === 'lampada' && malInformado(e.qtdLampadas)) return { w: 0, erro: 'quantidade de lâmpadas inválida' };
  if (!vazio(e.fp) && !fdValido(e.fp)) return { w: 0, erro: 'fator de potência inválido' };
  if (malInformado(e.tensaoV)) return { w: 0, erro: 'tensão do equipamento inválida' };
  if (malInformado(e.cv)) return { w: 0, erro: 'potência em CV inválida' };
  const w = potPonto(e);
  return {
    w,
    presumida: digitada === null && w > 0,
    semDado: digitada === null && w === 0 && e.tipo !== 'interruptor',
  };
}

export function fpPonto(e: Equipamento): number {
  const digitado = fracao(e.fp);
  if (digitado !== null) return digitado;
  if (e.tipo === 'motor' || ehForca(e, 'trifasico')) return 0.8;
  return ehForca(e, 'chuveiro', 'forno') ? 1 : 0.92;
}

/** What the point needs: three phases, phase to phase, phase to neutral, or nothing in particular. */
export function tensaoPonto(e: Equipamento): 'tri' | 'ff' | 'fn' | '' {
  if (ehForca(e, 'trifasico')) return 'tri';
  if (e.tipo === 'tomada' && terminaEm(e, '_220')) return 'ff';
  if (ehForca(e, 'outro220', 'chuveiro', 'forno', 'carro')) return 'ff';
  return e.tipo === 'lampada' || temTomada(e) ? 'fn' : '';
}

/** Networks from this phase-to-neutral voltage on feed every single-phase load phase to neutral. */
export const FN_ALTA = 200;

/** What a load that does not run on phase to neutral of a low network gets, V. */
export const tensaoDeForca = ({ fn, ff }: { fn: number; ff: number }) => (fn < FN_ALTA ? ff : fn);

interface NecessidadeCircuito {
  tri?: boolean;
  motor?: boolean;
  P: number;
  /** subtype of the last dedicated power point, false for none */
  forca?: string | false;
  v220?: boolean;
  /** has lamps or ordinary sockets, which more voltage would burn */
  v127?: boolean;
}

/** The circuit's wiring scheme: its own setting, or what its points need. */
export function ligacaoDoCircuito(c: NecessidadeCircuito, cfg: AjustesCircuito | null | undefined, fn: number): string {
  if (cfg?.brovela) return cfg.brovela;
  if (c.tri) return 'F+F+F+T';
  const pedeDuasFases =
    c.motor || (c.P >= 2500 && !c.v127) || ['chuveiro', 'forno', 'carro'].includes(c.forca || '') || c.v220 === true;
  return fn < FN_ALTA && pedeDuasFases ? 'F+F+T' : LIGACAO_PADRAO;
}
