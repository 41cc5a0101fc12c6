import type { Alerta } from '@/engenharia/motores/alertas';
import type { Valor } from '@/engenharia/motores/numeros';
import type { UnidadeConsumidora } from '@/engenharia/motores/projeto';
import { buscar, congelar } from '@/engenharia/motores/tabelas';

/** Demand groups, in the order of the demand lines. */
export const GRUPOS = congelar({
  a: 'Iluminação e tomadas',
  b1: 'Chuveiros, torneiras e cafeteiras elétricas',
  b2: 'Aquecedores de água',
  b3: 'Fornos, fogões e grill',
  b4: 'Lavadoras, secadoras e ferro elétrico',
  b5: 'Demais aparelhos',
  c: 'Condicionadores de ar',
  d: 'Motores',
  x: 'Aparelhos sem grupo definido',
});
export type Grupo = keyof typeof GRUPOS;

const GRUPO_DA_FORCA: Readonly<Record<string, Grupo>> = congelar({
  chuveiro: 'b1',
  forno: 'b3',
  microondas: 'b5',
  ar: 'c',
  trifasico: 'd',
});

/** The demand group of a drawn point; the user's own choice wins. */
export function grupoDoPonto(e: { grupoDemanda?: string | null; tipo?: string; sub?: string | null }): Grupo {
  if (e.grupoDemanda && buscar(GRUPOS, e.grupoDemanda)) return e.grupoDemanda as Grupo;
  if (e.tipo === 'motor') return 'd';
  return e.tipo === 'ponto_forca' ? (buscar(GRUPO_DA_FORCA, e.sub) ?? 'x') : 'a';
}

export interface Motor {
  cv: number | null;
  tri: boolean;
}

export interface CargaGrupo {
  /** W */
  P: number;
  n: number;
  /** group "d" only: one per motor */
  itens?: readonly Motor[];
}
export type Grupos = Partial<Record<Grupo, CargaGrupo>>;

export interface LinhaDemanda {
  cat: string;
  nome: string;
  /** installed W, points, demand factor, demand W, power factor, demand VA */
  P: number;
  n: number;
  fd: number;
  D: number;
  fp: number;
  S: number;
  fonte: string;
}

export interface Demanda {
  linhas: LinhaDemanda[];
  P: number;
  S: number;
  avisos: Alerta[];
}

export interface PedidoEntrada {
  /** installed load, W */
  ciW: number;
  /** probable demand, VA */
  sVA?: number | null;
  fn: number;
  ff: number;
  /** fewest phases that the circuits need */
  fases?: number;
  /** phases proposed by the designer; 0 for none */
  proposta?: number;
}

export interface FaixaEntrada {
  faixa: string;
  tipo: string;
  /** kW of installed load or kVA of probable demand */
  ate: number;
  fios: number;
  fases: number;
  In: number;
  sec: string;
  terra?: { condutor: number; hastes: number; pe: number };
}

interface RespostaEntrada {
  tabela: string;
  avisos: Alerta[];
  /** chosen by probable demand, not by installed load */
  porDemanda?: boolean;
  proposta?: true;
}

type EntradaComFaixa = FaixaEntrada & RespostaEntrada & { fora?: undefined; fonte: string };
type EntradaFora = RespostaEntrada & {
  fora: true;
  fases: number | null;
  In: null;
  sec: null;
};
export type Entrada = EntradaComFaixa | EntradaFora;

export interface Enquadramento {
  classe: '' | 'micro10' | 'micro75' | 'mini';
  texto: string;
  foraDoEscopo: boolean;
}

export interface Documento {
  id: string;
  doc: string;
  origem: 'gerado' | 'usuario' | 'externo';
  ok: boolean;
}

/** What the document list reads of the photovoltaic result. */
export interface GeracaoDocumentada {
  alertas: readonly Alerta[];
  ca: readonly unknown[];
  modulosQtd: number;
  enquadramento: Enquadramento | null;
  situacaoImg: string;
  dadosUc: UnidadeConsumidora;
}

/** Document id → true when the user recorded it as ready. */
export type Marcados = Readonly<Record<string, boolean>>;

/** One standard in one revision. Never changed in place: a new revision is a new profile. */
export interface Perfil {
  id: string;
  nome: string;
  revisao: string;
  vigencia: string;
  fonte: string;
  limiteQuedaTotal?: { pct: number; fonte: string };
  secaoMinimaRamalInterno?: boolean;
  limiteMotorDireto?: (tipo: string) => number | null;
  gd?: {
    norma: string;
    enquadrar(kW: Valor): Enquadramento;
    checklist(solar: GeracaoDocumentada, eletrico: unknown, folha: unknown, marcados?: Marcados | null): Documento[];
  };
  demanda(grupos: Grupos, opcoes?: { uso?: string }): Demanda;
  entrada(pedido: PedidoEntrada): Entrada;
}
