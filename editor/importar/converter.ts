/** A DXF's lines and blocks as walls, doors and windows. */
import type { Abertura, Parede, Ponto } from '@/engenharia/desenho';
import { FerramentasBim } from '@/engenharia/geometria/ferramentasBim';
import type { Linha, OpcoesDeLinhas } from '@/engenharia/geometria/importacao';
import { unitario } from '@/engenharia/geometria/vetor';
import { semAcento } from '@/ui/textos/semAcento';
import { novoUid } from '../modelo/documento';
import {
  type Caixa,
  caixaDe,
  centroDe,
  distancia,
  doPar,
  entre,
  menos,
  naCaixa,
  produtoEscalar,
  segmento,
  somar,
  vetorial,
} from '../modelo/plano';
import type { Dxf } from './lerDxf';

export interface Opcoes {
  unidade: number;
  modo: NonNullable<OpcoesDeLinhas['modo']>;
  esp: number;
  camadas: Set<string>;
  /** block name → what it is */
  mapa: Record<string, 'porta' | 'janela' | undefined>;
}

export const camadasDe = ({ linhas }: Dxf) => [...new Set(linhas.map(({ camada }) => camada))];
export const blocosDe = ({ insercoes }: Dxf) => [...new Set(insercoes.map(({ nome }) => nome))];

/** By the names that architects give their layers and blocks. */
export function opcoesIniciais(dxf: Dxf): Opcoes {
  const deParede = camadasDe(dxf).filter((nome) => /pared|alvenaria|wall|muro/.test(semAcento(nome)));
  const tipoDe = (nome: string) =>
    /porta|door|^p\d/.test(nome) ? 'porta' : /janela|window|^j\d/.test(nome) ? 'janela' : undefined;
  return {
    unidade: dxf.unidade,
    modo: 'pares',
    esp: 15,
    camadas: new Set(deParede.length > 0 ? deParede : camadasDe(dxf)),
    mapa: Object.fromEntries(blocosDe(dxf).map((nome) => [nome, tipoDe(semAcento(nome))])),
  };
}

const MAIOR_ESPESSURA = 45;
const MAIOR_VAO = 400;
/** Shorter pairs are the jambs of an opening. */
const MENOR_PAREDE = 25;

/** A wall's face is drawn in pieces, between the walls that meet it and around its openings: this joins them. */
function emendar(linhas: [Ponto, Ponto][], aberturas: Caixa[], folga: number): Linha[] {
  const retas: { origem: Ponto; d: Ponto; trechos: [number, number][] }[] = [];
  for (const [a, b] of linhas.sort((p, q) => distancia(...q) - distancia(...p))) {
    let reta = retas.find(({ origem, d }) => [a, b].every((p) => Math.abs(vetorial(d, menos(p, origem))) < 0.5));
    if (!reta) {
      reta = { origem: a, d: unitario(menos(b, a)), trechos: [] };
      retas.push(reta);
    }
    const [de, ate] = [produtoEscalar(menos(a, reta.origem), reta.d), produtoEscalar(menos(b, reta.origem), reta.d)];
    reta.trechos.push([Math.min(de, ate), Math.max(de, ate)]);
  }
  return retas.flatMap(({ origem, d, trechos }) => {
    const em = (s: number) => somar(origem, d, s);
    const temAbertura = (de: number, ate: number) =>
      ate - de <= MAIOR_VAO &&
      aberturas.some((caixa) => {
        const meio = entre(em(de), em(ate));
        return naCaixa(meio, caixa, MAIOR_ESPESSURA) && Math.abs(produtoEscalar(menos(centroDe(caixa), meio), d)) < 25;
      });
    const inteiros: [number, number][] = [];
    for (const [de, ate] of trechos.sort((p, q) => p[0] - q[0])) {
      const ultimo = inteiros.at(-1);
      if (ultimo && (de - ultimo[1] <= folga || temAbertura(ultimo[1], de))) ultimo[1] = Math.max(ultimo[1], ate);
      else inteiros.push([de, ate]);
    }
    return inteiros.map(([de, ate]): Linha => [em(de).x, em(de).y, em(ate).x, em(ate).y]);
  });
}

/** More than this takes too long on a phone, and is furniture and hatching rather than walls. */
const MAXIMO_DE_LINHAS = 4000;

/** With the upper left corner of the lines at `canto`; null when the layers hold too many of them. */
export function converter(dxf: Dxf, { unidade, modo, esp, camadas, mapa }: Opcoes, canto: Ponto) {
  const escolhidas = dxf.linhas.filter(({ camada, a, b }) => camadas.has(camada) && distancia(a, b) * unidade >= 1);
  if (escolhidas.length > MAXIMO_DE_LINHAS) return null;
  const { x0, y1 } = caixaDe(escolhidas.flatMap(({ a, b }) => [a, b]));
  const levar = ({ x, y }: Ponto) => somar(canto, { x: x - x0, y: y1 - y }, unidade);
  const blocos = dxf.insercoes
    .filter(({ nome }) => mapa[nome])
    .map((insercao) => ({ ...insercao, limites: caixaDe(insercao.pontos.map(levar)) }));
  const linhas = emendar(
    escolhidas.map(({ a, b }) => [levar(a), levar(b)]),
    blocos.map(({ limites }) => limites),
    modo === 'pares' ? MAIOR_ESPESSURA : 1,
  );
  const achadas = FerramentasBim.paredesDeLinhas(linhas, { modo, esp, minLen: MENOR_PAREDE, maxT: MAIOR_ESPESSURA });
  const paredes = achadas.paredes.map(
    (w): Parede => ({ uid: novoUid(), ...segmento(doPar(w.a), doPar(w.b)), esp: Math.round(w.esp * 10) / 10 }),
  );
  const vaos = blocos.flatMap(({ nome, limites: c }) =>
    FerramentasBim.aberturasDeBlocos([{ nome, caixa: [c.x0, c.y0, c.x1, c.y1] }], mapa, achadas.paredes).map(
      ({ tipo, parede: i, pos, largura }) => {
        const { a, b } = achadas.paredes[i] as (typeof achadas.paredes)[number];
        const abertura: Abertura = { uid: novoUid(), parede: paredes[i]?.uid ?? '', pos, largura };
        // A door's block draws its swing, so it opens to the side where the block lies.
        if (tipo === 'porta') abertura.flip = vetorial(menos(doPar(b), doPar(a)), menos(centroDe(c), doPar(a))) < 0;
        return { tipo, abertura };
      },
    ),
  );
  const doTipo = (qual: string) => vaos.filter(({ tipo }) => tipo === qual).map(({ abertura }) => abertura);
  return { paredes, portas: doTipo('porta'), janelas: doTipo('janela'), soltas: achadas.soltas.length };
}
