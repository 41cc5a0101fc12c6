import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

async function ligar() {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const r = { ...(await import('./rascunhos')), ...(await import('./copias')), ...(await import('./editoresAbertos')) };
  return { t, r, novo: () => r.criarRascunho(t.bd, 1) };
}

test.each([false, true])('a discarded draft leaves nothing behind (sent before: %s)', async (enviado) => {
  const { t, r, novo } = await ligar();
  const antes = servico.armazem.listar(1, 'orcamentos').length;
  const id = await novo();
  if (enviado) await t.fullSync();
  await t.criar('orcamento_condicoes_pagamento', { orcamento_id: id, titulo: 'À vista' });
  await t.criar('orcamento_agendamentos', { orcamento_id: id, data_execucao: '2026-03-02' });
  await r.descartarRascunho(t.bd, id);
  expect(await t.ler('SELECT operacao FROM sync_queue')).toEqual(enviado ? [{ operacao: 'delete' }] : []);
  await t.fullSync();
  expect(servico.armazem.listar(1, 'orcamentos')).toHaveLength(antes);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
});

test('a draft whose deletion the service refuses shows again with its parts', async () => {
  const { t, r, novo } = await ligar();
  const id = await novo();
  await t.fullSync();
  const [orcamento] = await t.ler<{ server_id: number }>(`SELECT server_id FROM orcamentos WHERE id = ${id}`);
  const parte = { orcamento_id: orcamento?.server_id, descricao: 'Portão' };
  servico.armazem.gravar(1, 'orcamento_itens', parte);
  servico.armazem.gravar(1, 'orcamento_agendamentos', { ...parte, data_execucao: '2026-03-02' });
  await t.bd.runAsync("UPDATE app_config SET valor = '1970-01-01T00:00:00Z' WHERE chave = 'last_sync'");
  await t.pull();
  await r.descartarRascunho(t.bd, id);
  const [exclusao] = await t.ler<{ id: number }>('SELECT id FROM sync_queue');
  const erros = [{ queue_id: exclusao?.id, erro: 'Este orçamento já tem uma OS.' }];
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo: { erros } });
  await t.fullSync();
  expect(
    await t.ler(`SELECT i.descricao AS linha, a.descricao AS reserva FROM orcamentos o
      JOIN orcamento_itens i ON i.orcamento_id = o.id JOIN orcamento_agendamentos a ON a.orcamento_id = o.id
      WHERE o.id = ${id} AND o._deleted = 0`),
  ).toEqual([{ linha: 'Portão', reserva: 'Portão' }]);
});

test('a draft from a visit concludes it, and both reach the service', async () => {
  const { t, r } = await ligar();
  const [visita] = await t.ler<{ id: number; cliente_id: number }>(
    "SELECT * FROM agenda_visitas WHERE status = 'agendado'",
  );
  const pedido = { visita_id: visita?.id, cliente_id: visita?.cliente_id, tipo_servico: 'manutencao' } as const;
  await r.criarRascunho(t.bd, 1, pedido);
  await t.fullSync();
  expect(servico.armazem.ler(1, 'agenda_visitas', visita?.id ?? 0)).toMatchObject({ status: 'concluido' });
  expect(servico.armazem.listar(1, 'orcamentos').at(-1)).toMatchObject({
    cliente_id: visita?.cliente_id,
    tipo_servico: 'manutencao',
    numero: expect.stringMatching(/^ORC-/),
  });
});

test('only old, empty drafts that nobody edits are cleared away; the newest begun one is offered again', async () => {
  const { t, r, novo } = await ligar();
  const largado = await novo();
  const aberto = await novo();
  const comCopia = await novo();
  const comFoto = await novo();
  await t.bd.runAsync("UPDATE orcamentos SET criado_em = datetime('now', '-3 minutes') || '+00' WHERE id < 0");
  const recente = await novo();
  await t.bd.runAsync("UPDATE orcamentos SET criado_em = datetime('now') || '+00' WHERE id = ?", [recente]);
  r.marcarEditorAberto(aberto);
  await t.inserir(t.bd, 'orcamento_fotos', { orcamento_id: comFoto });
  await r.gravarCopia(1, comCopia, { novo: true, base: null, form: { cliente: { nome: ' Ana ' } } });
  expect(await r.limparRascunhosVazios(t.bd, 1, 1)).toBe(1);
  expect(await t.ler('SELECT id FROM orcamentos WHERE _deleted = 1')).toEqual([{ id: largado }]);

  await r.gravarCopia(1, largado, { novo: true, base: null, form: { referencia: 'Portão' } });
  expect(await r.rascunhoPendente(t.bd, 1, 1)).toEqual({ orcId: comCopia, nome: 'Ana' });
  expect(await r.lerCopia(1, largado)).toBeNull();
});
