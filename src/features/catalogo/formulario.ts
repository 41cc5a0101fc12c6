import { comVirgula, numOuNull, quantidadeDigitada } from '@/core/numeros';
import type { Item } from './itens';
import { ouNulo } from './regras';

const TEXTOS = [
  'descricao_longa',
  'detalhes',
  'marca',
  'fornecedor',
  'categoria',
  'codigo',
  'ean13',
  'garantia_texto',
  'termos_busca',
  'video_url',
  'selo',
  'seo_titulo',
  'seo_slug',
  'seo_descricao',
  'seo_canonica',
] as const;

/** Numbers that may be missing. */
const MEDIDAS = ['garantia_meses', 'peso_kg', 'largura_cm', 'altura_cm', 'profundidade_cm'] as const;

/** Numbers that are 0 when nothing is typed. */
const QUANTIAS = ['preco', 'custo', 'markup_percent', 'estoque_minimo'] as const;

export type CampoDeTexto = (typeof TEXTOS)[number];
export type CampoDeNumero = (typeof MEDIDAS | typeof QUANTIAS)[number];

/** An item as its forms hold it: numbers as they are typed. */
export type DadosDoItem = Record<CampoDeTexto | CampoDeNumero, string> & {
  tipo: string;
  descricao: string;
  unidade: string;
  /** Only a new item's is typed: later it changes by movements. */
  estoque_atual: string;
  ativo: boolean;
  publicar_no_site: boolean;
  controla_estoque: boolean;
  preco_publico_modo: 'mostrar' | 'sob_consulta';
};

const porCampo = <Campo extends string, Valor>(campos: readonly Campo[], valor: (campo: Campo) => Valor) =>
  Object.fromEntries(campos.map((campo) => [campo, valor(campo)])) as Record<Campo, Valor>;

export const abrirFormulario = (item: Partial<Item>): DadosDoItem => ({
  ...porCampo(TEXTOS, (campo) => item[campo] ?? ''),
  ...porCampo(MEDIDAS, (campo) => comVirgula(item[campo])),
  ...porCampo(QUANTIAS, (campo) => (Number(item[campo]) > 0 ? comVirgula(item[campo]) : '')),
  tipo: item.tipo || 'produto',
  descricao: item.descricao ?? '',
  unidade: item.unidade || 'un',
  estoque_atual: '0',
  ativo: Boolean(item.ativo),
  publicar_no_site: Boolean(item.publicar_no_site),
  controla_estoque: item.controla_estoque !== 0,
  preco_publico_modo: item.preco_publico_modo === 'mostrar' ? 'mostrar' : 'sob_consulta',
});

export const ITEM_NOVO: DadosDoItem = { ...abrirFormulario({ ativo: 1 }), estoque_minimo: '0' };

/** The form's values as the record keeps them and the service receives them. */
export const valoresDoItem = (dados: DadosDoItem) => ({
  tipo: dados.tipo,
  descricao: dados.descricao.trim(),
  unidade: dados.unidade,
  ...porCampo(TEXTOS, (campo) => ouNulo(dados[campo])),
  ...porCampo(MEDIDAS, (campo) => numOuNull(dados[campo])),
  ...porCampo(QUANTIAS, (campo) => numOuNull(dados[campo]) ?? 0),
  estoque_minimo: quantidadeDigitada(dados.estoque_minimo) ?? 0,
  ativo: Number(dados.ativo),
  publicar_no_site: dados.publicar_no_site,
  controla_estoque: dados.controla_estoque,
  preco_publico_modo: dados.preco_publico_modo,
});

/** The values that an edit starts from. */
export const baseDaEdicao = (item: Item) => ({
  ...item,
  ...porCampo(QUANTIAS, (campo) => Number(item[campo]) || 0),
  ...porCampo(['ativo', 'publicar_no_site'], (campo) => (item[campo] ? 1 : 0)),
  // The form of a service does not show it, so an edit leaves it alone.
  controla_estoque: item.controla_estoque ?? (item.tipo === 'servico' ? 1 : null),
});

/** What keeps the form from being saved, as the user is told. */
export function pendenciaDoItem(dados: DadosDoItem, podeVerValores: boolean): string | null {
  if (!dados.descricao.trim()) return 'Informe o nome do item';
  return podeVerValores && (numOuNull(dados.preco) ?? 0) <= 0 ? 'Informe o preço de venda' : null;
}

/** Appends an example of the site's markup to a text. */
export function marcar(texto: string, marca: 'negrito' | 'titulo' | 'lista'): string {
  if (marca === 'negrito') return `${texto}${!texto || texto.endsWith(' ') ? '' : ' '}**texto**`;
  const [antes, trecho] = marca === 'titulo' ? ['\n\n', '## Subtitulo'] : ['\n', '- item'];
  return `${texto}${!texto || texto.endsWith('\n') ? '' : antes}${trecho}\n`;
}
