/*
 * Checks the password rules, the form validation and the mapping of refusals to fields, each with
 * a table of cases. The expected values name rule ids or form fields, so renaming one of those
 * breaks the tests.
 */
import { expect, it } from 'vitest';
import { errosDoServidor, regrasDaSenha, validarCadastro } from './cadastro';

// Accented letters do not count as upper or lower case: "École123" fails `up` because É is its
// only capital, while "ÉCOLE123" passes it thanks to the C. Eight blanks satisfy the length alone.
it.each([
  ['Abcde12', ['len']],
  ['abcdefg1', ['up']],
  ['ÉCOLE123', ['low']],
  ['École123', ['up']],
  ['        ', ['up', 'low', 'num']],
  ['Abcdefg1', []],
])('the password "%s" fails %j', (senha, faltam) => {
  expect(
    regrasDaSenha(senha)
      .filter(({ ok }) => !ok)
      .map(({ id }) => id),
  ).toEqual(faltam);
});

const bom = { nome: 'Ana', email: 'ana@oficina.com.br', senha: 'Abcdefg1' };
it.each([
  [{}, []],
  [{ nome: '', email: ' ', senha: '' }, ['nome', 'email', 'senha']],
  [{ nome: ' A ' }, ['nome']],
  [{ email: ' ana@oficina.com.br ' }, []],
  [{ email: 'ana@mail.oficina.c' }, []],
  [{ email: 'a na@oficina.com' }, ['email']],
  [{ email: 'ana@ofi@cina.com' }, ['email']],
  [{ email: '@oficina.com' }, ['email']],
  [{ email: 'ana@oficina.c' }, ['email']],
  [{ senha: 'abcdefgh' }, ['senha']],
])('a sign-up with %j has errors in %j', (mudanca, campos) => {
  // Each case changes only some fields of a valid form, so an error in another field fails the
  // test too. Key order matters here: name, e-mail, password.
  expect(Object.keys(validarCadastro({ ...bom, ...mudanca }))).toEqual(campos);
});

it.each([
  [undefined, undefined, { geral: expect.stringMatching(/^Sem conexão/) }],
  [409, {}, { email: expect.stringContaining('"Esqueci a senha"') }],
  [409, { message: 'Já existe.' }, { email: 'Já existe.' }],
  [422, { message: 'Confira.', campos: { email: ['Inválido.', 'Outro.'], senha: [] } }, { email: 'Inválido.' }],
  [422, { message: 'Confira.', campos: { convite: ['Venceu.'] } }, { geral: 'Confira.' }],
  [422, {}, { geral: 'Não foi possível criar a conta. Tente novamente.' }],
  [429, { message: 'x' }, { geral: 'Muitas tentativas. Aguarde um minuto e tente de novo.' }],
  [503, { message: 'x' }, { geral: 'Servidor em manutenção. Tente novamente em breve.' }],
])('a refusal with status %s and %j', (status, corpo, erros) => {
  // `toEqual` ignores keys whose value is undefined, so the expected object lists only the fields
  // that have a message.
  expect(errosDoServidor(status, corpo)).toEqual(erros);
});
