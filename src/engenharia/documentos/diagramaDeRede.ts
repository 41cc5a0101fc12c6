// The network as trees: every device hangs under the nearest hub above it. CSS pixels.
import { soma } from '@/engenharia/motores/numeros';
import type { LigacaoDeRede, NoDeRede } from './entrada';
import { icone } from './marcacao';
import { traco } from './svg';

/**
 * A device as a node. `vizinhos` keeps every link from both its ends, `pai` and `filhos` only the
 * links chosen for the trees, and `cor` belongs to the link up to `pai`. `x` and `y` are the
 * top-left corner of the box before scaling.
 */
type Ramo = NoDeRede & {
  nivel: number;
  vizinhos: { ramo: Ramo; cor?: string }[];
  filhos: Ramo[];
  pai?: Ramo;
  cor?: string;
  x: number;
  y: number;
};

const LARGURA = 128;
const ALTURA = 42;
const ENTRE_IRMAOS = 14;
/**
 * From the top of one level to the top of the next: 84 less a box of 42 leaves 42 for the
 * connector.
 */
const PASSO = 84;
const ENTRE_ARVORES = 42;
/**
 * A hub of a type not listed here ranks 1, and a device that is no hub ranks 0.
 */
const NIVEL: Record<string, number> = { dvr: 2, nvr: 2, servidor: 3 };

const CAIXA =
  'display:flex;align-items:center;gap:6px;box-sizing:border-box;border-radius:6px;font-size:9px;font-weight:800';
const LEGENDA = 'font-size:9.5px;font-weight:700;color:#64748b';

/**
 * Picks for each device the linked neighbour of the lowest level above its own; on a tie the
 * earlier link wins. A camera linked to a hub of level 1 and to an `nvr` of level 2 hangs under
 * the first. Levels must rise strictly towards the parent: this rules out cycles, on which
 * `posicionar` would recurse without end. A link between equals makes neither a parent.
 */
function floresta(nodes: readonly NoDeRede[], edges: readonly LigacaoDeRede[]) {
  const ramos = nodes.map(
    (no): Ramo => ({ ...no, nivel: no.hub ? (NIVEL[no.tipo ?? ''] ?? 1) : 0, vizinhos: [], filhos: [], x: 0, y: 0 }),
  );
  const porUid = new Map(ramos.map((ramo) => [ramo.uid, ramo]));
  for (const { de, para, cor } of edges) {
    const [a, b] = [porUid.get(de), porUid.get(para)];
    // A link to a device that is not among the nodes is dropped.
    if (!a || !b) continue;
    a.vizinhos.push({ ramo: b, cor });
    b.vizinhos.push({ ramo: a, cor });
  }
  for (const ramo of ramos) {
    const [acima] = ramo.vizinhos.filter((v) => v.ramo.nivel > ramo.nivel).sort((a, b) => a.ramo.nivel - b.ramo.nivel);
    ramo.pai = acima?.ramo;
    ramo.cor = acima?.cor;
    ramo.pai?.filhos.push(ramo);
  }
  return ramos;
}

/** Places a tree from its left edge, and gives its right edge. */
function posicionar(ramo: Ramo, esquerda: number, y: number): number {
  // Children go first, since a parent is centred over them. Two leaves from 0 get x 0 and 142, so
  // their parent gets 71 and the right edge is 128 + 14 + 128 = 270.
  let livre = esquerda;
  for (const filho of ramo.filhos) livre = posicionar(filho, livre, y + PASSO) + ENTRE_IRMAOS;
  ramo.x = ramo.filhos.length ? soma(ramo.filhos, ({ x }) => x) / ramo.filhos.length : esquerda;
  ramo.y = y;
  return Math.max(esquerda + LARGURA, livre - ENTRE_IRMAOS);
}

/**
 * Runs from the bottom centre of the parent to the top centre of the child and turns halfway:
 * between tops at 0 and 84 it crosses at 63. A root has no connector.
 */
