import type { UsuarioSessao } from './estado';

/** Who the service says has just signed in, by password, by another provider or by signing up. */
export type Identificacao = {
  usuario: { id: number; nome: string; email: string; papel?: string | null; acesso_plataforma?: string | null };
  empresa: { id: number; nome: string };
};

/** What opens a session. */
export type Entrada = Identificacao & { token: string; primeiro_login?: boolean };

/** Only a complete answer does: without its token, every later request would be refused. */
export const completa = (resposta: Partial<Entrada> | null): resposta is Entrada =>
  !!resposta?.token && !!resposta.usuario?.id && !!resposta.empresa?.id;

const CARGOS: Record<string, { cargo: string; permissoes: string[] }> = {
  desenvolvedor: { cargo: 'Desenvolvedor', permissoes: ['administrador', 'desenvolvedor'] },
  administrador: { cargo: 'Administrador', permissoes: ['administrador'] },
};

export function usuarioDaResposta({ usuario, empresa }: Identificacao): UsuarioSessao {
  const papel = usuario.papel ?? null;
  return {
    id: usuario.id,
    nome: usuario.nome,
    email: usuario.email,
    avatar_url: null,
    empresa_id: empresa.id,
    empresa_nome: empresa.nome,
    empresa_logo: null,
    papel,
    acesso_plataforma: usuario.acesso_plataforma ?? null,
    ...(CARGOS[papel ?? ''] ?? { cargo: 'Colaborador', permissoes: [] }),
  };
}
