import { api, exigirLista, getErrorMessage } from '@/core/session/api';
import { SessaoEncerrada } from '@/core/session/sessao';
import { alertar } from '@/platform/alertas';

type Filtros = Record<string, string | number | undefined>;

/** Asks the service; filters without a value are left out. */
export async function ler<T>(caminho: string, filtros: Filtros = {}) {
  const params = Object.entries(filtros).flatMap(([nome, valor]) => {
    const texto = String(valor ?? '').trim();
    return texto ? [[nome, texto]] : [];
  });
  return (await api.get<T>(caminho, { params: Object.fromEntries(params) })).data;
}

type Itens<T> = { items: T[]; last_page: number; total: number };

export const lerItens = async <T>(caminho: string, filtros?: Filtros) =>
  exigirLista((await ler<Itens<T> | null>(caminho, filtros))?.items);

/** One page of a list, as `usePaginas` takes it. */
export async function lerPagina<T>(caminho: string, page: number, filtros?: Filtros) {
  const resposta = await ler<Itens<T> | null>(caminho, { page, ...filtros });
  const { items, last_page = 1, total = 0 }: Partial<Itens<T>> = resposta ?? {};
  return { itens: exigirLista(items), proxima: page < last_page ? page + 1 : null, total };
}

/** For `catch`: a failure that a list does not show goes to the log. */
export const anotarFalha =
  (onde: string) =>
  (erro: unknown): never => {
    console.warn(`${onde}:`, getErrorMessage(erro));
    throw erro;
  };

/** For `catch`: a failed load that the user is told of. */
export const alertarFalha =
  (titulo = 'Erro') =>
  (erro: unknown): never => {
    if (!(erro instanceof SessaoEncerrada)) alertar(titulo, getErrorMessage(erro));
    throw erro;
  };
