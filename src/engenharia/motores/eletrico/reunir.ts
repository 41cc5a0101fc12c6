import { numero } from '@/engenharia/motores/numeros';
import { type Grupos, grupoDoPonto } from '@/engenharia/motores/perfis/perfil';
import type { Ambiente, Equipamento, Projeto } from '@/engenharia/motores/projeto';
import { buscar } from '@/engenharia/motores/tabelas';
import type { Config } from './config';
import { type Categoria, catPonto } from './demanda';
import { FN_ALTA, fpPonto, leituraPonto, temTomada, tensaoDeForca, tensaoPonto } from './pontos';
import { distancia, type PontoQuadro, quadros, type Trecho } from './trajeto';

/** What the points of one circuit add up to on one board. */
export interface Circuito {
  id: string;
  pts: { e: Equipamento; andar: number }[];
  cats: Partial<Record<Categoria, { P: number; S: number; n: number }>>;
  /** power → number of points */
  luz: Record<string, number>;
  tom: Record<string, number>;
  P: number;
  S: number;
  /** has a motor or a three-phase point */
  motor: boolean;
  /** subtype of the last dedicated power point, false for none */
  forca: string | false;
  erros: string[];
  presumidos: number;
  semDado: number;
  /** its settings name a board that is gone */
  quadroAusente: boolean;
  /** the nearest of several boards was taken */
  quadroPerto: boolean;
  tri: boolean;
  v220: boolean;
  v127: boolean;
  /** voltages that its points ask for */
  vPede: Set<number>;
}

export interface QuadroDesenhado {
  uid: string;
  nome: string;
  e: Equipamento;
  andar: number;
  virtual?: true;
  circuitos: Map<string, Circuito>;
  grupos: Grupos;
}

export interface Desenho {
  quadros: QuadroDesenhado[];
  medicao: PontoQuadro | null;
  /** points left out for want of a circuit */
  semCircuito: { n: number; P: number };
}

const FORA_DOS_CIRCUITOS = new Set(['quadro', 'entrada_servico', 'placa_solar', 'inversor', 'microinversor']);
const PONTOS = new Set(['tomada', 'interruptor', 'lampada', 'ponto_forca', 'motor']);

function quadrosDesenhados(st: Projeto): Pick<Desenho, 'quadros' | 'medicao'> {
  const todos = quadros(st);
  const distribuicao = todos
    .filter(({ e }) => e.sub !== 'medicao')
    .map(
      ({ e, andar }): QuadroDesenhado => ({
        uid: e.uid ?? '',
        nome: e.nome || 'QD',
        e,
        andar,
        circuitos: new Map(),
        grupos: {},
      }),
    );
  if (distribuicao.length === 0) {
    const e = { uid: '_qd', nome: 'QD1', x: 0, y: 0 };
    distribuicao.push({ uid: e.uid, nome: e.nome, e, andar: 0, virtual: true, circuitos: new Map(), grupos: {} });
  }
  return { quadros: distribuicao, medicao: todos.find(({ e }) => e.sub === 'medicao') ?? null };
}

/** A board on the point's own floor always wins over one on another floor. */
function maisPerto(lista: readonly QuadroDesenhado[], e: Equipamento, andar: number): QuadroDesenhado {
  const custo = (q: QuadroDesenhado) => (q.andar === andar ? 0 : 100_000) + (q.virtual ? 0 : distancia(q.e, e));
  return lista.reduce((melhor, q) => (custo(q) < custo(melhor) ? q : melhor));
}

const circuitoVazio = (id: string, quadroAusente: boolean, quadroPerto: boolean): Circuito => ({
  id,
  pts: [],
  cats: {},
  luz: {},
  tom: {},
  P: 0,
  S: 0,
  motor: false,
  forca: false,
  erros: [],
  presumidos: 0,
  semDado: 0,
  quadroAusente,
  quadroPerto,
  tri: false,
  v220: false,
  v127: false,
  vPede: new Set(),
});

const contar = (contagem: Record<string, number>, w: number) => {
  contagem[w] = (contagem[w] ?? 0) + 1;
};

function somarGrupo(grupos: Grupos, e: Equipamento, w: number) {
  const grupo = grupoDoPonto(e);
  const { P, n, itens = [] } = grupos[grupo] ?? { P: 0, n: 0 };
  const motor = { cv: numero(e.cv), tri: tensaoPonto(e) === 'tri' };
  grupos[grupo] = { P: P + w, n: n + 1, ...(grupo === 'd' && { itens: [...itens, motor] }) };
}

