import type { Valor } from './numeros';

/** What the engines read of a 2D project. The project itself holds more. */
export interface Projeto {
  eletrica?: Readonly<Record<string, unknown>> | null;
  andares: readonly Andar[];
  /** circuit id → its settings */
  circuitos?: Readonly<Record<string, AjustesCircuito>> | null;
  solar?: AjustesSolar | null;
}

export interface Andar {
  equipamentos?: readonly Equipamento[] | null;
  condutos?: readonly Conduto[] | null;
}

/** A drawn symbol: board, lamp, socket, motor, solar module… Positions are in centimetres. */
export interface Equipamento {
  uid?: string;
  tipo?: string;
  sub?: string | null;
  x?: number;
  y?: number;
  nome?: string | null;
  nomeTipo?: string | null;
  circuito?: Valor;
  potencia?: Valor;
  qtdLampadas?: Valor;
  fp?: Valor;
  tensaoV?: Valor;
  cv?: Valor;
  grupoDemanda?: string | null;
  /** boards: uid of the board that feeds this one */
  alimentadoPor?: string | null;
  /** boards: false refuses the residual-current device */
  dr?: boolean | null;
  /** boards: false refuses the surge protective devices */
  dps?: boolean | null;
  oculto?: boolean | null;
  inversorId?: string | null;
  /** inverters: length of the AC circuit, m */
  caL?: Valor;
  moduloId?: string | null;
  stringId?: Valor;
  microUid?: string | null;
}

export interface Conduto {
  ancA?: string | null;
  ancB?: string | null;
}

export interface AjustesCircuito {
  quadro?: string | null;
  brovela?: string | null;
  metodo?: string | null;
  isolacao?: string | null;
  material?: string | null;
  temp?: Valor;
  curva?: string | null;
  tensao?: Valor;
  agrup?: Valor;
  desc?: string | null;
  neutroReduzido?: boolean | null;
}

export interface Fio {
  /** "fase", "neutro", "terra", "retorno" or "alim" */
  t: string;
  /** circuit id */
  c?: Valor;
  /** marked section of a phase wire, mm² */
  s?: Valor;
}

/** How the drawing answers the electrical engine. */
export interface Ambiente {
  ehSimboloNBR(tipo: string | undefined, sub: string | null | undefined): boolean;
  comprimentoConduto(conduto: Conduto): number;
  fiosParaCalculo(conduto: Conduto): readonly Fio[];
  pontasConduto?: ((conduto: Conduto) => readonly [string, string] | null | undefined) | null;
}

export interface ModeloModulo {
  id?: string;
  fabricante?: string | null;
  modelo?: string | null;
  wp?: Valor;
  voc?: Valor;
  isc?: Valor;
  vmp?: Valor;
  imp?: Valor;
  betaVoc?: Valor;
  betaVmp?: Valor;
  alfaIsc?: Valor;
  noct?: Valor;
  datasheet?: string | null;
}

export interface ModeloInversor {
  id?: string;
  fabricante?: string | null;
  modelo?: string | null;
  tipo?: string | null;
  pCA?: Valor;
  vCA?: Valor;
  fasesCA?: Valor;
  iMaxCA?: Valor;
  vMaxCC?: Valor;
  vPartida?: Valor;
  mpptMin?: Valor;
  mpptMax?: Valor;
  nMppt?: Valor;
  entradasPorMppt?: Valor;
  iMaxMppt?: Valor;
  iscMaxMppt?: Valor;
  entradas?: Valor;
  iMaxEntrada?: Valor;
  wpMax?: Valor;
  datasheet?: string | null;
  inmetro?: string | null;
}

export interface StringSolar {
  id?: string;
  inversor?: string | null;
  mppt?: Valor;
  L?: Valor;
}

export interface UnidadeConsumidora {
  fases?: Valor;
  disjuntor?: Valor;
  numero?: Valor;
  tipoEdificacao?: string | null;
  fuso?: Valor;
  e?: Valor;
  n?: Valor;
  modalidade?: string | null;
  distanciaRede?: Valor;
  ladoRede?: string | null;
}

export interface AjustesSolar {
  modulos?: readonly ModeloModulo[] | null;
  inversores?: readonly ModeloInversor[] | null;
  strings?: readonly StringSolar[] | null;
  tMin?: Valor;
  tMax?: Valor;
  uc?: UnidadeConsumidora | null;
  caboCC?: { sec?: Valor; iz?: Valor; fator?: Valor } | null;
  hsp?: Valor;
  hspFonte?: string | null;
  perdasPct?: Valor;
  fatorOrientacao?: Valor;
  sombreamentoPct?: Valor;
  seccionadorCC?: string | null;
  dpsCC?: string | null;
  dpsCA?: string | null;
  situacaoImg?: string | null;
  consumoMedio?: Valor;
  inclinacao?: Valor;
  orientacao?: string | null;
  estrutura?: string | null;
}
