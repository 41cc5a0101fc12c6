// What a technical view may be, what it shows, and whether it fits a sheet. The model is measured in centimetres.

import type { Vista } from '@/engenharia/desenho';
import { arestas, cruz, dist, noAnel, type Poligono, sub } from '@/engenharia/geometria/poligono';
import { escAtributo } from '@/ui/documentos/documento';
import { medidas } from './papel';
import { caixa, recortarCaixa } from './recorte3d';

export type Categoria = NonNullable<Vista['categorias']>[number];
type Registro = { tipo?: string | null; sub?: string | null } | null | undefined;
/** A view as it may come from a form or from another program. */
type VistaProposta = Partial<Omit<Vista, 'tipo' | 'template'>> & {
  tipo?: string;
  template?: string;
  anotacoes?: unknown;
};
type Extensao = { larguraCm?: number; alturaCm?: number; escala?: number };

const tipos: readonly Vista['tipo'][] = ['planta', 'teto', 'corte', 'fachada', 'interna'];

/** `corte` is the height of the cutting plane. */
const templates: Record<Vista['template'], { nome: string; categorias: Categoria[]; corte: number }> = {
  arquitetura: { nome: 'Arquitetura', categorias: ['arquitetura', 'moveis'], corte: 120 },
  eletrica: { nome: 'Elétrica', categorias: ['arquitetura', 'eletrica'], corte: 120 },
  cftv: { nome: 'CFTV e rede', categorias: ['arquitetura', 'cftv'], corte: 120 },
  teto: { nome: 'Teto refletido', categorias: ['arquitetura', 'eletrica', 'cftv'], corte: 230 },
};

/**
 * A set of `unknown` lets `has` be asked about a null or missing type, which is simply not found.
 */
const nomes = (lista: string) => new Set<unknown>(lista.split(' '));
const SIMBOLOS_DE_CFTV = nomes(
  'dados telefone tv telefone_piso tv_piso central_cftv central_ca sensor_alarme comando_alarme bateria_alarme interfone',
);
const ELETRICOS = nomes(
  'tomada interruptor lampada quadro motor ponto_forca simbolo_instalacao caixa_passagem entrada_servico placa_solar inversor microinversor',
);
const DE_CFTV = nomes('camera sensor central sirene ap roteador switch rack nvr dvr fechadura controle_acesso');

/** The room under a view for its title line, in millimetres. */
export const LINHA_DO_TITULO = 12;

/**
 * `Number.isFinite` converts nothing, so a numeric string fails just as a missing value does.
 */
const finitos = (...valores: unknown[]) => valores.every(Number.isFinite);
/**
 * Both ends are allowed; NaN fails, as every comparison with it is false.
 */
const entre = (v: unknown, minimo: number, maximo: number) => typeof v === 'number' && v >= minimo && v <= maximo;

const crop = (c: Vista['crop'] | null) => !!c && finitos(c.x0, c.y0, c.x1, c.y1) && c.x1 > c.x0 && c.y1 > c.y0;

/**
 * The three heights may be equal, but the depth must be present, from 0 to 10,000.
 */
const faixaValida = (f: Vista['faixa']) =>
  !!f &&
  finitos(f.fundo, f.corte, f.topo) &&
  f.fundo <= f.corte &&
  f.corte <= f.topo &&
  entre(f.profundidade, 0, 10_000);

const linhaValida = ({ a, b }: VistaProposta) =>
  !!a && !!b && finitos(a.x, a.y, b.x, b.y) && dist([a.x, a.y], [b.x, b.y]) >= 5;

