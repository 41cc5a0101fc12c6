import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { escreverTexto, existe, pastaCache, pastaDocumentos } from '@/platform/arquivos';
import { limparSobras } from './sobras';

const HORA_MS = 3_600_000;

test('what lay in the cache a day ago goes; what is newer, or is not ours, stays', async () => {
  const bd = await novoBanco();
  const deixar = (nomes: string[]) => Promise.all(nomes.map((nome) => escreverTexto(nome, 'x')));
  const velhos = ['pdf-1/Recibo.pdf', 'Print/a.pdf', 'ImagePicker/b.jpg', 'c.jpg'].map((nome) => pastaCache + nome);
  const alheios = [
    `${pastaCache}image_cache/d`,
    `${pastaCache}ExponentAsset-e.ttf`,
    `${pastaCache}app.apk`,
    `${pastaDocumentos}f.jpg`,
  ];
  const novo = `${pastaCache}ImagePicker/g.jpg`;
  await deixar([...velhos, ...alheios]);
  await limparSobras(bd, 0);
  await limparSobras(bd, 23 * HORA_MS);
  expect(await Promise.all(velhos.map(existe))).not.toContain(false);
  await deixar([novo]);
  await limparSobras(bd, 25 * HORA_MS);
  expect(await Promise.all(velhos.map(existe))).not.toContain(true);
  expect(await Promise.all([novo, ...alheios].map(existe))).not.toContain(false);
});
