/** Each list of a floor registers how its elements are painted, picked, moved and edited. The rest is common. */
import type { Andar, NomeDeLista, Ponto } from '@/engenharia/desenho';
import { caixaDe, dentro, distanciaDaLinha, oMenor } from '../modelo/plano';
import { type Camada, exibicao } from '../nucleo/exibicao';
import { type Alvo, achar, type ElementoDe } from '../nucleo/selecao';
import type { Cena } from '../planta/cena';
import type { Filho } from '../ui/dom';

/** A grip on the selected element. */
export interface Alca<E> {
  p: Ponto;
  /** A smaller one, which makes a new corner or bends. */
  secundaria?: boolean;
  /** Called on the element as it was when the drag began, with the finger's place. */
  arrastar(e: E, p: Ponto, andar: Andar): void;
}

/** A button of the quick bar, with an icon or else its text. */
interface AcaoRapida {
  texto: string;
  icone?: string;
  fazer(): void;
}

export interface TipoDeElemento<L extends NomeDeLista = NomeDeLista, E = ElementoDe<L>> {
  lista: L;
  /** of all of them, in the model tree */
  titulo: string;
  icone: string;
  /** Painted from the lowest to the highest: rooms 10, cones 20, walls 40, cables 60, equipment 70, notes 90. */
  ordem: number;
  rotulo(e: E, andar: Andar): string;
  camada(e: E): Camada;
  /** Gets those that are to be seen. */
  pintar(cena: Cena, elementos: E[]): void;
  /** A part of it that lies under other kinds. */
  porBaixo?: { ordem: number; pintar(cena: Cena, elementos: E[]): void };
  /** Its shape, for framing, picking and the mark of the selection. `px` is centimetres per point of the screen. */
  contorno(e: E, andar: Andar, px: number): Ponto[];
  /** A line, an outline that is picked at its edge, or an area that is picked inside too. */
  forma: 'linha' | 'borda' | 'area';
  /** A finger drags it without selecting it first. */
  solto?(e: E): boolean;
  /** Takes each of its points through `levar`, and turns it by `giro` degrees. Without this it cannot be turned or moved. */
  transformar?(e: E, levar: (p: Ponto) => Ponto, giro: number, andar: Andar): void;
  /** Takes the place of the common move when it is dragged alone. */
  arrastar?(e: E, deslocamento: Ponto, andar: Andar): void;
  alcas?(e: E, andar: Andar, px: number): Alca<E>[];
  /** Paints what helps while it is the only one selected. */
  realcar?(cena: Cena, e: E): void;
  acoes?(e: E, andar: Andar): AcaoRapida[];
  propriedades(e: E, andar: Andar): Filho;
}

const registrados = new Map<NomeDeLista, unknown>();

export function registrarTipo<L extends NomeDeLista>(tipo: TipoDeElemento<L>) {
  registrados.set(tipo.lista, tipo);
}

export const tipos = () => [...registrados.values()] as TipoDeElemento[];
export const elementosDe = (andar: Andar, lista: NomeDeLista) => andar[lista] as ElementoDe<NomeDeLista>[];

export interface Achado extends Alvo {
  tipo: TipoDeElemento;
  e: ElementoDe<NomeDeLista>;
}

/** The elements behind these targets, each with its kind. */
export const resolver = (andar: Andar, alvos: readonly Alvo[]): Achado[] =>
  alvos.flatMap(({ lista, uid }) => {
    const tipo = registrados.get(lista) as TipoDeElemento | undefined;
    const e = achar(andar, { lista, uid });
    return tipo && e ? [{ lista, uid, tipo, e }] : [];
  });

export const todosDoAndar = (andar: Andar): Achado[] =>
  tipos().flatMap((tipo) => elementosDe(andar, tipo.lista).map((e) => ({ lista: tipo.lista, uid: e.uid, tipo, e })));

type ComTipo = Pick<Achado, 'tipo' | 'e'>;
export const visivel = ({ tipo, e }: ComTipo) => !e.oculto && !exibicao.ocultas.has(tipo.camada(e));
export const travado = ({ tipo, e }: ComTipo) => Boolean(e.travado) || exibicao.travadas.has(tipo.camada(e));

export const caixaDos = (andar: Andar, achados: readonly Achado[], px: number) =>
  caixaDe(achados.flatMap(({ tipo, e }) => tipo.contorno(e, andar, px)));

const ALCANCE_DO_DEDO = 16;

/** What a finger at p means: the nearest thing, and of two near ones the smaller. Locked layers let it through. */
export function elementoEm(andar: Andar, p: Ponto, px: number): Achado | undefined {
  const medir = (achado: Achado) => {
    const { tipo, e } = achado;
    if (!visivel(achado) || exibicao.travadas.has(tipo.camada(e))) return Infinity;
    const contorno = tipo.contorno(e, andar, px);
    const daBorda = distanciaDaLinha(p, contorno, tipo.forma !== 'linha') / px;
    const pontos = tipo.forma === 'area' && dentro(p, contorno) ? 0 : daBorda;
    if (pontos > ALCANCE_DO_DEDO) return Infinity;
    const { x0, y0, x1, y1 } = caixaDe(contorno);
    return pontos + Math.min(10, Math.max(x1 - x0, y1 - y0) / px / 15) - tipo.ordem / 100;
  };
  return oMenor(todosDoAndar(andar), medir);
}

type Secao<L extends NomeDeLista> = (e: ElementoDe<L>, andar: Andar) => Filho;
const secoes: { lista: NomeDeLista; secao: unknown; noFim: boolean }[] = [];

/** Adds a section to the properties of a list's elements; it gives nothing for those that it does not concern. */
export function registrarSecao<L extends NomeDeLista>(lista: L, secao: Secao<L>, { noFim = false } = {}) {
  secoes.push({ lista, secao, noFim });
  secoes.sort((a, b) => Number(a.noFim) - Number(b.noFim));
}

export const secoesDe = ({ lista, e }: Achado, andar: Andar) =>
  secoes.filter((s) => s.lista === lista).map(({ secao }) => (secao as Secao<NomeDeLista>)(e, andar));
