/*
 * Turns a loaded profile into the values of the edit form and back into requests to the service.
 * Missing fields become plain defaults on the way in, and blank ones are trimmed, sent as null or
 * dropped on the way out. The link helpers return lists without altering the ones they receive, so
 * they can feed React state directly. Notice preferences are read and written apart from the form.
 */
import { api } from '@/core/session/api';
import type { LinkSocial, Perfil } from './perfil';

const MAXIMO_DE_LINKS = 8;

/** What "Salvar" sends. The pictures and the notices are saved as they change. */
export const abrirFormulario = (perfil: Perfil) => ({
  bio: perfil.bio ?? '',
  cidade: perfil.cidade ?? '',
  estado: perfil.estado ?? '',
  capaCor: perfil.capa_cor || 'ciano',
  perfilPublico: perfil.perfil_publico !== false,
  telefonePublico: Boolean(perfil.telefone),
  links: perfil.links,
});

export type Formulario = ReturnType<typeof abrirFormulario>;

/**
 * A kind already present returns the same list. Otherwise the new link goes last, so with eight
 * links already there the ninth is cut off and nothing is added.
 */
export const addLink = (links: LinkSocial[], tipo: string) =>
  links.some((link) => link.tipo === tipo) ? links : [...links, { tipo, url: '' }].slice(0, MAXIMO_DE_LINKS);

/** The company's networks fill the kinds that have no address yet. */
export function usarRedesDaEmpresa(links: LinkSocial[], sugeridos: LinkSocial[]) {
  // An address of blanks counts as none. With instagram empty and site filled, suggestions for
  // both kinds leave only instagram here.
  const novos = sugeridos.filter(({ tipo }) => !links.some((link) => link.tipo === tipo && link.url.trim()));
  // The empty entry gives way to the suggested one, so in that example the result is site, then
  // instagram. The user's own links come first and the limit cuts from the end.
  return [...links.filter(({ tipo }) => !novos.some((novo) => novo.tipo === tipo)), ...novos].slice(0, MAXIMO_DE_LINKS);
}

/**
 * The two requests run in order, and a failure of the first keeps the links from being sent.
 */
export async function salvarPerfilSocial(form: Formulario) {
  await api.put('/perfil-social', {
    bio: form.bio.trim(),
    capa_cor: form.capaCor,
    cidade: form.cidade.trim() || null,
    estado: form.estado.trim() || null,
    telefone_publico: form.telefonePublico,
    perfil_publico: form.perfilPublico,
  });
  // Links whose address is blank after trimming are left out, so an untouched field is not stored.
  const links = form.links.map(({ tipo, url }) => ({ tipo, url: url.trim() })).filter(({ url }) => url);
  await api.put('/perfil-social/links', { links });
}

/** By group; only `false` is off. */
export type Avisos = Record<string, unknown>;

export const buscarAvisos = async () =>
  (await api.get<{ grupos?: Avisos }>('/rede/notificacoes-prefs')).data.grupos ?? {};
export const salvarAvisos = (grupos: Avisos) => api.put('/rede/notificacoes-prefs', { grupos });
