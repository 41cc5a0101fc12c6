import { afterEach, beforeEach, expect, test } from 'vitest';
import { semearDemo } from '../../../service/demo';
import { criarServico, type Servico } from '../../../service/servidor';
import { ligarTelefone } from '../../../tests/node/telefone';

let servico: Servico;
beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
});
afterEach(() => servico.fechar());

const noServico = (tabela: string) => servico.armazem.listar(1, tabela);

test('what was made offline reaches the service once, whole and tied together, though every first answer is lost', async () => {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const antes = Object.fromEntries(
    ['clientes', 'orcamentos', 'orcamento_pacotes', 'orcamento_itens', 'os', 'os_notas'].map((tabela) => [
      tabela,
      noServico(tabela).length,
    ]),
  );
  const cliente = await t.criar('clientes', { nome: 'Iara Lopes' });
  const orcamento = await t.criar('orcamentos', {
    numero: 'RASCUNHO-1',
    cliente_id: cliente,
    status: 'rascunho',
    total: 100,
  });
  const versao = await t.criar('orcamento_pacotes', { orcamento_id: orcamento, nome: 'Completa', ordem: 0 });
  const item = await t.criar(
    'orcamento_itens',
    { orcamento_id: orcamento, pacote_id: versao, descricao: 'Câmera', quantidade: 2, preco_unit: 50, total: 100 },
    { id_orcamento: orcamento, pacote_id: versao, descricao: 'Câmera', quantidade: 2, preco_unitario: 50, total: 100 },
  );
  const os = await t.criar('os', { numero: 'OS-LOCAL-1', titulo: 'Instalar', cliente_id: cliente, status: 'aberta' });
  const nota = await t.criar('os_notas', { os_id: os, texto: 'Levar escada', autor_nome: 'Marina' });
  await t.mudar('os_notas', nota, { texto: 'Levar escada alta' }, { id_filho_local: nota, texto: 'Levar escada alta' });

  for (let vez = 0; vez < 6; vez++) {
    if (vez % 2 === 0) servico.falhas.preparar({ caminho: '/push', tipo: 'perder', vezes: 2 });
    await t.fullSync().catch(() => undefined);
  }

  expect(await t.ler('SELECT * FROM sync_queue')).toEqual([]);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
  for (const [tabela, total] of Object.entries(antes)) {
    expect(noServico(tabela), tabela).toHaveLength(total + 1);
    expect(await t.ler(`SELECT id FROM ${tabela}`), tabela).toHaveLength(total + 1);
  }
  const [clienteLa, orcamentoLa, versaoLa, itemLa, osLa, notaLa] = [
    'clientes',
    'orcamentos',
    'orcamento_pacotes',
    'orcamento_itens',
    'os',
    'os_notas',
  ].map((tabela) => noServico(tabela).at(-1));
  expect(orcamentoLa).toMatchObject({ cliente_id: clienteLa?.id });
  expect(versaoLa).toMatchObject({ orcamento_id: orcamentoLa?.id });
  expect(itemLa).toMatchObject({ orcamento_id: orcamentoLa?.id, pacote_id: versaoLa?.id });
  expect(osLa).toMatchObject({ cliente_id: clienteLa?.id });
  expect(notaLa).toMatchObject({ os_id: osLa?.id, texto: 'Levar escada alta' });
  expect(await t.ler(`SELECT server_id, orcamento_id, pacote_id FROM orcamento_itens WHERE id = ${item}`)).toEqual([
    { server_id: itemLa?.id, orcamento_id: orcamento, pacote_id: versao },
  ]);
  expect(await t.ler(`SELECT server_id, os_id FROM os_notas WHERE id = ${nota}`)).toEqual([
    { server_id: notaLa?.id, os_id: os },
  ]);
});
