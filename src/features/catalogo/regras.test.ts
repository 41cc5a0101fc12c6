import { afterEach, expect, test, vi } from 'vitest';
import { chavesRepetidas } from './cadastros/cadastros';
import { slugificar } from './categorias/categorias';
import { buscarNichos, resolverTipo } from './categorias/nichos';
import { marcar } from './formulario';
import { sugerir } from './picker/consultas';
import { aplicarPromocao, limitarMargem, margem, precoPorMargem, slugNome } from './regras';

afterEach(() => vi.useRealTimers());

test.each([
  [{ preco: 100, preco_promocional: 80 }, 80, 100],
  [{ preco: 100, preco_promocional: 0 }, 100, null],
  [{ preco: 100, preco_promocional: 80, promocao_fim: '2025-03-10 15:00:00' }, 80, 100],
  [{ preco: 100, preco_promocional: 80, promocao_fim: '2025-03-10 14:59:59.999' }, 100, null],
  [{ preco: 100, preco_promocional: 80, promocao_fim: 'em breve' }, 80, 100],
  [{ preco: null, preco_promocional: 80 }, 80, null],
  [{ preco: null }, 0, null],
])('%o costs %s today, in place of %s', (item, preco, preco_tabela) => {
  vi.setSystemTime('2025-03-10T15:00:00Z');
  expect(aplicarPromocao([item])).toMatchObject([{ preco, preco_tabela, em_promocao: preco === 80 }]);
});

test('a margin field holds digits and one comma, and 99 at most', () => {
  const casos = { ',': ',', abc: '', '1.2.3': '1,23', '-5': '5', '5,': '5,', '150': '99', '99,5': '99', '099': '099' };
  expect(Object.keys(casos).map(limitarMargem)).toEqual(Object.values(casos));
});

test.each([
  ['100', '30', '142.86'],
  ['100', '150', '10000.00'],
  ['12,5', '20', '15.63'],
  ['', '30', null],
  ['100', '-5', null],
])('a cost of %s at %s per cent sells for %s', (custo, parte, preco) => {
  expect(precoPorMargem(custo, parte)).toBe(preco);
});

test.each([
  [200, 195, 3],
  [100, 120, -20],
  [100, 0, null],
])('a price of %s on a cost of %s is a margin of %s', (preco, custo, esperada) => {
  expect(margem({ preco, custo })).toBe(esperada);
});

test('names are compared without accents, case and punctuation', () => {
  expect([' Elétrica & Cia. ', 'AÇO-INOX 304', '---', null].map(slugNome)).toEqual([
    'eletrica cia',
    'aco inox 304',
    '',
    '',
  ]);
  expect(slugificar(' Câmeras & CFTV! ')).toBe('cameras-cftv');
  const lista = ['Câmera', 'camera', 'CAMERA', 'Cabo-UTP', 'cabo utp', 'Fonte'].map((nome) => ({ nome, usos: 1 }));
  expect([...chavesRepetidas(lista)]).toEqual(['camera', 'cabo utp']);
});

test.each([
  ['ELETRICA.', 'Elétrica', []],
  ['eletr', undefined, ['Eletroduto', 'Elétrica']],
  ['Câmera ', 'Câmera', ['CAMERA', 'Câmera']],
  ['camera', 'CAMERA', ['CAMERA', 'Câmera']],
  ['---', undefined, ['---']],
])('"%s" in a name field becomes %s and suggests %o', (texto, equivalente, sugestoes) => {
  const nomes = ['---', 'CAMERA', 'Câmera', 'Eletroduto', 'Elétrica'].map((nome) => ({ nome }));
  expect(sugerir(nomes, texto)).toEqual({ equivalente, sugestoes: sugestoes.map((nome) => ({ nome })) });
});

test('markup is appended on a line of its own where it needs one', () => {
  expect(marcar(marcar(marcar('Câmera', 'negrito'), 'titulo'), 'lista')).toBe(
    'Câmera **texto**\n\n## Subtitulo\n- item\n',
  );
  expect(marcar('', 'titulo')).toBe('## Subtitulo\n');
});

test('areas of work are typed by their words and found without accents', () => {
  const nomes = ['Cerca elétrica', 'Eletrica predial', 'CÂMERAS', 'Smartphones'];
  expect(nomes.map(resolverTipo)).toEqual(['seguranca', 'outros', 'seguranca', 'automacao']);
  expect(buscarNichos(' eletrica').map(({ titulo, nichos }) => [titulo, nichos.length])).toEqual([
    ['Segurança Eletrônica', 1],
    ['Elétrica', 5],
  ]);
});
