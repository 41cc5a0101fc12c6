/** The lines and block insertions of a DXF file, in its own units and with its y upwards. */
import type { Ponto } from '@/engenharia/desenho';
import { caixaDe, cantos, direcao, girar, lances, pontosDoArco, segmento, somar } from '../modelo/plano';

/**
 * The groups keep the file's order and repetitions, which `polilinha` needs: the same codes come
 * back for each vertex.
 */
type Entidade = { tipo: string; grupos: [codigo: number, valor: string][] };
type LinhaDoDxf = { camada: string; a: Ponto; b: Ponto };
type InsercaoDoDxf = { nome: string; pontos: Ponto[] };

export interface Dxf {
  linhas: LinhaDoDxf[];
  insercoes: InsercaoDoDxf[];
  /** centimetres in one of its units */
  unidade: number;
}

/**
 * The first group with the code counts, and a missing one gives an empty text. Older files write
 * accents as escapes: `\U+00E3` becomes ã.
 */
const texto = ({ grupos }: Entidade, codigo: number) =>
  (grupos.find(([c]) => c === codigo)?.[1] ?? '').replace(/\\U\+([\da-f]{4})/gi, (_, hex) =>
    String.fromCharCode(Number.parseInt(hex, 16)),
  );
/**
 * Missing, unreadable and zero all give `padrao`, so a scale of 0 is taken as 1.
 */
const numero = (e: Entidade, codigo: number, padrao = 0) => Number(texto(e, codigo)) || padrao;
const ponto = (e: Entidade, codigo = 10): Ponto => ({ x: numero(e, codigo), y: numero(e, codigo + 10) });

/** The entities by section. A polyline takes in the groups of its vertices, as a light one has them. */
function secoesDe(conteudo: string) {
  const linhas = conteudo.split(/\r\n|\r|\n/);
  const secoes = new Map<string, Entidade[]>();
  let secao: Entidade[] = [];
  let [atual, emVertice]: [Entidade | undefined, boolean] = [undefined, false];
  // Codes and values alternate line by line, hence the steps of two; a lone last line is left out.
  for (let i = 0; i + 1 < linhas.length; i += 2) {
    const codigo = Number(linhas[i]);
    const valor = (linhas[i + 1] ?? '').trim();
    if (codigo === 0) {
      // A VERTEX opens no entity, so its groups fall to the POLYLINE before it. Of those, only 10,
      // 20 and 42 are kept, and from the polyline's head everything but these; a vertex's 70 would
      // otherwise pass for the closing flag.
      emVertice = valor === 'VERTEX';
      if (emVertice) continue;
      if (valor === 'SECTION') secao = [];
      atual = { tipo: valor, grupos: [] };
      secao.push(atual);
    } else if (atual?.tipo !== 'POLYLINE' || emVertice === [10, 20, 42].includes(codigo)) {
      // A section's name is the first group after its start. The list is stored under it while
      // still being filled, with the SECTION entity first, and that one gathers the variables of
      // the header.
      if (atual?.tipo === 'SECTION' && atual.grupos.length === 0) secoes.set(valor, secao);
      atual?.grupos.push([codigo, valor]);
    }
  }
  return secoes;
}

/** Mirroring in CAD often leaves an entity seen from below. */
const doAvesso = (e: Entidade) => e.tipo !== 'LINE' && numero(e, 230, 1) < 0;
/**
 * Seen from below, x runs the other way. A LINE is exempt because its points are stored in world
 * coordinates.
 */
const noMundo = (e: Entidade, pontos: Ponto[]) => (doAvesso(e) ? pontos.map(({ x, y }) => ({ x: -x, y })) : pontos);

function polilinha(e: Entidade): Ponto[] {
  const vertices: (Ponto & { bojo: number })[] = [];
  for (const [codigo, valor] of e.grupos) {
    const ultimo = vertices.at(-1);
    const n = Number(valor) || 0;
    if (codigo === 10) vertices.push({ x: n, y: 0, bojo: 0 });
    else if (ultimo && codigo === 20) ultimo.y = n;
    else if (ultimo && codigo === 42) ultimo.bojo = n;
  }
  // The lowest bit of 70 marks a closed line, so an odd value adds the stretch from the last
  // vertex to the first.
  const trechos = lances(vertices, numero(e, 70) % 2 === 1).flatMap(([a, b], i) => {
    // The bulge is the tangent of a quarter of the arc's angle: 1 gives 4 × 45° = 180°. The arc's
    // own ends are cut off, since the vertices already supply them.
    const bojo = vertices[i]?.bojo ?? 0;
    // On a chord of a known length, since the file's unit may be a metre.
    const arco = bojo
      ? pontosDoArco({ ...segmento({ x: 0, y: 0 }, { x: 100, y: 0 }), curva: 4 * Math.atan(bojo) }).slice(1, -1)
      : [];
    // Turns and scales the arc from its chord of 100 onto the real one: from 0,0 to 2,0, `dx` is
    // 0.02 and x 50 lands at 1.
    const [dx, dy] = [(b.x - a.x) / 100, (b.y - a.y) / 100];
    return [...arco.map(({ x, y }) => ({ x: a.x + x * dx - y * dy, y: a.y + x * dy + y * dx })), b];
  });
  return [...vertices.slice(0, 1), ...trechos];
}

