import { ligarTelefoneSemServico } from '@tests/node/telefoneSemServico';
import { expect, test } from 'vitest';
import { REGISTROS } from '@/registros/todos';

test('each kind of change that no batch takes along has a way of its own', async () => {
  const t = await ligarTelefoneSemServico();
  for (const [tipo, { sozinha }] of Object.entries(REGISTROS))
    if (sozinha) await t.enfileirar(tipo, 1, 'update', { acao: 'status' });
  const { caminhos } = await t.enviar();
  expect(caminhos).not.toContain('/push');
  const paradas = (await t.fila()).filter(({ tentativas }) => tentativas === 0);
  expect(paradas.map(({ entidade }) => entidade)).toEqual([]);
});
