import type { Alerta, Estado } from '@/engenharia/motores/alertas';
import type { ResultadoEletrico } from '@/engenharia/motores/eletrico/resultado';
import type { Enquadramento } from '@/engenharia/motores/perfis/perfil';
import type { ModeloInversor, ModeloModulo, UnidadeConsumidora } from '@/engenharia/motores/projeto';

/** What the photovoltaic engine reads of the electrical result. */
export type BaseEletrica = Pick<
  ResultadoEletrico,
  'fn' | 'ff' | 'temp' | 'isolacao' | 'entradaPerfil' | 'fasesEntrada' | 'perfil' | 'aterramento' | 'limiteQueda'
>;

/** A string of modules. Values stay null while the module's data do not suffice. */
export interface StringResultado {
  id: string;
  /** modules */
  n: number;
  /** uid of the drawn inverter */
  inversor: string | null;
  mppt: number | null;
  /** DC cable one way, m */
  L: number | null;
  modulo: string | null;
  isc: number | null;
  imp: number | null;
  vocSTC: number | null;
  vocFrio: number | null;
  vmpFrio: number | null;
  tCelula: number | null;
  vmpQuente: number | null;
  iscQuente: number | null;
  /** drop in the DC cable, V and % */
  dV: number | null;
  dVpct: number | null;
  /** design current of the DC cable, A */
  iCalculo: number | null;
  alertas: Alerta[];
}

/** The strings that share one MPPT input. */
export interface GrupoMppt {
  inversor: string;
  mppt: number;
  nomeInv: string;
  strings: StringResultado[];
  imp: number;
  isc: number;
  alertas: Alerta[];
}

export interface MicroResultado {
  uid: string;
  nome: string;
  n: number;
  vocFrio: number | null;
  alertas: Alerta[];
}

/** The AC circuit of an inverter; only the first three fields without a complete model. */
export interface CircuitoCA {
  uid: string;
  nome: string;
  alertas: Alerta[];
  V?: number;
  /** 0 when the voltage fits no network voltage */
  fasesRede?: 0 | 1 | 2 | 3;
  P?: number;
  I?: number;
  iPresumida?: boolean;
  In?: number | null;
  sec?: string;
  secPE?: string;
  Iz?: number;
  semDim?: boolean;
  L?: number;
  Lestimado?: boolean;
  dV?: number;
}

export interface Geracao {
  kWhMes: number;
  kWhAno: number;
  fatorOrientacao: number | null;
  sombreamentoPct: number;
  perdasPct: number;
  hsp: number;
  fonte: string;
}

export interface ConsumidorResultado {
  fases: number | null;
  /** main breaker, A, and where it comes from */
  disjuntor: number | null;
  fonte: string | null;
  /** power made available, kW */
  pd: number | null;
}

export interface Material {
  nome: string;
  qtd: number;
  un: 'un' | 'm';
}

export interface ResultadoSolar {
  ativo: true;
  estado: Estado;
  alertas: Alerta[];
  pendencias: string[];
  modulosQtd: number;
  /** module model id → drawn modules */
  porModelo: Record<string, number>;
  /** nothing while a drawn module has no model */
  kWp: number | null;
  kWCA: number;
  razao: number | null;
  strings: StringResultado[];
  mppts: GrupoMppt[];
  micros: MicroResultado[];
  ca: CircuitoCA[];
  cabo: { sec: number | null; iz: number | null; fator: number | null };
  geracao: Geracao | null;
  protecoes: { dsvExigido: false; dsvTexto: string; seccionadorCC: string; dpsCC: string; dpsCA: string };
  enquadramento: Enquadramento | null;
  uc: ConsumidorResultado;
  tMin: number | null;
  tMax: number | null;
  modulos: readonly ModeloModulo[];
  inversores: readonly ModeloInversor[];
  materiais: Material[];
  situacaoImg: string;
  dadosUc: UnidadeConsumidora;
  consumoMedio: number | null;
  inclinacao: number | null;
  orientacao: string;
  estrutura: string;
  inversoresDesenhados: { uid: string; nome: string; id: string }[];
}
