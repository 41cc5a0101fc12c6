import { expect, it } from 'vitest';
import { corpoDoCadastro, erroDoCadastro, faltaNoPasso, faltaParaEnviar, type Passo, VAZIO } from './regras';

const pj = {
  ...VAZIO,
  documento: '11.222.333/0001-81',
  cidade: 'Contagem',
  razao_social: 'Volt Certo Ltda',
  admin_nome: 'Davi',
  admin_email: 'davi@volt.com.br',
  senha: 'abcdefgh',
  senha_confirmation: 'abcdefgh',
};
const pf = { ...pj, tipo_pessoa: 'pf' as const, documento: '123.456.789-09', admin_nome: '' };

it.each<[Passo, object, string | undefined]>([
  [1, pj, undefined],
  [1, { ...pj, documento: '11.222.333/0001-8' }, 'CNPJ deve ter 14 dígitos.'],
  [1, { ...pf, documento: '123' }, 'CPF deve ter 11 dígitos.'],
  [1, { ...pj, cidade: ' A ' }, 'Informe a cidade.'],
  [2, pf, undefined],
  [2, { ...pj, razao_social: 'AB' }, 'Informe a razão social (mínimo 3 caracteres).'],
  [2, { ...pf, razao_social: 'AB' }, 'Informe o nome completo (mínimo 3 caracteres).'],
  [2, { ...pj, admin_nome: ' ' }, 'Informe o nome do administrador da conta.'],
])('leaving step %i with %o: %s', (passo, form, falta) => {
  expect(faltaNoPasso(passo, { ...VAZIO, ...form })).toBe(falta);
});

it.each([
  [pj, undefined],
  [{ ...pj, admin_email: ' ' }, 'Nome e e-mail são obrigatórios.'],
  [{ ...pj, senha: 'Abcde12', senha_confirmation: 'x' }, 'A senha deve ter pelo menos 8 caracteres.'],
  [{ ...pj, senha_confirmation: 'Abcdefgh' }, 'As senhas não conferem.'],
])('sending %o: %s', (form, falta) => {
  expect(faltaParaEnviar(form)).toBe(falta);
});

it('sends bare digits, leaves an empty address out and names a person once', () => {
  const corpo = JSON.parse(
    JSON.stringify(corpoDoCadastro({ ...pf, nome_fantasia: 'Volt', cep: '32017-170', numero: '' })),
  );
  expect(corpo).toMatchObject({
    documento: '12345678909',
    cep: '32017170',
    admin_nome: 'Volt Certo Ltda',
    nome_fantasia: 'Volt',
  });
  expect(corpo).not.toHaveProperty('numero');
});

it.each([
  [{ errors: { documento: [], senha: ['Curta.', 'Outra.'] }, message: 'x' }, 'Curta.'],
  [{ errors: {} }, 'Erro no cadastro. Verifique os dados.'],
  [{ message: 'Indisponível.', erro: 'x' }, 'Indisponível.'],
  [undefined, 'Erro no cadastro. Verifique sua conexão.'],
])('a refusal %o reads %s', (corpo, texto) => {
  expect(erroDoCadastro(corpo)).toBe(texto);
});
