/**
 * The drawing of a project, as `projetos_2d.dados` holds it. Centimetres, y downwards; angles in degrees, clockwise on
 * the screen. Nothing that an engine computes is stored. Other programs write drawings too: members that are not
 * named here must survive every change.
 */
import type * as Motor from './motores/projeto';

export interface Ponto {
  x: number;
  y: number;
}

/** Every drawn thing keeps its `uid` for life: photos and equipment records hang on it. */
export interface Elemento {
  uid: string;
  nome?: string | null;
  oculto?: boolean | null;
  travado?: boolean | null;
}

export interface Segmento {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
}

/** A centre line, straight or bent. */
export interface Arco extends Segmento {
  /** Sweep from end 1 to end 2 in radians, positive clockwise on the screen; absent or 0 is straight. */
  curva?: number;
}

export interface Parede extends Elemento, Arco {
  /** thickness; 15 when 0 or missing */
  esp?: number;
  cerca?: boolean;
  /** the floor's height when missing */
  altura?: number;
  cor?: string;
}

/** A door or a window. */
export interface Abertura extends Elemento {
  /** the wall's `uid` */
  parede: string;
  /** its centre along the wall, 0 at end 1 and 1 at end 2 */
  pos: number;
  largura: number;
  /** A door swings to the wall's left (−dy, dx); with `flip`, to its right. */
  flip?: boolean;
  /** The hinge is on the side of end 1; with `inverter`, of end 2. */
  inverter?: boolean;
  modelo?: 'giro' | 'dupla' | 'correr' | 'vao';
  altura?: number;
  /** windows: height of the sill */
  peitoril?: number;
}

/** Names the room that the walls enclose around its point. */
export interface Comodo extends Elemento, Ponto {
  /** floor finish */
  piso?: string;
}

/** A link to the catalogue: the server's id, or the local one while the item has none. */
export interface VinculoCatalogo {
  id_item?: number | null;
  id_item_local?: number | null;
  produto_nome?: string | null;
}

export interface Equipamento extends Motor.Equipamento, Elemento, VinculoCatalogo {
  uid: string;
  tipo: string;
  x: number;
  y: number;
  /** At 0 it faces down the screen (+y), with its back to a wall above it. */
  rot?: number;
  /** height above the floor */
  z?: number;
  /** what is drawn at its true size: across, and from back to front */
  largura?: number;
  profundidade?: number;
  obs?: string;
  /** cameras: horizontal pixels, viewing angle, infrared range in metres, tilt below the horizon */
  pixels?: number;
  angulo?: number;
  alcanceIV?: number;
  inclinacao?: number;
  compressao?: string;
  fps?: number;
  /** recorders and switches */
  canais?: number;
}

/** A course of two points or more. An end that is anchored to an equipment's `uid` follows that equipment. */
export interface Percurso extends Elemento {
  pontos: Ponto[];
  ancA?: string | null;
  ancB?: string | null;
  /** metres that the plan does not show, such as rises and drops */
  extra?: number;
}

export interface Cabo extends Percurso {
  tipo: string;
}

export interface Conduto extends Percurso, Motor.Conduto {
  tipo?: string;
  /** nominal diameter, mm */
  diametro?: number;
  /** where it runs */
  local?: 'teto' | 'parede' | 'piso';
  fios?: Motor.Fio[];
}

export interface Escada extends Elemento, Ponto {
  tipo?: 'reta' | 'L' | 'U' | 'leque' | 'caracol';
  lado?: 'esquerda' | 'direita';
  ang?: number;
  largura?: number;
  altura?: number;
  piso?: number;
  divisao?: number;
  vao?: number;
  raio?: number;
  voltas?: number;
  cortarPiso?: boolean;
}

export interface Telhado extends Elemento {
  contorno: [number, number][];
  /** one for each edge of the outline */
  tipos: { kind: 'pitch' | 'gable' | 'none'; pitch?: number; overhang?: number }[];
  cor?: string;
}

export interface Eixo extends Elemento, Segmento {
  rotulo: string;
}

/** The ceiling of the room around its point. */
export interface Forro extends Elemento, Ponto {
  altura?: number;
  material?: string;
  /** spacing of its grid; none when 0 or missing */
  px?: number;
  py?: number;
}

