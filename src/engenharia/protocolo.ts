/** What the editor page and the screen around it say to each other. The page has no network, database or files. */
import type { Abertura, Andar, Comodo, Desenho, NomeDeLista, Parede, Ponto } from './desenho';
import type { EntradaDoPdf, LegendaDeCabo, LegendaDeEquipamento } from './documentos/entrada';

export interface CopiaDeRecuperacao {
  formato: 1;
  /** the page that wrote it */
  token: string;
  /** the drawing as JSON, at most 15,000,000 characters */
  dados: string;
  /** checksum of the saved drawing from which the changes started */
  base?: string;
  em?: string;
}

export interface ProdutoEncontrado {
  /** null while the service does not know the item */
  id: number | null;
  id_local: number;
  nome: string;
}

/** material key → the company's default product */
export type PadroesDeMaterial = Record<string, { id_item: number | null; id_item_local: number | null; nome: string }>;

export interface LinhaDeOrcamento {
  nome: string;
  qtd: number;
  un: string;
  id_item?: number;
  id_item_local?: number;
}

export type { LegendaDeCabo, LegendaDeEquipamento };

/** What the record of an installed equipment tells of it. */
export const CAMPOS_DA_FICHA = [
  'modelo',
  'fabricante',
  'numero_serie',
  'data_instalacao',
  'garantia_ate',
  'proxima_manutencao',
  'local_instalacao',
  'observacoes',
] as const;
export type CampoDaFicha = (typeof CAMPOS_DA_FICHA)[number];

/** The record of an installed equipment. Days are YYYY-MM-DD. */
export type Ficha = { id?: number | null; equip_uid?: string | null } & Partial<Record<CampoDaFicha, string | null>>;

/** What the assistant is told of the floor that it works on. Areas are in m². */
export interface ResumoDoAndar {
  unidade: 'cm';
  andar: Andar;
  ambientes: { nome: string; contorno: (readonly [number, number])[]; centro: Ponto; area: number; areaCega: number }[];
}

/** A change to a camera; one to add has no `uid`. */
export interface SugestaoIA {
  acao: string;
  camera?: string;
  motivo?: string;
  uid?: string;
  x?: number;
  y?: number;
  rot?: number;
}

/** Creates, changes or removes one element of the current floor. */
export interface OperacaoDeDesenho {
  op: 'criar' | 'alterar' | 'remover';
  lista: NomeDeLista;
  uid?: string;
  dados?: Record<string, unknown>;
}

/** The inputs of the PDF builder that the page knows; the host adds the client's name and the photos. */
export interface PedidoDePdf extends Omit<EntradaDoPdf, 'clienteNome' | 'fotosHtml'> {
  equipInfo?: { uid: string; nome: string }[];
}

/** Page to host: the JSON text of one of these. */
export type MensagemDaPagina =
  | { tipo: 'jserror'; msg: string; line?: number; col?: number; stack: string | null }
  | { tipo: 'recuperacao'; op: 'ler'; req: number }
  | { tipo: 'recuperacao'; op: 'gravar'; req: number; registro: CopiaDeRecuperacao }
  | { tipo: 'recuperacao'; op: 'limpar'; req: number; token: string }
  | { tipo: 'save'; dados: Desenho; ver: number }
  | { tipo: 'estado'; dirty: boolean }
  | { tipo: 'snapshot'; img: string; legendaEquip: LegendaDeEquipamento[]; legendaCabos: LegendaDeCabo[] }
  | { tipo: 'prodSearch' | 'bomProdSearch'; q: string; reqId: number }
  | {
      tipo: 'salvarPadraoMaterial';
      chave: string;
      materialNome: string;
      catalogoId: number;
      catalogoIdLocal: number;
      catalogoNome: string;
    }
  | { tipo: 'fotos'; uid: string; nome: string }
  | { tipo: 'fichasListar' }
  | { tipo: 'fichaAbrir'; uid: string }
  | { tipo: 'fichaSalvar'; uid: string; dados: Ficha }
  | { tipo: 'iaPlanta' }
  | { tipo: 'otimizar'; resumo: unknown }
  | { tipo: 'ivrenaDesenho'; pedido: string; resumo: unknown }
  | { tipo: 'gerarOrcamento'; itens: LinhaDeOrcamento[] }
  | ({ tipo: 'pdf' } & PedidoDePdf)
  | { tipo: 'dxf'; nome: string; conteudo: string; ext?: 'dxf' | 'svg' | 'csv' }
  | {
      tipo: 'tecnico';
      req: number;
      metodo: 'GET' | 'POST';
      rota?: string;
      corpo?: Record<string, unknown>;
      sincronizar?: boolean;
    }
  | { tipo: 'tecnicoPacote'; numero: number }
  | { tipo: 'tecnicoAnexo' }
  | { tipo: 'imagem3d'; nome: string; img: string }
  | { tipo: 'arquivo'; nome: string; conteudo: string; mime?: string }
  | { tipo: 'need3d' };

/** Host to page: the page's global functions that injected scripts call. */
export interface ChamadasDaPagina {
  recuperacaoResposta(resposta: { op: string; req: number; registro?: CopiaDeRecuperacao | null; erro?: true }): void;
  saveOk(hora: string, ver: number | null): void;
  salvarAgora(): void;
  prodResult(reqId: number, produtos: ProdutoEncontrado[]): void;
  bomProdResult(reqId: number, produtos: ProdutoEncontrado[]): void;
  fichasResposta(resposta: { fichas?: Ficha[]; erro?: string }): void;
  fichaResposta(resposta: {
    uid: string;
    semCliente?: boolean;
    ficha?: Ficha | null;
    disponiveis?: Ficha[];
    erro?: string;
  }): void;
  fichaSalva(resposta: { uid: string; ok: boolean; pendente?: boolean; erro?: string }): void;
  applyPlantaIA(paredes: Parede[], portas: Abertura[], janelas: Abertura[], comodos: Comodo[]): void;
  aplicarOpsIvrena(ops: OperacaoDeDesenho[], resposta: string): void;
  ivrenaErro(mensagem: string): void;
  aplicarSugestaoIA(sugestao: SugestaoIA): void;
  tecnicoResposta(req: number, resposta: Record<string, unknown>): void;
  pedirVisao3D(): void;
  open3D(): void;
  draw(): void;
}
