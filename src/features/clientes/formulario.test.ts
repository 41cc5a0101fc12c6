/*
 * Checks the rules of the client form as pure functions, without rendering anything: documents,
 * birth dates, phone numbers, the seller's name and the initials. Most cases start from a stored
 * record opened as a form, change one thing and compare what comes out.
 */
import { expect, test } from 'vitest';
import type { Cliente } from './clientes';
import {
  abrirFormulario,
  CLIENTE_NOVO,
  digitarDocumento,
  faltaNascimento,
  paraEnviar,
  paraGuardar,
  queixaDoDocumento,
  trocarNumero,
} from './formulario';
import { iniciaisDoCadastro } from './regras';

/**
 * Fields left out of the partial record open as empty texts, and a type among them replaces 'pf'.
 */
const guardado = (campos: Partial<Cliente>) => abrirFormulario({ tipo: 'pf', ...campos } as Cliente);

// The mask is applied only when the digit count fits the type, 11 for 'pf' and 14 for 'pj'; the
// last two cases have the other count and pass through unchanged.
test.each([
  ['a CPF without punctuation gets it', 'pf', '52998224725', '529.982.247-25'],
  ['a CNPJ on a person’s record keeps all its digits', 'pf', '11.222.333/0001-81', '11.222.333/0001-81'],
  ['a CPF on a company’s record keeps its own punctuation', 'pj', '529.982.247-25', '529.982.247-25'],
])('%s', (_caso, tipo, cpf_cnpj, mostrado) => {
  expect(guardado({ tipo, cpf_cnpj }).cpf_cnpj).toBe(mostrado);
});

// Columns are the typed text, the text before it and the result. Going from 11 to 12 digits
// applies the mask, which drops the twelfth. Going from 14 to 13, or from 13 to 12, leaves both
// sides above 11, so the typed text is kept as it is.
test.each([
  ['punctuation grows with the digits', '5299', '529', '529.9'],
  ['digits beyond a CPF are not taken', '529.982.247-251', '529.982.247-25', '529.982.247-25'],
  ['a longer number loses only what is taken away', '11.222.333/0001-8', '11.222.333/0001-81', '11.222.333/0001-8'],
  ['until it fits', '112223330001', '1122233300018', '112223330001'],
])('typing a person’s document: %s', (_caso, digitado, antes, depois) => {
  expect(digitarDocumento(digitado, antes, 'pf')).toBe(depois);
});

// The first number has 9 digits and is not checked at all; the last differs from the valid one
// only in its final check digit.
test('only a complete document is judged', () => {
  expect(['529.982.247', '529.982.247-25', '529.982.247-26'].map((cpf) => queixaDoDocumento(cpf, 'pf'))).toEqual([
    undefined,
    undefined,
    'CPF inválido',
  ]);
});

// The last two columns are whether the form must complain and what is sent. They part ways for the
// company: no complaint, yet the half-typed date is still sent as null.
test.each([
  ['half typed', 'pf', '12/05', true, null],
  ['no day of the calendar', 'pf', '31/04/1980', true, null],
  ['whole', 'pf', '1980-05-12', false, '1980-05-12'],
  ['none', 'pf', '', false, null],
  ['half typed before the client became a company, whose form hides it', 'pj', '12/05', false, null],
] as const)('a birth date: %s', (_caso, tipo, nascimento, falta, enviado) => {
  const dados = { ...CLIENTE_NOVO, tipo, nascimento };
  expect([faltaNascimento(dados), paraEnviar(dados).nascimento]).toEqual([falta, enviado]);
});

const [CELULAR, FIXO, OUTRO] = ['(31) 98411-0237', '(31) 3222-1100', '(31) 99777-1234'];

// The WhatsApp number follows only if it equals the main number, which is the mobile or, without
// one, the landline. Digits alone are compared, so the first case matches despite its missing
// punctuation.
test.each([
  ['was the mobile: it goes along', { celular: CELULAR, whatsapp_numero: '31984110237' }, { celular: OUTRO }, OUTRO],
  [
    'was the landline: the first mobile takes over',
    { telefone: FIXO, whatsapp_numero: FIXO },
    { celular: OUTRO },
    OUTRO,
  ],
  [
    'is the mobile: another landline changes nothing',
    { celular: CELULAR, whatsapp_numero: CELULAR },
    { telefone: FIXO },
    CELULAR,
  ],
  ['is one of its own: it stays', { celular: CELULAR, whatsapp_numero: FIXO }, { celular: OUTRO }, FIXO],
  ['is none: it stays empty', {}, { celular: OUTRO }, ''],
])('a client with a new number, whose WhatsApp %s', (_caso, cliente, novo, whatsapp) => {
  const antes = guardado(cliente);
  // trocarNumero returns just the changed fields, hence the merge over the earlier form.
  expect({ ...antes, ...trocarNumero(antes, novo) }).toMatchObject({ ...novo, whatsapp_numero: whatsapp });
});

// Seller 9 is absent from the list, so the name can only come from the stored client; 2 is found
// in the list, and null matches nobody.
test('a client keeps the name of a seller who left, and takes that of the next one', () => {
  const antes = { tipo: 'pf', nome: 'Ana', vendedor_id: 9, vendedor_nome: 'Dora (saiu)' } as Cliente;
  const vendedores = [{ id: 2, nome: 'Rafael' }];
  const guardar = (vendedor_id: number | null) =>
    paraGuardar({ ...abrirFormulario(antes), vendedor_id }, vendedores, antes).vendedor_nome;
  expect([9, 2, null].map(guardar)).toEqual(['Dora (saiu)', 'Rafael', null]);
});

// Both expected emojis take two UTF-16 units, so cutting a word after its first unit would leave
// half a character.
test('a name made of emojis alone shows whole ones beside it', () => {
  expect(iniciaisDoCadastro('🔧 ⚡ 🏠', 'pf')).toBe('🔧🏠');
});
