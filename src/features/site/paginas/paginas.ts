import { api, foiRecusado } from '@/core/session/api';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';

export type PaginaSite = {
  id: number;
  titulo: string;
  conteudo: string | null;
  /** Anything but "publicada" is a draft. */
  status: string;
  url?: string | null;
  /** The template that it was made from. */
  modelo?: string | null;
  revisada: boolean;
};

export type ModeloPagina = { slug: string; titulo: string; desc: string };
export type Paginas = { paginas: PaginaSite[]; modelos: ModeloPagina[] };
export type EdicaoDaPagina = { titulo: string; conteudo: string; status?: 'publicada' | 'rascunho' };

export const estaPublicada = ({ status }: PaginaSite) => status === 'publicada';
export const faltaRevisar = ({ modelo, revisada }: PaginaSite) => Boolean(modelo) && !revisada;

export async function buscarPaginas(): Promise<Paginas> {
  const { paginas = [], modelos = [] } = (await api.get<Partial<Paginas>>('/paginas')).data;
  return { paginas, modelos };
}

/** The template of a creation of which this phone never saw the end. */
let incerta: string | undefined;
aoEncerrarSessao(() => {
  incerta = undefined;
});

/** Creates a page from a template, or a blank one. A second try first looks whether the first one made it. */
export async function criarPagina(
  conhecidas: readonly PaginaSite[],
  modelo = '',
): Promise<{ lista: Paginas; nova?: PaginaSite }> {
  if (incerta === modelo) {
    const lista = await buscarPaginas();
    // One that the user has seen in the list since is not what he asks for now.
    const nova = lista.paginas.find(
      (pagina) => (pagina.modelo || '') === modelo && !conhecidas.some(({ id }) => id === pagina.id),
    );
    incerta = undefined;
    if (nova) return { lista, nova };
  }
  try {
    const { data } = await api.post<{ id?: number }>('/paginas', modelo ? { modelo } : { titulo: 'Nova página' });
    const lista = await buscarPaginas();
    return { lista, nova: lista.paginas.find(({ id }) => id === data.id) };
  } catch (erro) {
    if (!foiRecusado(erro)) incerta = modelo;
    throw erro;
  }
}

const textosDe = ({ titulo, conteudo }: Pick<EdicaoDaPagina, 'titulo' | 'conteudo'>) => ({
  titulo: titulo.trim(),
  conteudo,
});

/** The service takes both texts: the one that the user left alone is a colleague's, if he changed it. */
export async function salvarPagina(
  id: number,
  { status, ...textos }: EdicaoDaPagina,
  aoAbrir: Pick<EdicaoDaPagina, 'titulo' | 'conteudo'>,
) {
  const atual = (await buscarPaginas()).paginas.find((pagina) => pagina.id === id);
  const doServico = atual && textosDe({ ...atual, conteudo: atual.conteudo ?? '' });
  const novos = formularioSobreAtual(doServico, textosDe(textos), textosDe(aoAbrir));
  await api.put(`/paginas/${id}`, { ...novos, status });
}

export const excluirPagina = (id: number) => api.delete(`/paginas/${id}`);
