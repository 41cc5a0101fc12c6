/*
 * Reads, saves, publishes and deletes announcements, and converts them to and from the form's
 * shape. Opening a form turns null into empty text, and sending trims it and turns blanks back
 * into null. An edit first reads the announcements again and merges the form over the current
 * state, so it costs two requests.
 */
import { api } from '@/core/session/api';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import { lerPagina } from '../consultas';
import { COR } from '../cores';

/**
 * The order matters: the list card falls back to the first entry for an unknown category.
 */
export const CATEGORIAS = [
  { key: 'novidade', label: 'Novidade', icone: 'new-box', tom: COR.azul },
  { key: 'melhoria', label: 'Melhoria', icone: 'wrench-outline', tom: 'sucesso' },
  { key: 'manutencao', label: 'Manutenção', icone: 'hammer', tom: 'aviso' },
  { key: 'correcao', label: 'Correção', icone: 'bug-outline', tom: 'perigo' },
] as const;

export type Anuncio = Record<'resumo' | 'conteudo' | 'url_destino', string | null> & {
  id: number;
  titulo: string;
  categoria: string;
  publicado: boolean;
  updated_at: string;
};

/**
 * Also gives the opened and the current announcement the form's shape when saving, so that all
 * three versions can be compared field by field.
 */
export const abrirFormulario = (anuncio?: Anuncio) => ({
  titulo: anuncio?.titulo ?? '',
  resumo: anuncio?.resumo ?? '',
  conteudo: anuncio?.conteudo ?? '',
  categoria: anuncio?.categoria ?? 'novidade',
  url_destino: anuncio?.url_destino ?? '',
  publicado: Boolean(anuncio?.publicado),
});

export const buscarAnuncios = () => lerPagina<Anuncio>('/dev/anuncios', 1);

type Formulario = ReturnType<typeof abrirFormulario>;

/**
 * A summary of spaces goes out as null, but the title is only trimmed, since the form refuses a
 * blank one before saving.
 */
const paraEnviar = (form: Formulario) => ({
  ...form,
  titulo: form.titulo.trim(),
  resumo: form.resumo.trim() || null,
  conteudo: form.conteudo.trim() || null,
  url_destino: form.url_destino.trim() || null,
});

/** An announcement goes whole: what the user left alone is a colleague's, if he changed it. */
export async function salvarAnuncio(anuncio: Anuncio | undefined, form: Formulario) {
  if (!anuncio) return api.post('/dev/anuncios', paraEnviar(form));
  const atual = (await buscarAnuncios()).itens.find(({ id }) => id === anuncio.id);
  // Stays undefined when the id is not among the announcements just read, and is passed on as
  // such.
  const doServico = atual && abrirFormulario(atual);
  // Takes three versions: the service's now, the user's, and the one the form opened with. A title
  // opened as 'A', left untouched and since changed to 'B' by a colleague goes out as 'B'; the
  // last argument is what shows it was untouched.
  const novo = formularioSobreAtual(doServico, form, abrirFormulario(anuncio));
  return api.put(`/dev/anuncios/${anuncio.id}`, paraEnviar(novo));
}

/** Gives whether it is published now. */
export const alternarAnuncio = async (id: number) =>
  (await api.post<{ publicado: boolean }>(`/dev/anuncios/${id}/toggle`)).data.publicado;
export const excluirAnuncio = (id: number) => api.delete(`/dev/anuncios/${id}`);
