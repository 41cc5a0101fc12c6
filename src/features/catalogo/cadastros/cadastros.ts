import { api } from '@/core/session/api';
import { pull } from '@/core/sync/chegada/pull';
import { slugNome } from '../regras';

// Items carry these three as plain names. The service changes a name in all of them; a pull brings that here.

export type TipoDeCadastro = 'categoria' | 'marca' | 'fornecedor';
export type Cadastro = { nome: string; usos: number };
export type Cadastros = Partial<Record<TipoDeCadastro, readonly Cadastro[]>>;

/** Null where the service answers without lists. */
export async function lerCadastros(): Promise<Cadastros | null> {
  const { data } = await api.get<{ ok?: boolean; data?: Cadastros }>('/cadastros');
  return data.ok === true ? (data.data ?? {}) : null;
}

/** With the name of another entry, the two become one. */
export const renomearCadastro = (tipo: TipoDeCadastro, de: string, para: string) =>
  api.post('/cadastros/renomear', { tipo, de, para });

export const excluirCadastro = (tipo: TipoDeCadastro, nome: string) => api.post('/cadastros/excluir', { tipo, nome });

/** A download that was under way before the change would not bring it. */
export const trazerItensAlterados = () => pull(true).catch(() => undefined);

/** The slugs that several entries share. */
export function chavesRepetidas(lista: readonly Cadastro[]): ReadonlySet<string> {
  const chaves = lista.map(({ nome }) => slugNome(nome));
  return new Set(chaves.filter((chave, posicao) => chaves.indexOf(chave) < posicao));
}

/** The entry that this one joins when it takes the name. */
export const alvoDaJuncao = (lista: readonly Cadastro[], escolhido: Cadastro, novoNome: string) =>
  lista.find(({ nome }) => nome !== escolhido.nome && slugNome(nome) === slugNome(novoNome));
