import type { Alerta, Estado } from '@/engenharia/motores/alertas';
import type { Entrada, Grupos, LinhaDemanda, Perfil } from '@/engenharia/motores/perfis/perfil';
import type { Equipamento } from '@/engenharia/motores/projeto';
import type { ResultadoSolar } from '@/engenharia/motores/solar/resultado';
import type { Regra } from './fontes';
import type { LimiteQueda } from './tabelas';

export type Fase = 'R' | 'S' | 'T';
/** W on each phase */
export type CargaFase = Record<Fase, number>;

/** One circuit of a board. Currents in A, sections as text in mm², drops in %. */
export interface LinhaCircuito {
  id: string;
  desc: string;
  /** Its wiring scheme, a key of `LIGACOES`, under the name that stored drawings have for it. */
  brovela: string;
  metodo: string;
  material: string;
  isolacao: string;
  temp: number;
  /** grouped circuits */
  nAg: number;
  curva: string;
  curvaPresumida: boolean;
  secN: string | null;
  secPE: string;
  V: number;
  /** power → number of points */
  luz: Record<string, number>;
  tom: Record<string, number>;
  P: number;
  S: number;
  fp: number;
  fct: number;
  fca: number;
  /** design current, and the same over the correction factors */
  I: number;
  In2: number;
  sec: string;
  /** corrected capacity of `sec` */
  Ic: number;
  icc: number;
  /** breaker */
  In: number | null;
  /** m */
  L: number | null;
  /** `L` comes from the drawing, without conduits */
  estimado: boolean;
  dVp: number | null;
  polos: number;
  /** no breaker or no section serves; also without load */
  semDim: boolean;
  alertas: Alerta[];
  quadro: string;
  /** "R", "S+T"… */
  fases: string;
  pf: CargaFase;
  /** drop from the origin of the installation */
  dVt: number | null;
  estado: Estado;
  ok: boolean;
  aviso: string;
}

/** A circuit before its board knows where it is fed from. */
export type LinhaDimensionada = Omit<LinhaCircuito, 'fases' | 'pf' | 'dVt' | 'estado' | 'ok' | 'aviso'>;

export interface Alimentador {
  brovela: string;
  I: number;
  In: number | null;
  sec: string;
  secN: string;
  secPE: string;
  L: number;
  estimado: boolean;
  /** % */
  dV: number;
  polos: number;
  semDim: boolean;
  /** demand carried, VA and W */
  S: number;
  P: number;
  /** least section of the internal branch, when it rules */
  secMinRamal: number | null;
  desde: string;
}

export interface Protecoes {
  dr: { polos: number; In: number; mA: 30 } | null;
  dps: { n: number; V: number | null; kA: 8; informado: boolean } | null;
  icc: number;
}

/** A modular device of the board, in mounting order. */
export type Modulo =
  | { tipo: 'geral' | 'dr'; polos: number; In: number | null; rot: string }
  | { tipo: 'dps'; polos: 1; rot: string; V: number | null }
  | { tipo: 'circ'; polos: number; In: number | null; rot: string; curva: string };

/** A board with its own circuits and their demand. */
export interface QuadroCarregado {
  uid: string;
  nome: string;
  e: Equipamento;
  andar: number;
  /** stands in for the board that nobody drew */
  virtual?: true;
  linhas: LinhaDimensionada[];
  demCats: LinhaDemanda[];
  /** installed W, and its demand in W and VA */
  total: number;
  demandaPropria: number;
  demandaPropriaS: number;
  grupos: Grupos;
  avisosDemanda: Alerta[];
  /** distinct powers of lamps and of sockets */
  colsLuz: number[];
  colsTom: number[];
}

export interface QuadroResultado extends Omit<QuadroCarregado, 'linhas'> {
  linhas: LinhaCircuito[];
  cargaFase: CargaFase;
  pai: string | null;
  /** only on a board of a feeding cycle */
  aviso?: string;
  /** with the boards fed from here, W and VA */
  demanda: number;
  demandaS: number;
  alim: Alimentador | null;
  /** drop of the feeders from the origin, % */
  dVacima: number | null;
  alertas: Alerta[];
  geralIn: number | null;
  prot: Protecoes;
  /** kA */
  iccPresumida: number | null;
  modulos: Modulo[];
  tamanhoQuadro: number;
  estado: Estado;
}

export interface EntradaServico {
  brovela: string;
  I: number;
  In: number | null;
  sec: string;
  semDim: boolean;
  criterio: 'interno' | 'perfil';
  faixa?: string;
  fonte?: string;
}

export interface QuadroGeral {
  nome: string;
  quadros: { nome: string; P: number; D: number; alim: Alimentador | null }[];
  total: number;
  demanda: number;
  entrada: EntradaServico;
}

/** The calculation of a whole installation. Read-only: parts of it are shared constants or the project's records. */
export interface ResultadoEletrico {
  quadros: QuadroResultado[];
  geral: QuadroGeral | null;
  fn: number;
  ff: number;
  temp: number;
  icc: number;
  fct: number;
  isolacao: string;
  estadoGeral: Estado;
  /** circuits in each state */
  resumo: Record<Estado, number>;
  alertasGerais: Alerta[];
  semCircuito: { n: number; P: number };
  redePresumida: boolean;
  normativo: 'nao_verificado';
  versaoMotor: string;
  pendencias: string[];
  aterramento: string;
  iccOrigem: number | null;
  fasesEntrada: number | null;
  perfil: Pick<Perfil, 'id' | 'nome' | 'revisao' | 'vigencia' | 'fonte'> | null;
  entradaPerfil: Entrada | null;
  limiteQueda: Readonly<LimiteQueda>;
  cargaInstalada: number;
  demandaTotal: { P: number; S: number };
  notasNormativas: string[];
  regras: Regra[];
  rotEstado: Readonly<Record<Estado, string>>;
  solar: ResultadoSolar | { ativo: false };
}
