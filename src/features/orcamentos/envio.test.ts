import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test, vi } from 'vitest';
import type { Botao } from '@/platform/alertas.tipos';

const copiar = vi.hoisted(() => vi.fn());
const ditos: string[] = [];
let resposta = '';
vi.mock('expo-clipboard', () => ({ setStringAsync: copiar }));
vi.mock('@/platform/alertas', () => ({
  alertar(titulo: string, texto: string, botoes: Botao[] = []) {
    ditos.push(`${titulo}: ${texto}`);
    botoes.find((botao) => botao.texto === resposta)?.aoPressionar?.();
  },
}));

test('a quote leaves without a question, unless its link lacks changes or takes no approval', async () => {
  const { armazem, endereco } = await abrirServico();
  const orcamento_id = armazem.gravar(1, 'orcamentos', { numero: 'T-1', status: 'aguardando_aprovacao' }).id;
  armazem.gravar(1, 'orcamento_itens', { orcamento_id, descricao: 'Visita (cortesia)', preco_unit: 0, total: 0 });
  const t = await ligarTelefone(endereco);
  await t.pull();
  const { copiarLinkAprovacao } = await import('./envio');
  const orcamento = { id: orcamento_id, server_id: orcamento_id, numero: 'T-1', cliente_nome: null, referencia: null };
  await copiarLinkAprovacao(orcamento);
  expect(ditos).toEqual([expect.stringContaining('Link copiado!')]);

  // The service refuses a price, and its link still has the former one.
  await t.mudar('orcamentos', orcamento_id, { total: 800 }, { id: orcamento_id, status: 'rascunho', total: 800 });
  await t.bd.runAsync("UPDATE sync_queue SET falha_permanente = 1, erro_msg = 'Recusado'");
  for (const [escolha, copias] of [
    ['Rever', 1],
    ['Enviar assim', 2],
  ] as const) {
    resposta = escolha;
    await copiarLinkAprovacao(orcamento);
    expect(copiar).toHaveBeenCalledTimes(copias);
  }
  expect(ditos[1]).toContain('o cliente pode ver outros valores');

  resposta = 'Rever';
  for (const [mudanca, motivo] of [
    [{ validade: '2026-01-31' }, 'terminou em 31/01/2026'],
    [{ status: 'reprovado' }, 'está encerrado'],
    [{ status: 'expirado' }, 'está encerrado'],
  ] as const) {
    await t.atualizar(t.bd, 'orcamentos', orcamento_id, mudanca);
    await copiarLinkAprovacao(orcamento);
    expect(ditos.at(-1), 'all reasons in one question').toMatch(new RegExp(`${motivo}.*outros valores`, 's'));
  }
  expect(copiar).toHaveBeenCalledTimes(2);
});
