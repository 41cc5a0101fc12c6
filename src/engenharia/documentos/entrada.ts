import type { Folha } from '@/engenharia/desenho';
import type { ResultadoEletrico } from '@/engenharia/motores/eletrico/resultado';
import type { Fio } from '@/engenharia/motores/projeto';

/** A titled piece of markup. `mm` is its estimated height on a sheet; a `largo` one takes the sheet's whole width. */
export interface Bloco {
  titulo: string;
  html: string;
  mm: number;
  largo?: boolean;
}

/** `cor` is a phase's colour, `r` a switch return's label. */
export type Condutor = Fio & { cor?: string; r?: string };
export type EletricaDoPdf = ResultadoEletrico & { fiacaoNumerada?: { n: number | string; cond: Condutor[] }[] };

/** A rendered view, which gets a sheet of its own. */
export interface PaginaDeDesenho {
  nome: string;
  img: string;
  escala?: number;
  /** its extent in the model */
  larguraCm?: number;
  alturaCm?: number;
  /** It must be drawn at its exact scale. */
  estritaH?: boolean;
  /** It composes several views. */
  compostaJ?: boolean;
  tituloH?: string;
}

export interface FolhaDoPdf extends Folha {
  /** With any, the document is a set of technical sheets. */
  paginas?: PaginaDeDesenho[];
  /** of the pages that name none */
  escala?: number;
}

export type LinhaDeMaterial = { qtd: number; nome: string; un: string };
/** m² and m */
export type LinhaDeArea = { andar?: string; nome: string; area: number; perimetro: number; piso?: string };
export type TabelaExtra = [titulo: string, colunas: string[], linhas: (string | number | null)[][]];
/** `nums` mark the equipment on the plan. */
export type LegendaDeEquipamento = { nums: number[]; icone: string; nome: string };
/** With `fiacao` it explains the conductor marks. */
export type LegendaDeCabo = { nome: string; cor: string; dash?: number[]; fiacao?: boolean; semPrefixo?: boolean };
/** Other devices connect to a `hub`. */
export type NoDeRede = { uid: string; nome: string; icone?: string; hub?: boolean; tipo?: string };
export type LigacaoDeRede = { de: string; para: string; cor?: string };

/** What a project's PDF is made of. Pictures are data addresses. */
export interface EntradaDoPdf {
  nome?: string;
  clienteNome?: string | null;
  /** the plan of the flowing report */
  img?: string;
  rows?: LinhaDeMaterial[];
  legendaEquip?: LegendaDeEquipamento[];
  legendaCabos?: LegendaDeCabo[];
  diagramaUnifilar?: { nodes?: NoDeRede[]; edges?: LigacaoDeRede[] };
  /** as `PdfProjeto.fotosHtml` gives it */
  fotosHtml?: string;
  /** points */
  pageW?: number;
  pageH?: number;
  eletrica?: EletricaDoPdf | null;
  folha?: FolhaDoPdf | null;
  areas?: LinhaDeArea[];
  tabelas?: TabelaExtra[] | null;
  /** as `MemorialEletrico` gives them */
  memoriais?: { descritivo?: string; calculo?: string } | null;
  /** the status banner */
  documento?: { texto?: string } | null;
  blocosExtras?: Bloco[];
}
