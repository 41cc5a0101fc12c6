import { expect, test } from 'vitest';
import { buscarBancos } from './bancos';
import { abrirFormulario, detectPixKeyType, maskAgencia, maskConta, maskTitular, queixaDaConta } from './regras';

test.each([
  ['ita', '184 341 412 652'],
  ['itau', '184 341 652'],
  ['33', '033 133 335 336 533 633'],
])('the search %s finds the banks %s', (texto, codigos) => {
  expect(
    buscarBancos(texto)
      .map(({ codigo }) => codigo)
      .join(' '),
  ).toBe(codigos);
});

test.each([
  [maskAgencia, '12345678', '1234-5'],
  [maskAgencia, '12a3', '123'],
  [maskConta, '12345-x', '12345-X'],
  [maskConta, '12345-67', '12345-6'],
  [maskConta, '12345678901234567', '1234567890123'],
  [maskConta, '123-a', '123-'],
  [maskTitular, '529.982.247-251', '52.998.224/7251'],
  [detectPixKeyType, ' 529.982.247-25 ', 'CPF'],
  [detectPixKeyType, '11222333000181', 'CNPJ'],
  [detectPixKeyType, 'ana@loja.com', 'E-mail'],
  [detectPixKeyType, '+5531988774410', 'Telefone'],
  [detectPixKeyType, '5531988774410', null],
  [detectPixKeyType, '123E4567-E89B-12D3-A456-426614174000', 'Chave aleatória'],
  [detectPixKeyType, '', null],
])('%o of %s', (regra, texto, esperado) => expect(regra(texto)).toBe(esperado));

test.each([
  ['', '', 'Atenção'],
  ['a', '', undefined],
  ['a', '1234567890', 'Documento inválido'],
  ['a', '1'.repeat(11), 'CPF inválido'],
  ['a', '1'.repeat(14), 'CNPJ inválido'],
  ['a', '529.982.247-25', undefined],
])('key "%s" with the holder "%s": %s', (chave_pix, doc_titular, queixa) => {
  expect(queixaDaConta(abrirFormulario({ chave_pix, doc_titular }))?.[0]).toBe(queixa);
});
