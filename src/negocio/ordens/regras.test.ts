import { expect, test } from 'vitest';
import { dataPorExtenso, enderecoExecucaoOs, estadoExecucao, foneDoCliente } from './regras';

test('days read as people say them', () => {
  expect(dataPorExtenso('2025-03-04T23:30:00', new Date(2025, 0, 1))).toBe('Terça, 4 de março');
  expect(dataPorExtenso('2025-03-04', new Date(2026, 0, 1))).toBe('Terça, 4 de março de 2025');
});

const viagem = { tipo: 'deslocamento', fim: 'x' };
const trabalho = { tipo: 'trabalho', fim: 'x' };

test.each([
  ['em_andamento', [], 'nao_iniciado'],
  ['aberta', [{ ...viagem, fim: null }, trabalho], 'em_deslocamento'],
  ['pausada', [viagem], 'no_local'],
  ['pausada', [{ ...trabalho, fim: null }, viagem], 'executando'],
  ['em_andamento', [viagem, trabalho], 'pausado'],
  ['cancelada', [{ ...trabalho, fim: null }], 'finalizado'],
])('an order "%s" with %j is %s', (status, trechos, estado) => {
  expect(estadoExecucao({ status }, trechos)).toBe(estado);
});

test('the address prefers the names of the service, also where they are empty', () => {
  const os = { endereco: ' Rua A ', exec_numero: '10', bairro: 'Centro', cidade: 'Campinas', estado: 'SP' };
  expect(enderecoExecucaoOs(os)).toBe('Rua A, 10, Centro, Campinas, SP');
  expect(enderecoExecucaoOs({ ...os, exec_logradouro: '', exec_cidade: 'Itu' })).toBe('10, Centro, Itu, SP');
});

test("a short telephone gives way to that of a visit, but only the same client's", () => {
  const os = { cliente_id: 1, cliente_nome: 'Ana', cliente_telefone: '12345' };
  const deOutra = { cliente_id: 2, cliente_nome: 'Ana', cliente_telefone: '11999990000' };
  expect(foneDoCliente(os, [deOutra])).toBeNull();
  expect(foneDoCliente(os, [deOutra, { cliente_nome: ' ana', cliente_telefone: '1198765432' }])).toBe('1198765432');
});
