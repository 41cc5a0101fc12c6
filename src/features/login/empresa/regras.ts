import type { Recusa } from '@/core/session/recusa';
import { soDigitos, type TipoPessoa } from '@/ui/textos/mascaras';

/** The sign-up of a company as it is typed. For a natural person, the legal name is also the administrator's. */
export const VAZIO = {
  tipo_pessoa: 'pj' as TipoPessoa,
  documento: '',
  cidade: '',
  estado: '',
  cep: '',
  logradouro: '',
  numero: '',
  bairro: '',
  razao_social: '',
  nome_fantasia: '',
  admin_nome: '',
  admin_telefone: '',
  admin_cargo: '',
  admin_email: '',
  senha: '',
  senha_confirmation: '',
};

export type CadastroDaEmpresa = typeof VAZIO;
export type Passo = 1 | 2 | 3;

export const DOCUMENTOS = { pj: { rotulo: 'CNPJ', digitos: 14 }, pf: { rotulo: 'CPF', digitos: 11 } } as const;

/** Why the form cannot leave a step yet. */
export function faltaNoPasso(passo: Passo, form: CadastroDaEmpresa): string | undefined {
  const pj = form.tipo_pessoa === 'pj';
  if (passo === 1) {
    const { rotulo, digitos } = DOCUMENTOS[form.tipo_pessoa];
    if (soDigitos(form.documento).length !== digitos) return `${rotulo} deve ter ${digitos} dígitos.`;
    if (form.cidade.trim().length < 2) return 'Informe a cidade.';
  }
  if (passo === 2) {
    if (form.razao_social.trim().length < 3)
      return `Informe ${pj ? 'a razão social' : 'o nome completo'} (mínimo 3 caracteres).`;
    if (pj && !form.admin_nome.trim()) return 'Informe o nome do administrador da conta.';
  }
  return undefined;
}

const nomeDoAdministrador = (form: CadastroDaEmpresa) => form.admin_nome.trim() || form.razao_social.trim();

/** Why the form cannot be sent yet. */
export function faltaParaEnviar(form: CadastroDaEmpresa): string | undefined {
  if (!nomeDoAdministrador(form) || !form.admin_email.trim()) return 'Nome e e-mail são obrigatórios.';
  if (form.senha.length < 8) return 'A senha deve ter pelo menos 8 caracteres.';
  return form.senha === form.senha_confirmation ? undefined : 'As senhas não conferem.';
}

export const corpoDoCadastro = (form: CadastroDaEmpresa) => ({
  ...form,
  documento: soDigitos(form.documento),
  admin_nome: nomeDoAdministrador(form),
  // An absent key, not an empty text, says that the address was left out.
  estado: form.estado || undefined,
  logradouro: form.logradouro || undefined,
  numero: form.numero || undefined,
  bairro: form.bairro || undefined,
  cep: form.cep ? soDigitos(form.cep) : undefined,
});

export function erroDoCadastro({ errors, message, erro }: Recusa = {}): string {
  if (errors) return Object.values(errors).flat()[0] || 'Erro no cadastro. Verifique os dados.';
  return message || erro || 'Erro no cadastro. Verifique sua conexão.';
}
