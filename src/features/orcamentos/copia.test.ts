import { semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import { novoBanco } from '@tests/node/bancoDeTeste';
import { ligarTelefone } from '@tests/node/telefone';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import { cancelarVersaoPendente } from '@/core/sync/envio/criacoes';
import { salvarClausulasNaFila } from '@/negocio/orcamentos/clausulas';
import { salvarItensComMerge, totalDoItem } from '@/negocio/orcamentos/itens';
import { duplicarOrcamentoNaFila, semNumeroDaOrigem } from './copia';

let servico: Servico;
let bd: Banco;
beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
  bd = await novoBanco();
});
afterEach(() => servico.fechar());

const fila = async (de = bd) =>
  (
    await de.getAllAsync<{ operacao: string; entidade: string; payload: string }>(
      'SELECT entidade, operacao, payload FROM sync_queue ORDER BY id',
    )
  ).map(({ entidade, operacao, payload }) => [`${operacao} ${entidade}`, JSON.parse(payload)]);

test.each([
  [{ quantidade: 2, preco_unit: 10.5, desconto: 1 }, 20],
  [{ quantidade: '2,5', preco_unit: '10' }, 25],
  [{ quantidade: '', preco_unit: 10 }, 0],
  [{ quantidade: 1, preco_unit: 10, desconto: 11 }, 0],
])('total of %j', (item, total) => expect(totalDoItem(item)).toBe(total));

test.each([
  ['Ref. ao ORC-12/2026.', 'ORC-12/2026', 'Ref. ao {numero}.'],
  ['Proposta 12: 120 dias, R$ 12,50, de 12/08, 3.12', '12', 'Proposta {numero}: 120 dias, R$ 12,50, de 12/08, 3.12'],
  ['RASCUNHO-AB e RASCUNHO-ABC', 'RASCUNHO-AB', '{numero} e RASCUNHO-ABC'],
  ['Sem número', null, 'Sem número'],
])('"%s" without %s', (texto, numero, esperado) => expect(semNumeroDaOrigem(texto, numero)).toBe(esperado));

test('a quote duplicated without signal reaches colleagues whole, as a draft of its own', async () => {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const [origem = { id: 0, numero: '' }] = await t.ler<{ id: number; numero: string }>(
    'SELECT id, numero FROM orcamentos WHERE id IN (SELECT orcamento_id FROM orcamento_pacotes) ORDER BY id LIMIT 1',
  );
  await t.bd.runAsync("UPDATE orcamentos SET validade = '2026-03-11' WHERE id = ?", [origem.id]);
  await t.bd.runAsync('UPDATE orcamento_clausulas SET texto = ? WHERE orcamento_id = ? AND ordem = 0', [
    `${origem.numero} vale até 11/03/2026`,
    origem.id,
  ]);
  await t.bd.runAsync('UPDATE orcamento_itens SET aceito = 1 WHERE orcamento_id = ?', [origem.id]);
  const copia = await duplicarOrcamentoNaFila(t.bd, origem.id, 1);
  await t.fullSync();
  expect(await fila(t.bd)).toEqual([]);

  const colega = await ligarTelefone(servico.endereco, 'rafael@demo.com.br');
  await colega.pull();
  const conteudo = async (id: number) => ({
    orcamento: await colega.ler(
      `SELECT cliente_id, total, prazo_execucao, categoria, usuario_criador_nome FROM orcamentos WHERE id = ${id}`,
    ),
    itens: await colega.ler(
      `SELECT i.descricao, i.total, i.catalogo_id, i.ordem, p.nome AS versao FROM orcamento_itens i
       LEFT JOIN orcamento_pacotes p ON p.id = i.pacote_id AND p.orcamento_id = i.orcamento_id
       WHERE i.orcamento_id = ${id} ORDER BY i.ordem`,
    ),
    condicoes: await colega.ler(`SELECT titulo FROM orcamento_condicoes_pagamento WHERE orcamento_id = ${id}`),
  });
  const [{ server_id = 0 } = {}] = await t.ler<{ server_id: number }>(
    `SELECT server_id FROM orcamentos WHERE id = ${copia}`,
  );
  const original = await conteudo(origem.id);
  expect(original.itens.length).toBeGreaterThan(2);
  expect(await conteudo(server_id)).toEqual(original);
  expect(
    await colega.ler(`SELECT status, texto, validade, (SELECT max(aceito) FROM orcamento_itens WHERE orcamento_id = o.id) AS aceito
      FROM orcamentos o JOIN orcamento_clausulas c ON c.orcamento_id = o.id AND c.ordem = 0 WHERE o.id = ${server_id}`),
  ).toEqual([{ status: 'rascunho', texto: '{numero} vale até 11/03/2026', validade: null, aceito: 0 }]);
});

test('a copy keeps its seller', async () => {
  const t = await ligarTelefone(servico.endereco);
  const original = { cliente_nome: 'Zé', usuario_criador_id: 2 };
  const copia = await duplicarOrcamentoNaFila(t.bd, await t.criar('orcamentos', original, original), 1);
  await t.fullSync();
  expect(await t.ler(`SELECT usuario_criador_id FROM orcamentos WHERE id = ${copia}`)).toEqual([
    { usuario_criador_id: 2 },
  ]);
  expect(await fila(t.bd)).toEqual([]);
});

