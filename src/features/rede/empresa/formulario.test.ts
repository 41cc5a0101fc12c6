/*
 * Runs the real form code against a test service to check how saves from the same opening are
 * merged.
 */
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';

test('a corrected site address stays the one on show, though a colleague has hidden the site meanwhile', async () => {
  await ligarTelefone((await abrirServico()).endereco);
  // Imported here and not at the top, so the module loads after the phone is set up.
  const { abrirFormulario, buscarParaEditar, salvarPagina } = await import('./formulario');
  const abrir = async () => abrirFormulario(await buscarParaEditar());
  const antes = await abrir();
  await salvarPagina({ ...antes, site_origem: 'outro', site_url: 'https://duarte.com' }, antes);
  const aberto = await abrir();
  await salvarPagina({ ...aberto, site_origem: 'nenhum', bio: 'Energia solar' }, aberto);
  // Starts from the same aberto as the save before, so its bio and site_origem are already out of
  // date.
  await salvarPagina({ ...aberto, site_url: 'https://duarte.com.br' }, aberto);
  expect(await abrir()).toMatchObject({
    site_origem: 'outro',
    site_url: 'https://duarte.com.br',
    bio: 'Energia solar',
  });
});
