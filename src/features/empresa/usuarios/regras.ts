import { MODULOS_PERMISSAO, parsePermissoes } from '@/core/acesso/permissoes';
import { iniciais as iniciaisDoNome } from '@/ui/textos/nomes';

export type Usuario = {
  id: number;
  nome: string | null;
  email: string | null;
  telefone: string | null;
  cargo: string | null;
  cargo_nome: string | null;
  comissao_perc: number | null;
  comissao_venda_pct: number | null;
  comissao_instalacao_pct: number | null;
  ativo: number | null;
  is_admin: number | null;
  /** None for a collaborator; the service knows more levels than are offered here. */
  papel: string | null;
  permissoes: string | null;
};

export const NIVEIS = [
  { papel: '', rotulo: 'Colaborador', curto: 'Sem cargo', tom: 'neutro' },
  { papel: 'administrador', rotulo: 'Administrador', curto: 'Admin', tom: 'info' },
  { papel: 'desenvolvedor', rotulo: 'Desenvolvedor', curto: 'Dev', tom: 'marca' },
] as const;

export const nivelDe = (papel: string | null) => NIVEIS.find((nivel) => nivel.papel === papel) ?? NIVEIS[0];
export const ehNivelAdmin = (papel: string | null) => papel === 'administrador' || papel === 'desenvolvedor';

/** A phone reads its user's rights from his own row at once, so only those who manage the team may change theirs. */
export const podeMudarOProprioAcesso = (quem: { ehProprietario: boolean; isAdmin: boolean; papel: string | null }) =>
  quem.ehProprietario || quem.isAdmin || ehNivelAdmin(quem.papel) || quem.papel === 'gerente';

export const iniciais = (nome: string | null, deUmNome: 1 | 2) => iniciaisDoNome(nome, deUmNome) || '?';

export function modulosLiberados(permissoes: string | null) {
  const chaves = parsePermissoes(permissoes);
  if (chaves.length === 0) return 'Todos (sem restrição)';
  return MODULOS_PERMISSAO.filter(({ key }) => chaves.includes(key))
    .map(({ label }) => label)
    .join(', ');
}

const textoDaComissao = (valor: number | null) => (valor && valor > 0 ? String(valor) : '');

export const abrirFormulario = (usuario: Usuario) => ({
  nome: usuario.nome ?? '',
  cargo: usuario.cargo ?? '',
  telefone: usuario.telefone ?? '',
  venda: textoDaComissao(usuario.comissao_venda_pct ?? usuario.comissao_perc),
  instalacao: textoDaComissao(usuario.comissao_instalacao_pct),
  papel: usuario.papel ?? '',
  modulos: parsePermissoes(usuario.permissoes) as readonly string[],
});

export type DadosDoUsuario = ReturnType<typeof abrirFormulario>;

export const NOVO_USUARIO = {
  nome: '',
  email: '',
  telefone: '',
  cargo: '',
  comissao: '',
  papel: '',
  senha: '',
  confirmacao: '',
};
export type NovoUsuario = typeof NOVO_USUARIO;

export const TAMANHO_DA_SENHA = 6;

export function queixaDoNovo({ nome, email, senha, confirmacao }: NovoUsuario) {
  if (!nome.trim()) return 'Informe o nome';
  if (!email.trim()) return 'Informe o e-mail';
  if (senha.length < TAMANHO_DA_SENHA) return 'Senha precisa ter ao menos 6 caracteres';
  return senha === confirmacao ? null : 'As senhas não coincidem';
}