export interface Bancada extends Elemento, Arco {
  profundidade?: number;
  altura?: number;
  cor?: string;
}

export interface Cota extends Elemento, Segmento {
  /** how far to the left (−dy, dx) of the measured segment the line stands */
  afast?: number;
}

export interface Texto extends Elemento, Ponto {
  texto: string;
  /** height of the letters */
  tamanho?: number;
  rot?: number;
  cor?: string;
}

export interface ListasDoAndar {
  paredes: Parede[];
  portas: Abertura[];
  janelas: Abertura[];
  comodos: Comodo[];
  equipamentos: Equipamento[];
  cabos: Cabo[];
  condutos: Conduto[];
  escadas: Escada[];
  telhados: Telhado[];
  eixos: Eixo[];
  forros: Forro[];
  bancadas: Bancada[];
  cotas: Cota[];
  textos: Texto[];
}
export type NomeDeLista = keyof ListasDoAndar;

export interface Andar extends ListasDoAndar {
  uid: string;
  nome: string;
  /** from the floor to the ceiling */
  altura: number;
}

type CampoDoCarimbo =
  | 'empresa'
  | 'proprietario'
  | 'projeto'
  | 'endereco'
  | 'fase'
  | 'disciplina'
  | 'codigo'
  | 'tipoDocumento'
  | 'responsavel'
  | 'tituloProfissional'
  | 'registro'
  | 'autor'
  | 'verificador'
  | 'aprovador'
  | 'unidadeDocumento'
  | 'emissao'
  | 'arquivo'
  | 'notas'
  | 'aprovacoes';

/** What the title block of the technical sheets says. */
export interface Folha extends Partial<Record<CampoDoCarimbo, string>> {
  /** The last one is the current revision. */
  revisoes?: { n: string; data: string; desc: string }[];
}

/** A plan, section or elevation that the project's sheets show. */
export interface Vista extends Elemento {
  tipo: 'planta' | 'teto' | 'corte' | 'fachada' | 'interna';
  /** the floor's `uid` */
  andar?: string;
  /** 1:`escala` */
  escala: number;
  template: 'arquitetura' | 'eletrica' | 'cftv' | 'teto';
  crop?: { x0: number; y0: number; x1: number; y1: number };
  faixa?: { fundo: number; corte: number; topo: number; profundidade: number };
  a?: Ponto;
  b?: Ponto;
  profundidade?: number;
  categorias?: ('arquitetura' | 'moveis' | 'eletrica' | 'cftv')[];
  ocultos?: string[];
}

export interface AjustesDeCota {
  unidade?: 'm' | 'cm' | 'mm';
  casas?: number;
  terminal?: 'traco' | 'seta' | 'ponto';
  /** Walls and cables show their lengths by themselves. */
  paredes?: boolean;
  cabos?: boolean;
  semUnidade?: boolean;
}

/** A drawing as the editor holds it: with a floor at least, and every list of each floor. */
export interface Desenho extends Motor.Projeto {
  v: number;
  /** 2 once the links to the catalogue are in today's form */
  refCatalogo?: number;
  andares: Andar[];
  eletrica?: Record<string, unknown> | null;
  circuitos?: Record<string, Motor.AjustesCircuito> | null;
  /** slack of cables and conduits, % */
  folga?: number;
  /** days of recording that the disks must hold */
  diasRetencao?: number;
  folha?: Folha;
  vistas?: Vista[];
  /** the professional's own text of a section, and the automatic text that it replaced */
  memorial?: { secoes?: Record<string, { texto: string; base: string }> };
  /** material key → its product; an empty record refuses the company's default product */
  materiais?: Record<string, VinculoCatalogo>;
  /** where north lies, from the top of the screen */
  norte?: number;
  ajustesCota?: AjustesDeCota;
  /** the documents that the distributor asks for, by id: true once the user has one ready */
  protocolo?: Record<string, boolean>;
}

/** A drawing as it is stored: a new one is `{ v: 1 }`, and an older one keeps its equipment at the root. */
export interface DesenhoGuardado extends Partial<Omit<Desenho, 'andares'>> {
  andares?: Partial<Andar>[];
  equipamentos?: Equipamento[];
}
