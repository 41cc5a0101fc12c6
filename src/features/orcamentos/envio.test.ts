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

test('a quote leaves only after a question while it has lines at R$ 0,00, or its link lacks changes', async () => {
  const { armazem, endereco } = await abrirServico();
  const orcamento_id = armazem.gravar(1, 'orcamentos', { numero: 'T-1', status: 'aguardando_aprovacao' }).id;
  const item = (descricao: string, preco_unit: number, resto = {}) =>
    armazem.gravar(1, 'orcamento_itens', { orcamento_id, descricao, preco_unit, total: preco_unit, ...resto });
  item('Instalação', 900);
  item('Ar-condicionado', 0, { opcional: 1, opcional_sob_consulta: 1 });
  item('Boné', 0, { opcional: 1, opcional_tipo: 'brinde' });
  const t = await ligarTelefone(endereco);
  await t.pull();
  const { copiarLinkAprovacao } = await import('./envio');
  const orcamento = { id: orcamento_id, server_id: orcamento_id, numero: 'T-1', cliente_nome: null, referencia: null };
  await copiarLinkAprovacao(orcamento);
  expect([copiar.mock.calls.length, ditos.length]).toEqual([1, 1]);

  item('Chuveiro', 0);
  await t.pull();
  for (const [escolha, copias] of [
    ['Rever', 1],
    ['Enviar assim', 2],
  ] as const) {
    resposta = escolha;
    await copiarLinkAprovacao(orcamento);
    expect(copiar).toHaveBeenCalledTimes(copias);
  }
  expect(ditos[1]).toBe('Itens sem preço: 1 item sai a R$ 0,00: Chuveiro.');

  // The service refuses a price, and its link still has the former one.
  await t.mudar('orcamentos', orcamento_id, { total: 800 }, { id: orcamento_id, status: 'rascunho', total: 800 });
  await t.bd.runAsync("UPDATE sync_queue SET falha_permanente = 1, erro_msg = 'Recusado'");
  ditos.length = 0;
  await copiarLinkAprovacao(orcamento);
  expect(ditos).toEqual([
    expect.stringContaining('Itens sem preço'),
    expect.stringContaining('O link está desatualizado'),
    expect.stringContaining('Link copiado!'),
  ]);
});
