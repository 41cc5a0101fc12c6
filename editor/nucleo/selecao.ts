/** What is selected, always on the current floor. */
import type { Andar, Elemento, ListasDoAndar, NomeDeLista } from '@/engenharia/desenho';
import { andarAtual } from './estado';
import { emitir, ouvir } from './eventos';

export type ElementoDe<L extends NomeDeLista> = ListasDoAndar[L][number];

/** Names an element in a way that outlives undo and gestures. */
export interface Alvo<L extends NomeDeLista = NomeDeLista> {
  lista: L;
  uid: string;
}

export const achar = <L extends NomeDeLista>(andar: Andar, { lista, uid }: Alvo<L>) =>
  (andar[lista] as Elemento[]).find((e) => e.uid === uid) as ElementoDe<L> | undefined;

export const mesmoAlvo = (a: Alvo, b: Alvo) => a.uid === b.uid && a.lista === b.lista;

let alvos: readonly Alvo[] = [];

export const selecao = () => alvos;
export const estaSelecionado = (alvo: Alvo) => alvos.some((outro) => mesmoAlvo(alvo, outro));

export function selecionar(novos: readonly Alvo[]) {
  alvos = novos;
  emitir('selecao');
}

export const alternarSelecao = (alvo: Alvo) =>
  selecionar(estaSelecionado(alvo) ? alvos.filter((outro) => !mesmoAlvo(alvo, outro)) : [...alvos, alvo]);

ouvir(['mudou', 'andar'], () => {
  const restantes = alvos.filter((alvo) => achar(andarAtual(), alvo));
  if (restantes.length < alvos.length) selecionar(restantes);
});
