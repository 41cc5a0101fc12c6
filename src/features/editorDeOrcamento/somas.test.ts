import type { Registro } from '@service/base/armazem';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Editor } from './estado/editor';
import { novoItem } from './itens/item';

let servico: Servico;
let id: number;
const gravar = (tabela: string, registro: Record<string, unknown>) => servico.armazem.gravar(1, tabela, registro);
beforeEach(async () => {
  servico = await abrirServico();
  id = gravar('orcamentos', {
    numero: '7-2026',
    status: 'enviado',
    cliente_nome: 'Zica',
    subtotal: 300,
    total: 300,
  }).id;
  for (const [ordem, preco_unit] of [100, 200].entries())
    gravar('orcamento_itens', {
      orcamento_id: id,
      ordem,
      tipo: 'servico',
      descricao: `Linha ${ordem}`,
      quantidade: 1,
      preco_unit,
      total: preco_unit,
    });
});

const noServico = () => servico.armazem.ler(1, 'orcamentos', id) as Registro;
const extra = (preco: number) => novoItem('servico', { descricao: `Extra ${preco}`, preco_unit: String(preco) });

async function ligar(email?: string, rede?: typeof fetch) {
  const t = await ligarTelefone(servico.endereco, email, undefined, rede);
  await t.pull();
  const r = {
    ...(await import('./estado/editor')),
    ...(await import('./condicoes/condicoes')),
    ...(await import('./somas')),
    ...(await import('@/negocio/orcamentos/versoes')),
  };
  const abrir = async () => {
    const editor = await r.abrirEditor(t.bd, { id, isNew: false, usuarioId: t.estado().user?.id ?? 0 });
    return editor as Editor;
  };
  const total = async () => (await t.ler<{ total: number }>(`SELECT total FROM orcamentos WHERE id = ${id}`))[0]?.total;
  return { t, r, abrir, total };
}

test.each(['saves', 'leaves without saving'])(
  'a colleague adds a line while the editor is open: who %s',
  async (caso) => {
    const { t, abrir } = await ligar();
    const editor = await abrir();
    if (caso !== 'saves') await editor.confirmarItem(extra(7));
    await t.fullSync();
    gravar('orcamento_itens', {
      orcamento_id: id,
      ordem: 9,
      tipo: 'servico',
      quantidade: 1,
      preco_unit: 900,
      total: 900,
    });
    await t.pull();
    if (caso === 'saves') {
      editor.mudarItem(editor.loja.getState().form.items[0]?._key ?? '', { quantidade: '2' });
      await editor.salvar([]);
    } else await editor.sair();
    await t.fullSync();
    expect(noServico().total).toBe(caso === 'saves' ? 1300 : 1200);
  },
);

test.each([
  [0, 1],
  [1, 0],
])('two phones add lines offline, and all know the total of all lines (%i first)', async (...ordem) => {
  const fones = [await ligar(), await ligar('rafael@demo.com.br')];
  for (const [n, fone] of fones.entries()) {
    const editor = await fone.abrir();
    editor.adicionarItens([extra(n ? 10 : 5)]);
    await editor.salvar([]);
  }
  for (let vez = 0; vez < 3; vez++) for (const n of ordem) await fones[n]?.t.fullSync();
  expect([noServico().total, ...(await Promise.all(fones.map(({ total }) => total())))]).toEqual([315, 315, 315]);
  expect(await fones[0]?.t.ler("SELECT * FROM app_config WHERE chave GLOB 'somas_*'")).toEqual([]);
});

test.each(['before', 'after'])(
  'a colleague’s line, sent %s the answer to a pull, counts also where the own one is sent meanwhile',
  async (quando) => {
    let noCaminho: (() => Promise<unknown>) | undefined;
    const um = await ligar(undefined, async (pedido, opcoes) => {
      const resposta = await fetch(pedido, opcoes);
      const enviar = noCaminho;
      noCaminho = undefined;
      await enviar?.();
      return resposta;
    });
    const outro = await ligar('rafael@demo.com.br');
    for (const [n, { abrir }] of [um, outro].entries()) {
      const editor = await abrir();
      editor.adicionarItens([extra(n ? 10 : 5)]);
      await editor.salvar([]);
    }
    if (quando === 'before') await outro.t.fullSync();
    noCaminho = async () => {
      if (quando === 'after') await outro.t.fullSync();
      void um.t.push();
      return vi.waitFor(async () => expect(await um.t.getPendingCount()).toBe(0));
    };
    await um.t.pull();
    for (const { t } of [um, um, outro]) await t.fullSync();
    expect([noServico().total, await um.total(), await outro.total()]).toEqual([315, 315, 315]);
  },
);

test('a line whose removal was refused counts until the user sends that again', async () => {
  const { t, abrir } = await ligar();
  const editor = await abrir();
  editor.removerItem(editor.loja.getState().form.items[0]?._key ?? '');
  await editor.salvar([]);
  const [{ queue_id = 0 } = {}] = await t.ler<{ queue_id: number }>(
    "SELECT id AS queue_id FROM sync_queue WHERE operacao = 'delete'",
  );
  const erros = [{ queue_id, erro: 'O cadastro está fechado.' }];
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo: { erros } });
  for (let vez = 0; vez < 4; vez++) await t.fullSync();
  expect(noServico().total).toBe(300);
  await (await import('@/core/sync/espera/falhas')).reenviarFalha(t.bd, queue_id);
  for (let vez = 0; vez < 2; vez++) await t.fullSync();
  expect(noServico().total).toBe(200);
});

