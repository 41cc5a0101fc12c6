import type { Bloco } from '../formatos';

// The blocks of an article while it is written. Each has a key of its own, so that an upload that ends late finds its
// block wherever that has moved, or finds none.

export type BlocoEmEdicao = { chave: number; bloco: Bloco; filhos: BlocoEmEdicao[] };
type Lista = readonly BlocoEmEdicao[];

export const TIPOS_DE_BLOCO: readonly { rotulo: string; novo: Bloco }[] = [
  { rotulo: 'Título', novo: { tipo: 'titulo', texto: '', nivel: 2 } },
  { rotulo: 'Parágrafo', novo: { tipo: 'paragrafo', texto: '' } },
  { rotulo: 'Imagem', novo: { tipo: 'imagem', path: '', url: '', legenda: '' } },
  { rotulo: 'Vídeo do YouTube', novo: { tipo: 'video', youtube: '' } },
  { rotulo: 'Botão', novo: { tipo: 'botao', texto: '', destino_tipo: 'externo', destino_valor: '' } },
  { rotulo: 'Aviso', novo: { tipo: 'aviso', texto: '', tom: 'info' } },
  { rotulo: 'Seção que abre e fecha', novo: { tipo: 'secao', titulo: '', aberta: false, blocos: [] } },
];

let chaves = 0;

export const abrirBlocos = (blocos: readonly Bloco[] = []): BlocoEmEdicao[] =>
  blocos.map((bloco) => ({ chave: ++chaves, bloco, filhos: bloco.tipo === 'secao' ? abrirBlocos(bloco.blocos) : [] }));

export const fecharBlocos = (lista: Lista): Bloco[] =>
  lista.map(({ bloco, filhos }) => (bloco.tipo === 'secao' ? { ...bloco, blocos: fecharBlocos(filhos) } : bloco));

/** Changes the list that holds the block, at whatever depth. */
function naLista(
  lista: Lista,
  chave: number,
  mudar: (irmaos: Lista, alvo: BlocoEmEdicao) => BlocoEmEdicao[],
): BlocoEmEdicao[] {
  const alvo = lista.find((item) => item.chave === chave);
  return alvo ? mudar(lista, alvo) : lista.map((item) => ({ ...item, filhos: naLista(item.filhos, chave, mudar) }));
}

const trocar = (lista: Lista, chave: number, por: (alvo: BlocoEmEdicao) => BlocoEmEdicao) =>
  naLista(lista, chave, (irmaos, alvo) => irmaos.map((item) => (item === alvo ? por(alvo) : item)));

export const muda = (lista: Lista, chave: number, campos: Partial<Bloco>) =>
  trocar(lista, chave, (alvo) => ({ ...alvo, bloco: { ...alvo.bloco, ...campos } as Bloco }));

export const mover = (lista: Lista, chave: number, passo: 1 | -1) =>
  naLista(lista, chave, (irmaos, alvo) => {
    const vizinho = irmaos[irmaos.indexOf(alvo) + passo] ?? alvo;
    return irmaos.map((item) => (item === alvo ? vizinho : item === vizinho ? alvo : item));
  });

export const remove = (lista: Lista, chave: number) =>
  naLista(lista, chave, (irmaos, alvo) => irmaos.filter((item) => item !== alvo));

/** At the end of a section, or without one of the article. */
export const add = (lista: Lista, secao: number | undefined, novo: Bloco) =>
  secao === undefined
    ? [...lista, ...abrirBlocos([novo])]
    : trocar(lista, secao, (alvo) => ({ ...alvo, filhos: [...alvo.filhos, ...abrirBlocos([novo])] }));
