/** Moving, removing and copying any elements of a floor. */
import type { Andar, Desenho, ListasDoAndar, Ponto } from '@/engenharia/desenho';
import { itemDe, proximoNome } from '../biblioteca/biblioteca';
import { copiar, LISTAS, novoUid } from '../modelo/documento';
import { levarVizinhos, porAberturaEm } from '../modelo/editarParedes';
import { aberturasDe, paredeDe } from '../modelo/paredes';
import { soltarPercursos } from '../modelo/percursos';
import { comprimentoDoArco, limpo, somar } from '../modelo/plano';
import type { Alvo } from '../nucleo/selecao';
import { elementosDe, resolver, travado } from './tipos';

const livres = (andar: Andar, alvos: readonly Alvo[]) => resolver(andar, alvos).filter((achado) => !travado(achado));
const uidsDe = (alvos: readonly Alvo[], lista: string) =>
  new Set(alvos.filter((a) => a.lista === lista).map((a) => a.uid));

/** Moves and turns what is not locked. Walls take along what is joined to them. */
export function transformar(andar: Andar, alvos: readonly Alvo[], levar: (p: Ponto) => Ponto, giro = 0) {
  const achados = livres(andar, alvos);
  const paredes = uidsDe(achados, 'paredes');
  const movidas = andar.paredes.filter(({ uid }) => paredes.has(uid));
  if (movidas.length > 0) levarVizinhos(andar, movidas, new Set(achados.map(({ uid }) => uid)), levar);
  for (const { tipo, e } of achados) tipo.transformar?.(e, (p) => limpo(levar(p)), giro, andar);
}

/** Removes what is not locked. A wall takes its openings along; cables stay, with a loose end. */
export function remover(andar: Andar, alvos: readonly Alvo[]) {
  const achados = livres(andar, alvos);
  const paredes = uidsDe(achados, 'paredes');
  const equipamentos = uidsDe(achados, 'equipamentos');
  soltarPercursos(andar, [...andar.cabos, ...andar.condutos], (uid) => equipamentos.has(uid));
  const saem = new Set<unknown>([
    ...achados.map(({ e }) => e),
    ...aberturasDe(andar).filter((a) => paredes.has(a.parede)),
  ]);
  for (const lista of LISTAS) Object.assign(andar, { [lista]: elementosDe(andar, lista).filter((e) => !saem.has(e)) });
}

/** A copy of some elements that stands on its own: walls with their openings, cables without outside anchors. */
export function recortar(andar: Andar, alvos: readonly Alvo[]): ListasDoAndar {
  const paredes = uidsDe(alvos, 'paredes');
  const equipamentos = uidsDe(alvos, 'equipamentos');
  const listas = LISTAS.map((lista) => {
    const uids = uidsDe(alvos, lista);
    return [
      lista,
      elementosDe(andar, lista).filter((e) => uids.has(e.uid) || ('parede' in e && paredes.has(e.parede))),
    ];
  });
  const recorte: ListasDoAndar = copiar(Object.fromEntries(listas));
  soltarPercursos(andar, [...recorte.cabos, ...recorte.condutos], (uid) => !equipamentos.has(uid));
  return recorte;
}

/** Adds a copy to a floor of the drawing, under new uids, and tells what it added. */
export function colar(desenho: Desenho, andar: Andar, recorte: ListasDoAndar, deslocamento: Ponto): Alvo[] {
  const copia = copiar(recorte);
  const novos = new Map<string, string>();
  for (const e of LISTAS.flatMap((lista) => copia[lista] as { uid: string }[])) {
    novos.set(e.uid, novoUid());
    Object.assign(e, { uid: novos.get(e.uid), travado: undefined });
  }
  for (const percurso of [...copia.cabos, ...copia.condutos]) {
    for (const ancora of ['ancA', 'ancB'] as const) percurso[ancora] &&= novos.get(percurso[ancora]);
  }
  for (const lista of ['portas', 'janelas'] as const) {
    copia[lista] = copia[lista].filter((abertura) => {
      const comParede = novos.get(abertura.parede);
      if (comParede) return Object.assign(abertura, { parede: comParede });
      // Copied alone, it goes beside the original.
      const parede = paredeDe(andar, abertura);
      if (parede) porAberturaEm(abertura, parede, abertura.pos * comprimentoDoArco(parede) + abertura.largura + 20);
      return parede;
    });
  }
  const alvos = LISTAS.flatMap((lista) => {
    elementosDe(andar, lista).push(...copia[lista]);
    return copia[lista].map(({ uid }) => ({ lista, uid }));
  });
  for (const e of copia.equipamentos) {
    const { sigla } = itemDe(e);
    if (sigla) e.nome = proximoNome(desenho, sigla);
  }
  for (const { tipo, e } of resolver(andar, alvos))
    tipo.transformar?.(e, (p) => limpo(somar(p, deslocamento)), 0, andar);
  return alvos;
}