function somarTensao(c: Circuito, e: Equipamento, CE: Config) {
  const pede = tensaoPonto(e);
  if (pede === 'tri') {
    c.tri = true;
    c.motor = true;
  }
  const tensao = numero(e.tensaoV) ?? (pede === 'ff' ? tensaoDeForca(CE) : null);
  if (tensao !== null) c.vPede.add(tensao);
  const duasFases = pede === 'ff' || (CE.fn < FN_ALTA && (tensao ?? 0) >= 200);
  if (duasFases) c.v220 = true;
  // Unless its own voltage was typed, an ordinary socket is no 220 V one.
  else if (pede === 'fn') c.v127 = true;
}

function somarPonto(c: Circuito, grupos: Grupos, e: Equipamento, andar: number, CE: Config) {
  c.pts.push({ e, andar });
  const { w, erro, presumida, semDado } = leituraPonto(e);
  if (erro) {
    c.erros.push(`${e.nome || e.nomeTipo || e.tipo}: ${erro}`);
    return;
  }
  const va = w / fpPonto(e);
  if (presumida) c.presumidos += 1;
  if (semDado) c.semDado += 1;
  c.P += w;
  c.S += va;
  const categoria = catPonto(e);
  const { P, S, n } = c.cats[categoria] ?? { P: 0, S: 0, n: 0 };
  c.cats[categoria] = { P: P + w, S: S + va, n: n + 1 };
  if (w > 0) somarGrupo(grupos, e, w);
  if (e.tipo === 'lampada') contar(c.luz, w);
  if (temTomada(e)) contar(c.tom, w);
  if (e.tipo === 'motor') c.motor = true;
  if (e.tipo === 'ponto_forca') c.forca = e.sub ?? '';
  somarTensao(c, e, CE);
}

/** Puts every drawn point into a circuit of a distribution board. */
export function reunirCircuitos(st: Projeto, amb: Ambiente, CE: Config): Desenho {
  const { quadros: lista, medicao } = quadrosDesenhados(st);
  const semCircuito = { n: 0, P: 0 };
  for (const [andar, piso] of st.andares.entries()) {
    for (const e of piso.equipamentos ?? []) {
      if (FORA_DOS_CIRCUITOS.has(e.tipo ?? '')) continue;
      const id = String(e.circuito ?? '').trim();
      if (!id) {
        const { w } = leituraPonto(e);
        if (w > 0 && PONTOS.has(e.tipo ?? '') && amb.ehSimboloNBR(e.tipo, e.sub)) {
          semCircuito.n += 1;
          semCircuito.P += w;
        }
        continue;
      }
      const uid = buscar(st.circuitos, id)?.quadro;
      const escolhido = uid ? lista.find((q) => q.uid === uid) : undefined;
      const quadro = escolhido ?? maisPerto(lista, e, andar);
      let circuito = quadro.circuitos.get(id);
      if (!circuito) {
        circuito = circuitoVazio(id, Boolean(uid) && !escolhido, !uid && lista.length > 1);
        quadro.circuitos.set(id, circuito);
      }
      somarPonto(circuito, quadro.grupos, e, andar, CE);
    }
  }
  return { quadros: lista, medicao, semCircuito };
}

/** What the conduits tell about one circuit over the whole drawing. */
export interface Fiacao {
  /** sum of its conduits, m */
  comp: number;
  /** largest marked phase section, mm² */
  secM: number;
  /** most circuits that share one of its conduits */
  agrup: number;
  trechos: Trecho[];
}

export function lerCondutos(st: Projeto, amb: Ambiente): Map<string, Fiacao> {
  const fiacao = new Map<string, Fiacao>();
  for (const conduto of st.andares.flatMap((piso) => piso.condutos ?? [])) {
    const L = amb.comprimentoConduto(conduto);
    const pontas = amb.pontasConduto?.(conduto);
    const marcadas = new Map<string, number>();
    for (const fio of amb.fiosParaCalculo(conduto)) {
      const id = String(fio.c ?? '').trim();
      if (fio.t === 'alim' || !id) continue;
      const secao = fio.t === 'fase' ? Number.parseFloat(String(fio.s)) || 0 : 0;
      marcadas.set(id, Math.max(marcadas.get(id) ?? 0, secao));
    }
    for (const [id, secao] of marcadas) {
      const f = fiacao.get(id) ?? { comp: 0, secM: 0, agrup: 1, trechos: [] };
      f.comp += L;
      f.secM = Math.max(f.secM, secao);
      f.agrup = Math.max(f.agrup, marcadas.size);
      if (pontas) f.trechos.push({ a: pontas[0], b: pontas[1], L });
      fiacao.set(id, f);
    }
  }
  return fiacao;
}

/** Circuits in the order of their leading number, then of the id as text. */
export function emOrdem(circuitos: Iterable<Circuito>): Circuito[] {
  const posicao = (c: Circuito) => Number.parseFloat(c.id) || 0;
  return [...circuitos].sort((a, b) => posicao(a) - posicao(b) || (a.id < b.id ? -1 : 1));
}
