import { ligarAparelho } from '@tests/node/aparelho';
import { expect, test, vi } from 'vitest';

vi.mock('@/ui/widgets/Ico', () => ({ carregarIcones: async () => undefined }));

test('a phone that stopped halfway through a simulated login forgets the operator', async () => {
  const { segredos } = ligarAparelho('http://servico.invalid');
  segredos.set('auth_token_dev_backup', 'do-operador').set('auth_user_dev_backup', '{"id":1}');
  const { bootstrap } = await import('./bootstrap');
  await bootstrap();
  expect([...segredos.keys()]).toEqual([]);
});
