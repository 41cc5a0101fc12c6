import { expect, test } from 'vitest';
import { destinoAbre, pedacosInline } from './destinos';

test.each([
  ['tela', 'mensagens', true],
  ['tela', 'constructor', false],
  ['externo', 'HTTPS://exemplo.com.br', true],
  ['externo', 'http://exemplo.com.br', false],
  ['artigo', '', false],
  ['nenhum', 'agenda', false],
])('the destination %s "%s" leads somewhere: %s', (tipo, valor, abre) => {
  expect(destinoAbre(tipo, valor)).toBe(abre);
});

test.each([
  ['um **dois** três', [{ t: 'um ' }, { t: 'dois', b: true }, { t: ' três' }]],
  [
    '[guia](https://a.br/x)**[b](https://c.br)**',
    [
      { t: 'guia', href: 'https://a.br/x' },
      { t: '[b](https://c.br)', b: true },
    ],
  ],
  ['[guia](http://a.br) ****', [{ t: '[guia](http://a.br) ****' }]],
  ['', []],
])('the marks in "%s"', (texto, pedacos) => {
  expect(pedacosInline(texto)).toEqual(pedacos);
});
