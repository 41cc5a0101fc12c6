import type { TipoDeItem } from '@/features/catalogo/regras';
import { numero } from '../textos';

/** A line of the quote as it is typed. Its numbers are texts with a point. */
export type Item = {
  _key: string;
  /** Its row, once it has one. */
  db_id?: number;
  server_id?: number | null;
  /** A "material" stands among the products, and stays what it is. */
  tipo: TipoDeItem | 'material';
  catalogo_id: number | null;
  descricao: string;
  unidade: string;
  quantidade: string;
  preco_unit: string;
  /** In reais. */
  desconto: string;
  detalhes: string;
  duracao_estimada: string;
  pacote_id: number | null;
  opcional: number;
  aceito: number;
  opcional_motivo: string;
};

type Anulavel<Campo extends string, Valor> = Record<Campo, Valor | null>;
export type LinhaGuardada = { id: number; ordem: number } & Anulavel<
  'tipo' | 'descricao' | 'unidade' | 'detalhes' | 'duracao_estimada' | 'opcional_motivo',
  string
> &
  Anulavel<'server_id' | 'catalogo_id' | 'pacote_id' | 'opcional' | 'aceito', number> &
  Anulavel<'quantidade' | 'preco_unit' | 'desconto', number>;

let contador = 0;

/** The clock alone repeats within a millisecond. */
export const nextKey = () => `${Date.now()}.${++contador}`;

export const secaoDe = ({ tipo }: Pick<Item, 'tipo'>): TipoDeItem => (tipo === 'servico' ? 'servico' : 'produto');

export const novoItem = (tipo: Item['tipo'], valores: Partial<Item> = {}): Item => ({
  tipo,
  catalogo_id: null,
  descricao: '',
  unidade: 'un',
  quantidade: '1',
  preco_unit: '',
  desconto: '0',
  detalhes: '',
  duracao_estimada: '',
  pacote_id: null,
  opcional: 0,
  aceito: 0,
  opcional_motivo: '',
  ...valores,
  _key: nextKey(),
});

/** What was typed into a line; its keys come in the same order for any line. */
export function conteudoDe({ _key, db_id: _linha, server_id: _nome, ...conteudo }: Item) {
  return JSON.stringify(Object.entries(conteudo).sort(([a], [b]) => a.localeCompare(b)));
}

export type DoCatalogo = {
  id: number;
  descricao: string;
  preco: number | null;
  unidade: string | null;
  detalhes?: string | null;
};

export const itemDoCatalogo = (tipo: TipoDeItem, { id, descricao, preco, unidade, detalhes }: DoCatalogo) =>
  novoItem(tipo, {
    catalogo_id: id,
    descricao,
    unidade: unidade || 'un',
    preco_unit: String(preco ?? ''),
    detalhes: detalhes ?? '',
  });

export const itemDaLinha = (linha: LinhaGuardada) =>
  novoItem(linha.tipo === 'produto' || linha.tipo === 'material' ? linha.tipo : 'servico', {
    db_id: linha.id,
    server_id: linha.server_id,
    catalogo_id: linha.catalogo_id,
    descricao: linha.descricao ?? '',
    unidade: linha.unidade ?? 'un',
    quantidade: String(linha.quantidade ?? 1),
    preco_unit: String(linha.preco_unit ?? 0),
    desconto: String(linha.desconto ?? 0),
    detalhes: linha.detalhes ?? '',
    duracao_estimada: linha.duracao_estimada ?? '',
    pacote_id: linha.pacote_id,
    opcional: linha.opcional ?? 0,
    aceito: linha.aceito ?? 0,
    opcional_motivo: linha.opcional_motivo ?? '',
  });

/** The quantity after "+" or "−"; it never goes below a half. */
export function passoDaQuantidade(quantidade: string, passo: 1 | -1): string {
  const nova = numero(quantidade) + passo;
  return String(Number((passo < 0 ? Math.max(0.5, nova) : nova).toFixed(6)));
}