function conector({ pai, x, y, cor }: Ramo) {
  if (!pai) return '';
  const d = `M${pai.x + LARGURA / 2},${pai.y + ALTURA}V${(pai.y + ALTURA + y) / 2}H${x + LARGURA / 2}V${y}`;
  return traco(d, cor || '#94a3b8', 2, { 'stroke-linecap': 'square' });
}

function caixaDoRamo({ x, y, hub, icone: src, nome }: Ramo, esc: (texto: string) => string) {
  const cores = hub ? 'background:#0f172a;color:#fff' : 'background:#fff;color:#0f172a;border:1.5px solid #cbd5e1';
  return (
    `<div style="position:absolute;left:${x}px;top:${y}px;width:${LARGURA}px;height:${ALTURA}px;padding:0 8px;${CAIXA};${cores}">` +
    `<span style="display:flex;flex:none${hub ? ';filter:brightness(0) invert(1)' : ''}">${icone(src, 17)}</span>` +
    `<span style="overflow:hidden;text-overflow:ellipsis;white-space:nowrap">${esc(nome)}</span></div>`
  );
}

/**
 * Needs at least one linked device, which the caller checks. Roots are placed side by side, and
 * the gap after the last tree is taken off the width.
 */
function arvoresHtml(ligados: Ramo[], esc: (texto: string) => string, disponivel: number) {
  let livre = 0;
  for (const raiz of ligados.filter(({ pai }) => !pai)) livre = posicionar(raiz, livre, 0) + ENTRE_ARVORES;
  const [W, H] = [livre - ENTRE_ARVORES, Math.max(...ligados.map(({ y }) => y)) + PASSO + ALTURA];
  // Only shrinks: a width of 1000 in 700 gives 0.7. A CSS transform leaves the layout size alone,
  // so the wrapper's height is multiplied by the scale as well.
  const escala = Math.min(1, disponivel / W);
  // Out of the flow, so that the unscaled layer does not widen the printed page.
  return (
    `<div style="position:relative;overflow:hidden;height:${H * escala}px;break-inside:avoid">` +
    `<div style="position:absolute;width:${W}px;height:${H}px;transform:scale(${escala});transform-origin:0 0">` +
    `<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}">${ligados.map(conector).join('')}</svg>` +
    `${ligados.map((ramo) => caixaDoRamo(ramo, esc)).join('')}</div></div>`
  );
}

function soltosHtml(soltos: Ramo[], esc: (texto: string) => string) {
  const caixas = soltos.map(
    ({ icone: src, nome }) =>
      `<div style="${CAIXA};padding:6px 8px;border:1px dashed #94a3b8">${icone(src, 16)}${esc(nome)}</div>`,
  );
  return (
    `<div style="${LEGENDA};text-transform:uppercase;margin:6px 0;break-after:avoid">Equipamentos sem rede associada</div>` +
    `<div style="display:flex;flex-wrap:wrap;gap:6px">${caixas.join('')}</div>`
  );
}

export function buildDiagramaUnifilarHtml(
  nodes: readonly NoDeRede[],
  edges: readonly LigacaoDeRede[],
  esc: (texto: string) => string,
  disponivel: number,
) {
  if (!nodes.length) return '';
  const ramos = floresta(nodes, edges);
  // Valid only after `floresta` has set the parents. A device whose links all join equals counts
  // as loose.
  const ligado = ({ pai, filhos }: Ramo) => !!pai || filhos.length > 0;
  const ligados = ramos.filter(ligado);
  const soltos = ramos.filter((ramo) => !ligado(ramo));
  return [
    `<div style="${LEGENDA};margin-bottom:10px;break-after:avoid">Cores das linhas seguem a legenda de cabos acima · desenho não representado em escala</div>`,
    ligados.length ? arvoresHtml(ligados, esc, disponivel) : '',
    soltos.length ? soltosHtml(soltos, esc) : '',
  ].join('');
}
