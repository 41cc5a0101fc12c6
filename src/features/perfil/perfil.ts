import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';

/** What a user may change about themselves. */
export type Dados = { nome: string; telefone: string; cargo: string };
export type Perfil = Dados & { email: string; foto_url: string | null };
type Resposta = { data: Partial<Record<keyof Perfil, string | null>> };

/** The own profile; the signed-in user's name and e-mail stand in for what the service leaves out. */
export async function carregarPerfil(eu: { nome: string; email: string } | null): Promise<Perfil> {
  const { data } = (await api.get<Resposta>('/perfil')).data;
  return {
    nome: data.nome || eu?.nome || '',
    email: data.email || eu?.email || '',
    telefone: data.telefone || '',
    cargo: data.cargo || '',
    foto_url: data.foto_url || null,
  };
}

/**
 * Gives the profile as the service keeps it. That takes all three: what the user left alone is an administrator's, if he
 * changed it.
 */
export async function salvarPerfil(form: Dados, aoAbrir: Dados, eu: Parameters<typeof carregarPerfil>[0]) {
  const atual = await carregarPerfil(eu);
  const meus = { nome: form.nome.trim(), telefone: form.telefone.trim(), cargo: form.cargo.trim() };
  const novos = formularioSobreAtual(atual, meus, aoAbrir);
  const { data } = await api.put<{ nome?: string } | undefined>('/perfil', novos);
  return { ...atual, ...novos, nome: data?.nome || novos.nome };
}

export const trocarFoto = async (uri: string) =>
  (await enviarArquivos<{ foto_url: string | null }>('/perfil-social/foto', { campo: 'foto', uri })).foto_url;

/** Tells whether the user has to sign in again. */
export async function alterarSenha(atual: string, nova: string): Promise<boolean> {
  const { data } = await api.put<{ reauth_required?: boolean }>('/perfil/senha', {
    senha_atual: atual,
    nova_senha: nova,
  });
  return data.reauth_required === true;
}
