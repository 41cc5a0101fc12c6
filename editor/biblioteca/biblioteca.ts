/** Everything that can be placed on the plan, by category. */
import type { Andar, Desenho, Equipamento, Ponto } from '@/engenharia/desenho';
import { novoUid } from '../modelo/documento';
import { limpo } from '../modelo/plano';
import type { Camada } from '../nucleo/exibicao';
import { FORCA, ILUMINACAO, SOLAR, TOMADAS } from './eletrica';
import type { Item } from './item';
import { MOVEIS } from './moveis';
import { ALARME, CFTV, REDE } from './seguranca';
import { caixa, svgDoSimbolo } from './simbolos';

export interface Categoria {
  nome: string;
  cor: string;
  camada: Camada;
  itens: Item[];
}

export const CATEGORIAS: Categoria[] = [
  { nome: 'CFTV', cor: '#0e7490', camada: 'cftv', itens: CFTV },
  { nome: 'Tomadas', cor: '#c2410c', camada: 'eletrica', itens: TOMADAS },
  { nome: 'Iluminação', cor: '#a16207', camada: 'eletrica', itens: ILUMINACAO },
  { nome: 'Quadros e força', cor: '#b91c1c', camada: 'eletrica', itens: FORCA },
  { nome: 'Rede', cor: '#1d4ed8', camada: 'cftv', itens: REDE },
  { nome: 'Alarme e acesso', cor: '#7e22ce', camada: 'cftv', itens: ALARME },
  { nome: 'Solar', cor: '#1e40af', camada: 'eletrica', itens: SOLAR },
  { nome: 'Móveis', cor: '#78716c', camada: 'moveis', itens: MOVEIS },
];
const OUTROS: Categoria = { nome: 'Outros', cor: '#475569', camada: 'moveis', itens: [] };

type ItemDaBiblioteca = Item & { categoria: Categoria };
type Especie = Pick<Equipamento, 'tipo' | 'sub' | 'nomeTipo'>;

/** A stable text for a kind of equipment. */
export const chaveDaEspecie = ({ tipo, sub }: Especie) => (sub ? `${tipo}:${sub}` : tipo);

export const ITENS: ItemDaBiblioteca[] = CATEGORIAS.flatMap((categoria) =>
  categoria.itens.map((item) => ({ ...item, categoria })),
);
const porChave = new Map(ITENS.map((item) => [chaveDaEspecie(item), item]));

/** An unknown subtype looks like the first of its type, and an unknown type like a plain box. */
export function itemDe(e: Especie): ItemDaBiblioteca {
  const chave = chaveDaEspecie(e);
  let item = porChave.get(chave);
  if (!item) {
    const parente = ITENS.find(({ tipo }) => tipo === e.tipo);
    const nome = String(e.nomeTipo || parente?.nome || e.tipo);
    item = {
      simbolo: { fundo: caixa(24, 24, 4), letra: '?' },
      z: 0,
      categoria: OUTROS,
      ...parente,
      tipo: e.tipo,
      sub: e.sub ?? undefined,
      nome,
    };
    porChave.set(chave, item);
  }
  return item;
}

export const nomeDe = (e: Equipamento) => e.nome || itemDe(e).nome;

/** Furniture only shows how a room is used: nobody buys or lists it. */
export const ehMovel = (e: Equipamento) => itemDe(e).categoria.itens === MOVEIS;

/** Height above the floor, cm. */
export function alturaDe(e: Equipamento, andar: Andar): number {
  const { z } = itemDe(e);
  return e.z ?? (z === 'teto' ? andar.altura : Math.min(z, andar.altura));
}

/** Width, depth and height of what is drawn at its true size; null for a symbol. */
export function tamanhoDe(e: Equipamento): [number, number, number] | null {
  const { tamanho } = itemDe(e);
  return tamanho ? [e.largura || tamanho[0], e.profundidade || tamanho[1], tamanho[2]] : null;
}

/** The symbol as an image address, for tiles and legends. */
export function iconeDe(e: Especie, cor?: string, papel?: string): string {
  const { simbolo, categoria, tamanho } = itemDe(e);
  const proporcao = tamanho && tamanho[0] / tamanho[1];
  return `data:image/svg+xml;base64,${btoa(svgDoSimbolo(simbolo, cor ?? categoria.cor, { proporcao, papel }))}`;
}

/** The first name with this mark that the project does not use yet, such as "CAM 3". */
export function proximoNome(desenho: Desenho, sigla: string): string {
  const usados = new Set(desenho.andares.flatMap(({ equipamentos }) => equipamentos.map(({ nome }) => nome)));
  let n = 1;
  while (usados.has(`${sigla} ${n}`)) n++;
  return `${sigla} ${n}`;
}

export function novoEquipamento(desenho: Desenho, item: Item, p: Ponto): Equipamento {
  const nome = item.sigla && proximoNome(desenho, item.sigla);
  return {
    uid: novoUid(),
    tipo: item.tipo,
    sub: item.sub,
    nome,
    nomeTipo: item.nome,
    ...limpo(p),
    rot: 0,
    ...item.padrao,
  };
}
