/** Opening a stored drawing, whoever wrote it. */
import { somaDoTexto } from '@/core/soma';
import type { Andar, Desenho, NomeDeLista } from '@/engenharia/desenho';

type Solto = Record<string, unknown>;
const ehObjeto = (v: unknown): v is Solto => typeof v === 'object' && v !== null && !Array.isArray(v);
const com =
  (...numeros: string[]) =>
  (e: unknown) =>
    ehObjeto(e) && numeros.every((campo) => Number.isFinite(e[campo]));
const listaDe = (v: unknown, serve: (item: unknown) => boolean) => Array.isArray(v) && v.every(serve);

const ponto = com('x', 'y');
const segmento = com('x1', 'y1', 'x2', 'y2');
const abertura = (e: Solto) => typeof e.parede === 'string' && com('pos', 'largura')(e);
const percurso = (e: Solto) => Array.isArray(e.pontos) && e.pontos.length >= 2 && e.pontos.every(ponto);

/** What an element needs in order to be drawn. */
const FORMAS: Record<NomeDeLista, (e: Solto) => boolean> = {
  paredes: segmento,
  portas: abertura,
  janelas: abertura,
  comodos: ponto,
  equipamentos: (e) => ponto(e) && typeof e.tipo === 'string',
  cabos: percurso,
  condutos: (e) => percurso(e) && listaDe(e.fios ?? [], ehObjeto),
  escadas: ponto,
  telhados: (e) => listaDe(e.contorno, (p) => listaDe(p, Number.isFinite)) && listaDe(e.tipos, ehObjeto),
  eixos: segmento,
  forros: ponto,
  bancadas: segmento,
  cotas: segmento,
  textos: (e) => ponto(e) && typeof e.texto === 'string',
};
export const LISTAS = Object.keys(FORMAS) as NomeDeLista[];

const TEXTOS = ['uid', 'nome', 'sub', 'piso', 'cor', 'produto_nome'];
const NUMEROS = ['esp', 'curva', 'rot', 'z', 'largura', 'profundidade', 'altura', 'extra', 'afast', 'tamanho'];

/** Whether the editor can draw and change this element of a list. */
export function temForma(lista: NomeDeLista, e: unknown): boolean {
  if (!ehObjeto(e) || !FORMAS[lista](e)) return false;
  const textos = TEXTOS.filter((campo) => campo !== 'piso' || lista === 'comodos');
  return (
    textos.every((campo) => typeof (e[campo] ?? '') === 'string') &&
    NUMEROS.every((campo) => Number.isFinite(e[campo] ?? 0))
  );
}

const MEMBROS: Record<string, (v: unknown) => boolean> = {
  andares: (v) => listaDe(v, ehObjeto),
  equipamentos: Array.isArray,
  vistas: (v) => listaDe(v, ehObjeto),
  eletrica: ehObjeto,
  circuitos: ehObjeto,
  solar: ehObjeto,
  folha: ehObjeto,
  memorial: ehObjeto,
  materiais: ehObjeto,
  ajustesCota: ehObjeto,
  folga: Number.isFinite,
  diasRetencao: Number.isFinite,
  norte: Number.isFinite,
};

const ALTURA_DO_ANDAR = 280;

export const novoUid = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2, 8)}`;

export const copiar = <T>(valor: T): T => JSON.parse(JSON.stringify(valor));

export const novoAndar = (nome: string) =>
  ({ uid: novoUid(), nome, altura: ALTURA_DO_ANDAR, ...Object.fromEntries(LISTAS.map((l) => [l, []])) }) as Andar;

/**
 * Completes a copy of the stored drawing, the same way each time, and keeps all that it does not know. Known members of
 * another shape are left out, and make the drawing `estranho`: saving it would lose them.
 */
export function abrirDesenho(guardado: unknown): { desenho: Desenho; estranho: boolean } {
  const raiz = ehObjeto(guardado) ? copiar(guardado) : {};
  let estranho = !ehObjeto(guardado);
  const andares = Array.isArray(raiz.andares) ? raiz.andares.filter(ehObjeto) : [];
  for (const [membro, serve] of Object.entries(MEMBROS)) {
    if (raiz[membro] == null || serve(raiz[membro])) continue;
    estranho = true;
    delete raiz[membro];
  }
  if (andares.length === 0) andares.push({});

  andares.forEach((andar, n) => {
    const padrao = { uid: `andar-${n}`, nome: n === 0 ? 'Térreo' : `${n}º andar`, altura: ALTURA_DO_ANDAR };
    for (const [campo, valor] of Object.entries(padrao)) {
      if (typeof andar[campo] === typeof valor) continue;
      estranho ||= andar[campo] != null;
      andar[campo] = valor;
    }
    for (const lista of LISTAS) {
      const daRaiz = n === 0 && lista === 'equipamentos' && Array.isArray(raiz.equipamentos) ? raiz.equipamentos : [];
      const guardados = andar[lista] ?? [];
      const todos = [...(Array.isArray(guardados) ? guardados : []), ...daRaiz];
      const bons: Solto[] = todos.filter((e) => temForma(lista, e));
      estranho ||= !Array.isArray(guardados) || bons.length < todos.length;
      const usados = new Set(bons.map(({ uid }) => uid));
      for (const [i, e] of bons.entries()) {
        let uid = `${lista}-${n}-${i}`;
        // An earlier opening may have given it to what stood in this place then.
        while (usados.has(uid)) uid += '+';
        e.uid ||= uid;
      }
      andar[lista] = bons;
    }
  });
  delete raiz.equipamentos;
  return { desenho: { v: 1, ...raiz, andares } as unknown as Desenho, estranho };
}

/** The host rewrites these by itself, so they tell nothing about who changed a drawing. */
const DO_ANFITRIAO = new Set(['refCatalogo', 'id_item', 'id_item_local']);

/** A checksum that does not depend on the order of members. */
export function somaDe(desenho: Desenho): string {
  const emOrdem = (v: Solto) =>
    Object.fromEntries(
      Object.keys(v)
        .filter((chave) => !DO_ANFITRIAO.has(chave))
        .sort()
        .map((chave) => [chave, v[chave]]),
    );
  return somaDoTexto(JSON.stringify(desenho, (_, v) => (ehObjeto(v) ? emOrdem(v) : v)));
}
