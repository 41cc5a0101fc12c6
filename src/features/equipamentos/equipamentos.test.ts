import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';

test('a registration whose answer was lost and that is sent again, corrected, makes one record', async () => {
  const servico = await abrirServico();
  const { bd, ler } = await ligarTelefone(servico.endereco);
  const { fichaDe, salvarEquipamento } = await import('./equipamentos');
  const noServico = () => servico.armazem.listar(1, 'equipamentos_instalados');
  const antes = noServico().length;
  const destino = { clienteId: -5, cliente: 2, chave: 'chave-1' };
  const ficha = { ...fichaDe(), modelo: 'Câmera', fabricante: 'Visora' };

  servico.falhas.preparar({ caminho: '/equipamentos', tipo: 'perder' });
  await expect(salvarEquipamento(bd, destino, ficha, fichaDe())).rejects.toThrow();
  expect(await salvarEquipamento(bd, destino, { ...ficha, modelo: 'Câmera dome', fabricante: '' }, fichaDe())).toBe(
    true,
  );

  expect(noServico()).toHaveLength(antes + 1);
  const novo = noServico().at(-1);
  expect(novo).toMatchObject({ id_cliente: 2, modelo: 'Câmera dome', fabricante: null });
  expect(await ler('SELECT id, id_cliente, modelo FROM equipamentos_instalados')).toEqual([
    { id: novo?.id, id_cliente: -5, modelo: 'Câmera dome' },
  ]);
});