test('a line that was changed while a colleague deleted its version belongs to all the others', async () => {
  const [linha] = servico.armazem.filhos(1, 'orcamento_itens', [id]);
  const [pacote_id = 0] = ['Básica', 'Média', 'Completa'].map(
    (nome, ordem) => gravar('orcamento_pacotes', { orcamento_id: id, nome, ordem }).id,
  );
  gravar('orcamento_itens', { ...linha, pacote_id });
  const um = await ligar();
  const outro = await ligar('rafael@demo.com.br');
  const editor = await outro.abrir();
  await um.r.excluirOpcao(um.t.bd, pacote_id);
  await um.t.push();

  editor.mudarItem(editor.loja.getState().form.items[0]?._key ?? '', { quantidade: '2' });
  await editor.salvar([]);
  await outro.t.push();
  for (const { t } of [outro, outro, um]) await t.fullSync();
  expect(servico.armazem.ler(1, 'orcamento_itens', linha?.id ?? 0)).toMatchObject({ quantidade: 2, pacote_id: null });
  for (const { t } of [um, outro])
    expect(await t.ler(`SELECT pacote_id FROM orcamento_itens WHERE orcamento_id = ${id} ORDER BY ordem`)).toEqual([
      { pacote_id: null },
      { pacote_id: null },
    ]);
});

test('another total alone is no reason to send one', async () => {
  const { t, abrir } = await ligar();
  const editor = await abrir();
  editor.adicionarItens([extra(5)]);
  await editor.salvar([]);
  await t.push();
  gravar('orcamentos', { ...noServico(), total: 999 });
  for (let vez = 0; vez < 2; vez++) await t.fullSync();
  expect(noServico().total).toBe(999);
});

test('payment conditions follow the price; one with an unknown fee loses its amounts, and the seller hears of it', async () => {
  const { t, r, abrir } = await ligar();
  const aVista = 'À vista em PIX';
  const comTaxa = '2× no Cartão de crédito';
  const propria = 'À vista';
  const condicoes = [
    { titulo: aVista, forma_entrada: 'PIX', descricao: 'Total: R$ 300,00 (PIX)' },
    {
      titulo: comTaxa,
      forma_parcelas: 'Cartão de crédito',
      num_parcelas: 2,
      taxa_modo: 'repassar',
      taxa_maquininha: 'De outro',
      descricao: '2× de R$ 155,00\nTotal: R$ 310,00',
    },
    { titulo: propria, forma_entrada: 'PIX', descricao: 'Na entrega' },
  ];
  const editor = await abrir();
  for (const condicao of condicoes) await editor.gravar((tx, orcamento) => r.saveCondicao(tx, orcamento, condicao));
  editor.adicionarItens([extra(5)]);
  expect(await editor.salvar([])).toMatchObject({ semValores: [comTaxa] });
  await t.fullSync();
  expect(servico.armazem.filhos(1, 'orcamento_condicoes_pagamento', [id]).map(({ descricao }) => descricao)).toEqual([
    'Total: R$ 305,00 (PIX)',
    null,
    'Na entrega',
  ]);
});

test.each([
  [0, 1],
  [1, 0],
])(
  'a condition written at the old price follows the one that a colleague changes offline (%i first)',
  async (...ordem) => {
    const um = await ligar();
    const outro = await ligar('rafael@demo.com.br');
    const comCondicao = await um.abrir();
    await comCondicao.gravar(async (tx, orcamento) => {
      await um.r.saveCondicao(tx, orcamento, { forma_entrada: 'PIX', descricao: 'Total: R$ 300,00 (PIX)' });
      await um.r.acompanharPreco(tx, orcamento);
    });
    const comPreco = await outro.abrir();
    comPreco.adicionarItens([extra(5)]);
    await comPreco.salvar([]);
    for (let vez = 0; vez < 3; vez++) for (const n of ordem) await [um, outro][n]?.t.fullSync();
    const condicoes = servico.armazem.filhos(1, 'orcamento_condicoes_pagamento', [id]);
    expect(condicoes.map(({ descricao }) => descricao)).toEqual(['Total: R$ 305,00 (PIX)']);
    expect(await um.t.ler("SELECT * FROM app_config WHERE chave GLOB 'somas_*'")).toEqual([]);
  },
);

test('a condition written while a colleague deletes a version names the prices that are left', async () => {
  const [linha] = servico.armazem.filhos(1, 'orcamento_itens', [id]);
  const [A = 0] = ['A', 'B', 'C'].map(
    (nome, ordem) => gravar('orcamento_pacotes', { orcamento_id: id, nome, ordem }).id,
  );
  gravar('orcamento_itens', { ...linha, pacote_id: A });
  const um = await ligar();
  const outro = await ligar('rafael@demo.com.br');
  const comCondicao = await um.abrir();
  const descricao = 'A: Total: R$ 300,00\nB: Total: R$ 200,00\nC: Total: R$ 200,00';
  await comCondicao.gravar(async (tx, orcamento) => {
    await um.r.saveCondicao(tx, orcamento, { titulo: 'À vista', descricao });
    await um.r.acompanharPreco(tx, orcamento);
  });
  await outro.r.excluirOpcao(outro.t.bd, A);
  for (let vez = 0; vez < 3; vez++) for (const { t } of [outro, um]) await t.fullSync();
  const condicoes = servico.armazem.filhos(1, 'orcamento_condicoes_pagamento', [id]);
  expect(condicoes).toMatchObject([{ descricao: 'B: Total: R$ 300,00\nC: Total: R$ 300,00' }]);
});
