/*
 * Checks a quick sign-up before it is sent and turns the service's refusal into messages
 * afterwards. Both steps give the same shape, so a form can show local and remote complaints in
 * the same places. The password rules sit in one table that serves the rule-by-rule list as well
 * as the yes-or-no check, so the two cannot disagree.
 */
import type { Recusa } from '@/core/session/recusa';

export type Cadastro = { nome: string; email: string; senha: string };
/**
 * A field's key holds the complaint about it, not its value; a missing or undefined key means no
 * complaint.
 */
export type ErrosDoCadastro = Partial<Cadastro> & {
  /** Concerns the whole form. */
  geral?: string;
};

const REGRAS = [
  { id: 'len', label: '8 caracteres', curto: '8+ caracteres', vale: (senha: string) => senha.length >= 8 },
  { id: 'up', label: 'Letra maiúscula', curto: 'Maiúscula', vale: (senha: string) => /[A-Z]/.test(senha) },
  { id: 'low', label: 'Letra minúscula', curto: 'Minúscula', vale: (senha: string) => /[a-z]/.test(senha) },
  { id: 'num', label: 'Um número', curto: 'Número', vale: (senha: string) => /[0-9]/.test(senha) },
] as const;

/**
 * Leaves the test function out and adds its result: "Abcde12" has seven characters, so `len` gets
 * `ok` false and the other three true.
 */
export const regrasDaSenha = (senha: string) => REGRAS.map(({ vale, ...regra }) => ({ ...regra, ok: vale(senha) }));

export const senhaValida = (senha: string) => REGRAS.every(({ vale }) => vale(senha));

/** Checks the quick sign-up before it is sent. */
export function validarCadastro({ nome, email, senha }: Cadastro): ErrosDoCadastro {
  const erros: ErrosDoCadastro = {};
  if (nome.trim().length < 2) erros.nome = 'Informe seu nome.';
  if (!email.trim()) erros.email = 'Informe seu e-mail.';
  else if (!/^[^\s@]+@[^\s@][^\s@.]*\.[^\s@]{2,}$/.test(email.trim()))
    erros.email = 'Esse e-mail não parece certo. Confira se digitou tudo.';
  if (!senha) erros.senha = 'Crie uma senha.';
  else if (!senhaValida(senha)) erros.senha = 'A senha precisa ter 8 caracteres, letra maiúscula, minúscula e número.';
  return erros;
}

export const SEM_CONEXAO = 'Sem conexão com a internet. Verifique sua rede e tente novamente.';
export const EM_MANUTENCAO = 'Servidor em manutenção. Tente novamente em breve.';

/** Puts the service's refusal of a quick sign-up under the fields that it is about. */
export function errosDoServidor(status: number | undefined, corpo: Recusa = {}): ErrosDoCadastro {
  const { campos, message } = corpo;
  // No status means that no answer came, so this goes before the comparisons with numbers.
  if (!status) return { geral: SEM_CONEXAO };
  if (status === 409)
    return {
      email: message || 'Este e-mail já tem cadastro. Entre com a sua senha ou toque em "Esqueci a senha".',
    };
  if (status === 422 && campos) {
    const { nome, email, senha } = campos;
    // Only the first message of each field is kept. When the complaints concern other fields, such
    // as `convite`, the general message is used, since the form has no place for them.
    return nome || email || senha ? { nome: nome?.[0], email: email?.[0], senha: senha?.[0] } : { geral: message };
  }
  if (status === 429) return { geral: 'Muitas tentativas. Aguarde um minuto e tente de novo.' };
  if (status >= 500) return { geral: EM_MANUTENCAO };
  return { geral: message || 'Não foi possível criar a conta. Tente novamente.' };
}
