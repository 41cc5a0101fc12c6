import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { enqueueSync } from '@/core/db/fila';
import { enqueuePdfLayout, pdfLayoutPendente } from './fila';

test('the queue holds the newest layout of each kind', async () => {
  const bd = await novoBanco();
  await enqueueSync(bd, 'pdf_layout_config', 0, 'update', {});
  await bd.execAsync("UPDATE sync_queue SET payload = 'x'");
  await enqueuePdfLayout(bd, null, { cor: 1, salvar_como_modelo: true });
  await enqueuePdfLayout(bd, null, { cor: 2 });
  await enqueuePdfLayout(bd, null, { cor: 3, salvar_como_modelo: 1 });
  const fila = await bd.getAllAsync<{ payload: string }>('SELECT payload FROM sync_queue ORDER BY id');
  expect(fila.map(({ payload }) => JSON.parse(payload))).toEqual([{ cor: 2 }, { cor: 3, salvar_como_modelo: 1 }]);
  expect([await pdfLayoutPendente(bd, null), await pdfLayoutPendente(bd, 8)]).toEqual([true, false]);
});
