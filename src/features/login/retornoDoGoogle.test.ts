/*
 * Checks how each ending of the sign-in page is read: a code, a quiet `undefined` for a cancelled
 * sign-in, or an error with a text to show.
 */
import { expect, it } from 'vitest';
import { lerRetorno, NAO_ENTROU, RETORNO } from './retornoDoGoogle';

it.each([
  ['?code=abc', 'abc'],
  ['?error=cancelled', undefined],
])('the return address with "%s" gives %s', (consulta, codigo) => {
  expect(lerRetorno(RETORNO + consulta)).toBe(codigo);
});

// Protocol and path are checked before the code, so the first two rows fail although they carry
// one. The last has neither code nor error and gets the text passed in.
it.each([
  ['outro:/oauthredirect?code=abc', 'Retorno de autenticação inválido.'],
  ['kolvimart:/outra?code=abc', 'Retorno de autenticação inválido.'],
  [`${RETORNO}?error=negado&message=Conta%20bloqueada`, 'Conta bloqueada'],
  [`${RETORNO}?error=negado`, NAO_ENTROU],
  [RETORNO, 'Não concluiu.'],
])('the return address %s is refused: %s', (endereco, mensagem) => {
  expect(() => lerRetorno(endereco, 'Não concluiu.')).toThrow(mensagem);
});
