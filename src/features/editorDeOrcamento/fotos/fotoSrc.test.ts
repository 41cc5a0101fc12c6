import { expect, test } from 'vitest';
import { fotoSrc } from './fotoSrc';

test.each([
  ['file:///fotos/a.jpg', 'file:///fotos/a.jpg'],
  ['arquivo://documentos/a.jpg', 'arquivo://documentos/a.jpg'],
  ['/storage/a.jpg', 'http://servico.invalid/storage/a.jpg'],
])('a photo at %s is shown from %s', (uri, fonte) => expect(fotoSrc({ uri })).toBe(fonte));