test('a failed copy leaves nothing behind', async () => {
  const id = await inserir(bd, 'orcamentos', { numero: 'ORC-1' });
  await inserir(bd, 'orcamento_config', { orcamento_id: id, valor: '[]' });
  await expect(duplicarOrcamentoNaFila(bd, id, 1)).rejects.toThrow('Configuração de orçamento inválida.');
  await expect(duplicarOrcamentoNaFila(bd, -99, 1)).rejects.toThrow('Orçamento não encontrado.');
  expect(await bd.getAllAsync('SELECT id FROM orcamentos UNION ALL SELECT id FROM sync_queue')).toEqual([{ id }]);
});

test('saved items become queue entries only as far as the service has to hear of them', async () => {
  await inserir(bd, 'orcamentos', { id: -1, server_id: 812 });
  const item = (descricao: string, quantidade = '1') => ({ tipo: 'servico', descricao, quantidade, preco_unit: '10' });
  const conhecido = await inserir(bd, 'orcamento_itens', { orcamento_id: -1, server_id: 5 });
  const sai = await inserir(bd, 'orcamento_itens', { orcamento_id: -1, server_id: 6 });
  const novos = [{ ...item('Visita'), db_id: conhecido }, item('Câmera'), item('Cabo')];
  const salvos = await salvarItensComMerge(bd, -1, novos, [conhecido, sai]);
  await bd.runAsync("UPDATE sync_queue SET enviado = 1 WHERE entidade_id = ? AND operacao = 'create'", [
    salvos[2]?.db_id ?? 0,
  ]);

  // The creation of one new item still waits, the other's has left.
  const ids = salvos.flatMap(({ db_id }) => db_id ?? []);
  const [visita, camera] = salvos;
  if (!visita || !camera) throw new Error('Items are missing');
  await salvarItensComMerge(bd, -1, [visita, { ...camera, quantidade: '2,5' }], ids);
  const [, , criacao] = await fila();
  expect(criacao).toEqual(['create orcamento_itens', expect.objectContaining({ quantidade: 2.5, total: 25 })]);
  expect((await fila()).map(([oQue, { id }]) => [oQue, id])).toEqual([
    ['delete orcamento_itens', 6],
    ['update orcamento_itens', 5],
    ['create orcamento_itens', undefined],
    ['create orcamento_itens', undefined],
    ['delete orcamento_itens', ids[2]],
    ['update orcamento_itens', 5],
  ]);
  await salvarItensComMerge(bd, -1, [visita], ids.slice(0, 2));
  expect((await fila()).filter(([oQue]) => oQue === 'create orcamento_itens')).toHaveLength(1);
});

test('clauses are replaced; those never sent leave no trace', async () => {
  await inserir(bd, 'orcamento_clausulas', { id: 7, server_id: 7, orcamento_id: -1, titulo: 'Velha' });
  const clausulas = [{ titulo: 'Prazo', texto: '5 dias' }];
  await salvarClausulasNaFila(bd, -1, clausulas);
  await salvarClausulasNaFila(bd, -1, [...clausulas, { titulo: 'Garantia', texto: '90 dias' }]);
  const [exclusao, ...criacoes] = await fila();
  expect(exclusao).toEqual(['delete orcamento_clausulas', { id: 7, orcamento_id: -1 }]);
  expect(criacoes.map(([oQue, { titulo }]) => [oQue, titulo])).toEqual([
    ['create orcamento_clausulas', 'Prazo'],
    ['create orcamento_clausulas', 'Garantia'],
  ]);
  expect(await bd.getAllAsync('SELECT titulo, ordem, origem FROM orcamento_clausulas ORDER BY ordem')).toEqual([
    { titulo: 'Prazo', ordem: 0, origem: 'manual' },
    { titulo: 'Garantia', ordem: 1, origem: 'manual' },
  ]);
});

test('a withdrawn version is no longer named by what waits, unless it has left', async () => {
  const versao = await inserir(bd, 'orcamento_pacotes', { orcamento_id: -1, nome: 'Completa' });
  const enfileirar = (entidade: string, id: number, payload: object) =>
    bd.runAsync("INSERT INTO sync_queue (entidade, entidade_id, operacao, payload) VALUES (?, ?, 'create', ?)", [
      entidade,
      id,
      JSON.stringify(payload),
    ]);
  await enfileirar('orcamento_pacotes', versao, { nome: 'Completa' });
  await enfileirar('orcamentos', -1, { itens: [{ local_id: -2, pacote_id: versao }] });
  await bd.runAsync('UPDATE sync_queue SET enviado = 1');
  expect(await cancelarVersaoPendente(bd, versao)).toBe(false);
  expect(await fila()).toHaveLength(2);
  await bd.runAsync('UPDATE sync_queue SET enviado = 0');
  expect(await cancelarVersaoPendente(bd, versao)).toBe(true);
  expect(await fila()).toEqual([['create orcamentos', { itens: [{ local_id: -2, pacote_id: null }] }]]);
});
