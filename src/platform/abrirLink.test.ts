import { Linking } from 'react-native';
import { expect, test, vi } from 'vitest';
import { tentarAbrirLink } from './abrirLink';

test.each([
  ['HTTPS://loja.com.br/Cabos', 'https://loja.com.br/Cabos'],
  ['mailto:ana@loja.com.br', 'mailto:ana@loja.com.br'],
  ['javascript:alert(1)', undefined],
  [' javascript:alert(1)//https:', undefined],
  ['intent://loja.com.br#Intent;scheme=https;end', undefined],
])('the link %s opens %s', async (endereco, aberto) => {
  const abrir = vi.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  await tentarAbrirLink(endereco).catch(() => undefined);
  expect(abrir.mock.lastCall?.[0]).toBe(aberto);
  abrir.mockRestore();
});
