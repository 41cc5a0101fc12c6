import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';
import type { Ordem } from '@/negocio/ordens/registros';
import { enderecoDoCliente } from '@/registros/endereco';

test("every field of a client's address reaches a colleague's picker, her order, its form and its paper", async () => {
  const servico = await abrirServico();
  const marina = await ligarTelefone(servico.endereco);
  const { novoCliente, salvarNovoCliente } = await import('@/features/clientes/picker/novoCliente');
  const endereco = enderecoDoCliente.cada((campo) => campo.toUpperCase());
  await salvarNovoCliente(marina.bd, { ...novoCliente('Iara Mendes'), ...endereco });
  await marina.fullSync();

  const helena = await ligarTelefone(servico.endereco, 'helena@demo.com.br');
  await helena.fullSync();
  const { procurarClientes } = await import('@/features/clientes/picker/escolhido');
  const { handleClienteChange, NOVA_OS } = await import('./formulario');
  const { criarOs } = await import('./salvar');
  const [cliente = null] = await procurarClientes(helena.bd, 'Iara Mendes');
  const nova = { ...NOVA_OS, ...handleClienteChange(NOVA_OS, cliente), titulo: 'Trocar a câmera' };
  await criarOs(helena.bd, nova, 1);
  await helena.fullSync();

  await marina.fullSync();
  const [os] = await marina.ler<Ordem>("SELECT * FROM os WHERE titulo = 'Trocar a câmera'");
  const { abrirEdicao } = await import('./formulario');
  const { buildHTML } = await import('../relatorio/documento');
  const digitados = Object.values(endereco);
  expect(Object.values(abrirEdicao(os as Ordem))).toEqual(expect.arrayContaining(digitados));
  expect(buildHTML(os as Ordem, [], [], 'Sol Forte', [])).toContain(digitados.join(', '));
});
