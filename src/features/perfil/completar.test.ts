import { expect, it } from 'vitest';
import { corpoCompletar, errosDoServidor, validarPerfil } from './completar';

const bom = {
  tipo: 'pj' as const,
  documento: '11.222.333/0001-81',
  nome: ' Volt Certo Ltda ',
  fantasia: ' ',
  cidade: 'Ji',
  uf: '',
  rua: 'Rua A ',
  numero: '',
};

it.each([
  [{}, {}],
  [{ documento: '..' }, { documento: 'Informe o CNPJ.' }],
  [{ tipo: 'pf' as const, documento: '' }, { documento: 'Informe o CPF.' }],
  [{ tipo: 'pf' as const, documento: '123.456.789-00' }, { documento: 'CPF inválido. Confira os números.' }],
  [
    { nome: ' A ', cidade: 'B' },
    { nome: 'Informe o nome da empresa.', cidade: 'Informe a cidade.' },
  ],
])('the profile with %j has the errors %j', (mudanca, erros) => {
  expect(validarPerfil({ ...bom, ...mudanca })).toEqual(erros);
});

it('sends what is filled in and null for the rest', () => {
  expect(corpoCompletar(bom)).toEqual({
    tipo_pessoa: 'pj',
    documento: '11222333000181',
    razao_social: 'Volt Certo Ltda',
    nome_fantasia: null,
    cidade: 'Ji',
    estado: null,
    logradouro: 'Rua A',
    numero: null,
    plataforma: 'app',
  });
  expect(corpoCompletar({ ...bom, tipo: 'pf', fantasia: 'Nova Era ' }).nome_fantasia).toBe('Nova Era');
});

it.each([
  [{ campos: { razao_social: ['Curto.'], estado: ['x'] }, message: 'y' }, { nome: 'Curto.' }],
  [{ campos: { documento: [] }, message: 'Confira.' }, { geral: 'Confira.' }],
  [undefined, { geral: 'Não foi possível salvar agora. Tente de novo.' }],
])('a refusal %j reads %j', (corpo, erros) => {
  expect(errosDoServidor(corpo)).toEqual(erros);
});
