export type Ponto = { x: number; y: number };
export type Tamanho = { width: number; height: number };

export type Traco = { id: number; cor: string; path: string };
export type TextoDaFoto = Ponto & { id: number; texto: string; cor: string };
export type ImagemDaFoto = Ponto & { id: number; uri: string };

type Movel = { alvo: 'texto'; item: TextoDaFoto } | { alvo: 'imagem'; item: ImagemDaFoto };
type Elemento = Movel | { alvo: 'traco'; item: Traco };

type Passo =
  | ({ tipo: 'add' } & Elemento)
  | ({ tipo: 'delete' } & Movel)
  | { tipo: 'move'; alvo: Movel['alvo']; id: number; de: Ponto };

/** What lies over the photo, and the steps that led there, oldest first. */
export type Edicao = { tracos: Traco[]; textos: TextoDaFoto[]; imagens: ImagemDaFoto[]; historico: Passo[] };

export const SEM_EDICAO: Edicao = { tracos: [], textos: [], imagens: [], historico: [] };

const MARGEM = 20;
/** No usual letter of a text over the photo is wider. */
const LETRA = 20;

/** Where a new text begins: near the middle, or so far to the left that its longest line is not cut. */
export function lugarDoTexto(texto: string, { width, height }: Tamanho): Ponto {
  const letras = Math.max(...texto.split('\n').map((linha) => linha.length));
  const inteira = Math.max(MARGEM, width - MARGEM - letras * LETRA);
  return { x: Math.min(width / 2 - 60, inteira), y: height / 2 - 100 };
}

function por(edicao: Edicao, { alvo, item }: Elemento): Edicao {
  if (alvo === 'traco') return { ...edicao, tracos: [...edicao.tracos, item] };
  if (alvo === 'texto') return { ...edicao, textos: [...edicao.textos, item] };
  return { ...edicao, imagens: [...edicao.imagens, item] };
}

const LISTAS = { traco: 'tracos', texto: 'textos', imagem: 'imagens' } as const;

const tirar = (edicao: Edicao, alvo: Elemento['alvo'], id: number): Edicao => ({
  ...edicao,
  [LISTAS[alvo]]: edicao[LISTAS[alvo]].filter((item) => item.id !== id),
});

const alterar = (edicao: Edicao, alvo: Movel['alvo'], id: number, campos: Ponto | { texto: string }): Edicao => ({
  ...edicao,
  [LISTAS[alvo]]: edicao[LISTAS[alvo]].map((item) => (item.id === id ? { ...item, ...campos } : item)),
});

const anotar = (edicao: Edicao, passo: Passo): Edicao => ({ ...edicao, historico: [...edicao.historico, passo] });

export const adicionar = (edicao: Edicao, elemento: Elemento) =>
  anotar(por(edicao, elemento), { tipo: 'add', ...elemento });

export const mover = (edicao: Edicao, alvo: Movel['alvo'], id: number, de: Ponto, para: Ponto) =>
  anotar(alterar(edicao, alvo, id, para), { tipo: 'move', alvo, id, de });

export function excluir(edicao: Edicao, alvo: Movel['alvo'], id: number) {
  const moveis: Movel[] =
    alvo === 'texto' ? edicao.textos.map((item) => ({ alvo, item })) : edicao.imagens.map((item) => ({ alvo, item }));
  const movel = moveis.find(({ item }) => item.id === id);
  return movel ? anotar(tirar(edicao, alvo, id), { tipo: 'delete', ...movel }) : edicao;
}

/** New words are no step of their own. */
export const reescrever = (edicao: Edicao, id: number, texto: string) => alterar(edicao, 'texto', id, { texto });

export function desfazer(edicao: Edicao): Edicao {
  const passo = edicao.historico.at(-1);
  if (!passo) return edicao;
  const antes = { ...edicao, historico: edicao.historico.slice(0, -1) };
  if (passo.tipo === 'add') return tirar(antes, passo.alvo, passo.item.id);
  return passo.tipo === 'move' ? alterar(antes, passo.alvo, passo.id, passo.de) : por(antes, passo);
}