/** What is wrong with the view; null when nothing is. */
function validar(v: VistaProposta | null | undefined) {
  // The first failure is the one reported. This line also turns away a missing view, so the checks
  // below can read its members.
  if (!v || !tipos.some((tipo) => tipo === v.tipo) || !entre(v.escala, 1, 5000)) return 'Tipo ou escala inválida';
  // Looks at the table's own keys, so an inherited name such as `toString` is no template.
  if (!Object.keys(templates).includes(v.template ?? '')) return 'Template inválido';
  // A missing crop is accepted; only one that is present must have a positive width and height.
  if (v.crop && !crop(v.crop)) return 'Recorte inválido';
  if ((v.tipo === 'planta' || v.tipo === 'teto') && !faixaValida(v.faixa))
    return 'Faixa inválida: fundo ≤ corte ≤ topo';
  if (v.tipo === 'corte' && !linhaValida(v)) return 'Linha de corte deve ter pelo menos 5 cm';
  if (!entre(v.profundidade ?? 0, 0, 100_000)) return 'Profundidade inválida';
  if (!Array.isArray(v.anotacoes ?? [])) return 'Anotações inválidas';
  return null;
}

/** Whether the view fits, at its scale, the sheet whose sides are given in points. */
function cabe({ larguraCm = Number.NaN, alturaCm = Number.NaN, escala = 0 }: Extensao, pageW: number, pageH: number) {
  const { areaW, areaH } = medidas(pageW, pageH);
  // Missing sizes default to NaN and a missing scale to 0, so an incomplete extent does not fit.
  if (!finitos(larguraCm, alturaCm) || !(escala > 0)) return false;
  // Centimetres times 10 over the scale give millimetres on paper: 1000 cm at 1:50 take 200 mm.
  // The 0.01 absorbs rounding, and the title line comes off the height.
  return (larguraCm * 10) / escala <= areaW + 0.01 && (alturaCm * 10) / escala <= areaH - LINHA_DO_TITULO + 0.01;
}

function categoria(kind: string, elemento?: Registro): Categoria {
  if (kind !== 'equip') return 'arquitetura';
  // Must come before the electrical test, because `simbolo_instalacao` is in that list too: with
  // sub `tv` it is `cftv`, with a sub not listed it falls through to `eletrica`.
  if (elemento?.tipo === 'simbolo_instalacao' && SIMBOLOS_DE_CFTV.has(elemento.sub)) return 'cftv';
  if (ELETRICOS.has(elemento?.tipo)) return 'eletrica';
  return DE_CFTV.has(elemento?.tipo) ? 'cftv' : 'moveis';
}

/** Whether the view shows the element. */
function aceitar(
  vista: Pick<Vista, 'tipo' | 'template' | 'categorias' | 'ocultos'>,
  { kind, uid }: { kind: string; uid: string },
  elemento?: Registro,
) {
  if (kind === 'forro' && vista.tipo === 'planta') return false;
  // The view's own list replaces the template's even when empty, and then no element is shown.
  const categorias = Array.isArray(vista.categorias) ? vista.categorias : templates[vista.template].categorias;
  return categorias.includes(categoria(kind, elemento)) && !vista.ocultos?.includes(uid);
}

/** The sides of a closed outline, with straight runs as one side. */
function lados(contorno: Poligono) {
  // A copy, since the points are removed in place below and the caller's outline must stay whole.
  const pontos = [...contorno];
  // An outline that repeats its first point at the end would otherwise yield a side of no length.
  if (pontos.length > 1 && dist(noAnel(pontos, 0), noAnel(pontos, -1)) <= 0.01) pontos.pop();
  // Drops one point a pass, because each removal gives its neighbours new directions to test. In
  // (0,0), (50,0), (100,0), (100,80), (0,80) the point (50,0) has a cross product of 0 and goes,
  // leaving four sides. A triangle is never reduced further.
  while (pontos.length > 3) {
    const reto = pontos.findIndex(
      (p, i) => Math.abs(cruz(sub(p, noAnel(pontos, i - 1)), sub(noAnel(pontos, i + 1), p))) < 0.1,
    );
    if (reto < 0) break;
    pontos.splice(reto, 1);
  }
  return arestas(pontos).map(([a, b]) => ({ a: { x: a[0], y: a[1] }, b: { x: b[0], y: b[1] } }));
}

export const DocumentacaoH = {
  tipos,
  templates,
  esc: escAtributo,
  crop,
  validar,
  areaFolha: medidas,
  cabe,
  categoria,
  aceitar,
  lados,
  caixa,
  recortarCaixa,
};