function arco(e: Entidade): Ponto[] {
  const inicio = numero(e, 50);
  // Brings the sweep above 0 and up to 360: from 350 to 10 is 20, not −340. Equal angles, or a
  // circle that has none, give a full turn.
  const volta = (((numero(e, 51) - inicio) % 360) + 360) % 360 || 360;
  return Array.from({ length: 9 }, (_, i) => somar(ponto(e), direcao(inicio + (volta * i) / 8), numero(e, 40)));
}

/**
 * Other kinds give no points, so loose arcs and texts never become lines.
 */
function tracoDe(e: Entidade): Ponto[] {
  if (e.tipo === 'LINE') return [ponto(e), ponto(e, 11)];
  return e.tipo === 'LWPOLYLINE' || e.tipo === 'POLYLINE' ? noMundo(e, polilinha(e)) : [];
}

/**
 * Keyed by the header's code for the unit; a code not listed counts as undeclared.
 */
const CM_POR_UNIDADE: Record<string, number> = { 1: 2.54, 2: 30.48, 4: 0.1, 5: 1, 6: 100 };

/** What the header says, unless no building has that size: templates often keep a unit that nobody drew in. */
function unidadeDe(cabecalho: Entidade | undefined, linhas: LinhaDoDxf[]) {
  const grupos = cabecalho?.grupos ?? [];
  const posicao = grupos.findIndex(([, valor]) => valor === '$INSUNITS');
  const declarada = posicao < 0 ? undefined : CM_POR_UNIDADE[grupos[posicao + 1]?.[1] ?? ''];
  const { x0, y0, x1, y1 } = caixaDe(linhas.flatMap(({ a, b }) => [a, b]));
  const lado = Math.max(x1 - x0, y1 - y0);
  // The declared unit stands if the longer side comes to between 1.5 and 500 m. Otherwise the size
  // decides: 12 is read as metres, 1200 as centimetres and 12000 as millimetres.
  if (declarada && lado * declarada >= 150 && lado * declarada <= 50_000) return declarada;
  return lado < 150 ? 100 : lado < 4000 ? 1 : 0.1;
}

const MAIS_FUNDO = 4;

export function lerDxf(conteudo: string): Dxf {
  const secoes = secoesDe(conteudo);
  const blocos = new Map<string, { base: Ponto; entidades: Entidade[] }>();
  let entidades: Entidade[] = [];
  // Each BLOCK starts a fresh list that the map already holds, so the entities that follow land in
  // it. What comes before the first block goes to a list nobody reads.
  for (const e of secoes.get('BLOCKS') ?? []) {
    if (e.tipo === 'BLOCK') {
      entidades = [];
      blocos.set(texto(e, 2), { base: ponto(e), entidades });
    } else entidades.push(e);
  }

  // Block name to the corners of its box in the block's own coordinates, so a block inserted many
  // times is measured once.
  const medidos = new Map<string, Ponto[]>();
  /** The corners of the box of what a block draws, placed as the insertion says. */
  function inserido(e: Entidade, nivel: number): Ponto[] {
    const nome = texto(e, 2);
    const bloco = blocos.get(nome);
    if (!bloco || nivel > MAIS_FUNDO) return [];
    if (!medidos.has(nome)) {
      // The empty entry must come before the parts are visited: a block that contains itself finds
      // it and adds no points, instead of recursing.
      medidos.set(nome, []);
      const pontos = bloco.entidades.flatMap((parte) => {
        if (parte.tipo === 'INSERT') return inserido(parte, nivel + 1);
        return parte.tipo === 'ARC' || parte.tipo === 'CIRCLE' ? noMundo(parte, arco(parte)) : tracoDe(parte);
      });
      if (pontos.length > 0) medidos.set(nome, cantos(caixaDe(pontos)));
    }
    const origem = ponto(e);
    const sx = numero(e, 41, 1);
    const sy = numero(e, 42, 1);
    // The order matters: off the base point, scaled, moved to the insertion, then turned around
    // it. With base 10, scale 2 and insertion at 100, x 90 goes to 260.
    const levar = ({ x, y }: Ponto) =>
      girar(somar(origem, { x: (x - bloco.base.x) * sx, y: (y - bloco.base.y) * sy }), origem, numero(e, 50));
    return noMundo(e, (medidos.get(nome) ?? []).map(levar));
  }

  // Code 67 with 1 marks what belongs to the paper layout, not to the model.
  const doModelo = (secoes.get('ENTITIES') ?? []).filter((e) => numero(e, 67) !== 1);
  const linhas = doModelo.flatMap((e) => lances(tracoDe(e)).map(([a, b]) => ({ camada: texto(e, 8) || '0', a, b })));
  const insercoes = doModelo
    .filter(({ tipo }) => tipo === 'INSERT')
    .map((e) => ({
      nome: texto(e, 2),
      pontos: inserido(e, 0),
    }));
  // Insertions whose block is unknown or draws nothing measurable are dropped, and the unit is
  // judged by the loose lines alone.
  return {
    linhas,
    insercoes: insercoes.filter(({ pontos }) => pontos.length > 0),
    unidade: unidadeDe(secoes.get('HEADER')?.[0], linhas),
  };
}
