import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { buildPedidoCompraPdfHtml } from './documento';
import { lerLinhas, novaLinha } from './formulario';
import { combina, ehEmail, type LinhaDoPedido, type Pedido, passosDe } from './regras';

const pedido = (campos: Partial<Pedido>) => ({ id: 1, ...campos }) as Pedido;

test.each([
  ['rascunho', 'solicitante', 'submeter excluir'],
  ['rascunho', 'outro', ''],
  ['pendente', 'solicitante', 'cancelar'],
  ['pendente', 'comprador', 'estoque aprovar cancelar'],
  ['aprovado', 'solicitante', ''],
  ['aprovado', 'comprador', 'enviar receber pagar'],
  ['enviado', 'comprador', 'receber'],
  ['pago', 'comprador', ''],
])('an order that is %s offers its %s: %s', (status, quem, passos) => {
  const papeis = { comprador: quem === 'comprador', solicitante: quem === 'solicitante' };
  expect(passosDe(pedido({ status }), papeis, false).join(' ')).toBe(passos);
});

test('only a buyer finds an order by its supplier', () => {
  expect([true, false].map((comprador) => combina(pedido({ fornecedor: 'Luz' }), 'LUZ', comprador))).toEqual([
    true,
    false,
  ]);
});

test.each([
  ['Ana <ana@loja.com.br>', true],
  ['vendas @loja .com', false],
  ['ana@loja', false],
  ['@'.repeat(20_000), false],
])('the contact %.25s is an address for e-mails: %s', (contato, serve) => {
  expect(ehEmail(contato)).toBe(serve);
});

test('a minus in a request asks the supplier to take nothing back', () => {
  const [linha] = lerLinhas([{ ...novaLinha(), nome: 'Cabo', quantidade: '-5', valor_unitario: '-1.234,56' }]);
  expect(linha).toMatchObject({ quantidade: 1, valor_unitario: 0 });
});

test('the document prints what people typed as text', () => {
  const linha = { nome: '<b>', quantidade: '<img>', valor_unitario: 1234.5 } as unknown as LinhaDoPedido;
  const html = buildPedidoCompraPdfHtml(
    pedido({ fornecedor: 'Luz & Cia <SP>', data_necessidade: '<i>, sexta-feira' }),
    [linha],
  );
  expect(html).toContain('Luz &amp; Cia &lt;SP&gt; — Confirmação');
  expect(html).toContain('&lt;i&gt;, sexta-feira');
  expect(html).toContain('1.234,50');
  expect(html).not.toMatch(/<img>|<i>|<td><b>|Observações|undefined/);
});

describe('on a phone', () => {
  let servico: Servico;
  beforeEach(async () => {
    servico = await abrirServico();
  });
  const noServico = (tabela: string) => servico.armazem.listar(1, tabela);

  async function ligar(email?: string) {
    const t = await ligarTelefone(servico.endereco, email);
    await t.pull();
    const p = await import('./pedidos');
    const itens = [{ nome: 'Cabo', unidade: 'm', quantidade: 2, valor_unitario: 5 }];
    const pedir = (outros = {}) =>
      p.criarSolicitacao(t.bd, { itens, obs: null, enviar_para_aprovacao: false, ...outros });
    return { t, p, pedir };
  }

  test('a request for an order made offline arrives once, names that order and keeps the step taken since', async () => {
    const { t, p, pedir } = await ligar();
    const antes = noServico('pedidos_compra').length;
    const id_os = await inserir(t.bd, 'os', { titulo: 'Feita no telhado', _dirty: 1 });
    await enqueueSync(t.bd, 'os', id_os, 'create', { titulo: 'Feita no telhado' });
    const digitadas = [
      { ...novaLinha(), nome: ' Câmera ', quantidade: '2,5', valor_unitario: '1.500' },
      { ...novaLinha(), valor_unitario: '99' },
    ];
    const id = await pedir({ itens: lerLinhas(digitadas), id_os });
    expect((await p.buscarPedido(t.bd, id))?.total).toBe(3750);
    await p.atualizarStatus(t.bd, id, 'pendente');

    servico.falhas.preparar({ caminho: '/status', tipo: 'cair', vezes: 100 });
    servico.falhas.preparar({ caminho: '/compras', tipo: 'perder' });
    for (let vez = 0; vez < 3; vez++) await t.fullSync().catch(() => undefined);
    expect(await p.buscarPedido(t.bd, id)).toMatchObject({
      status: 'pendente',
      numero: expect.stringContaining('PC-'),
    });
    expect(await p.excluirRascunhoLocal(t.bd, id)).toBe(false);
    expect(await (await import('./servico')).idEmDia(t.bd, id)).toBeNull();
    expect(await t.ler('SELECT id FROM pedidos_compra')).toHaveLength(antes + 1);
    expect(noServico('pedidos_compra').slice(antes)).toMatchObject([
      { total: 3750, id_os: noServico('os').at(-1)?.id },
    ]);
  });

  test('whoever asks on two phones without signal gets each request once, also where an answer is lost', async () => {
    const antes = noServico('pedidos_compra').length;
    const primeiro = await ligar();
    await primeiro.pedir({ obs: 'Telhado' });
    const segundo = await ligar();
    await segundo.pedir({ obs: 'Portaria' });
    servico.falhas.preparar({ caminho: '/compras', tipo: 'perder' });
    for (const { t } of [primeiro, segundo, primeiro]) await t.fullSync().catch(() => undefined);
    expect(
      noServico('pedidos_compra')
        .slice(antes)
        .map(({ obs }) => obs),
    ).toEqual(['Telhado', 'Portaria']);
  });

  test('approved, received and paid offline: one entry at the cost of the goods, which are in stock', async () => {
    const { t, p, pedir } = await ligar();
    const item = noServico('catalogo').find(({ controla_estoque }) => controla_estoque);
    const lancamentos = noServico('lancamentos').length;
    const itens = [{ nome: 'Câmera', unidade: 'un', quantidade: 3, valor_unitario: 0, id_item_catalogo: item?.id }];
    const id = await pedir({ itens, enviar_para_aprovacao: true });
    await p.aprovarPedido(t.bd, id, ' Luz & Cia ', '');
    await p.atualizarStatus(t.bd, id, 'recebido');
    await p.registrarPagamento(t.bd, pedido({ id, total: 0 }));

    servico.falhas.preparar({ caminho: '/pagamento', tipo: 'perder' });
    // The company's service might book a second one.
    servico.falhas.preparar({ caminho: '/pagamento', tipo: 'recusar' });
    for (let vez = 0; vez < 2; vez++) await t.fullSync().catch(() => undefined);
    const total = 3 * Number(item?.custo);
    expect(await p.buscarPedido(t.bd, id)).toMatchObject({ status: 'pago', fornecedor: 'Luz & Cia', total, _dirty: 0 });
    expect(noServico('lancamentos').slice(lancamentos)).toMatchObject([{ valor: total }]);
    expect(servico.armazem.ler(1, 'catalogo', item?.id ?? 0)?.estoque_atual).toBe(Number(item?.estoque_atual) + 3);
  });

  test('a technician without the module keeps his draft across pulls, and submits it', async () => {
    const { t, p, pedir } = await ligar('cicero@demo.com.br');
    const id = await pedir();
    expect(await p.buscarPedido(t.bd, id)).toMatchObject({ id_usuario_solicitante: 3 });
    await t.fullSync();
    await t.pull(true);
    await p.atualizarStatus(t.bd, id, 'pendente');
    await t.fullSync();
    expect(noServico('pedidos_compra').at(-1)).toMatchObject({ status: 'pendente', id_usuario_solicitante: 3 });
    expect(await p.listarPedidos(t.bd, '')).toMatchObject([{ id, status: 'pendente', _dirty: 0 }]);
    expect(await p.linhasDoPedido(t.bd, id)).toMatchObject([{ nome: 'Cabo' }]);
  });

  test('a push alone tells the screens that a request has its number', async () => {
    const { t, pedir } = await ligar();
    await pedir();
    const [{ ganchos, preencherGanchos }, { enviarPedidosDeCompra }] = [
      await import('@/core/sync/ganchos'),
      await import('./envio'),
    ];
    const envios = ganchos.envios();
    preencherGanchos({ envios: () => ({ ...envios, antesDosLotes: [enviarPedidosDeCompra] }) });
    const avisado = vi.fn();
    (await import('@/core/sync/eventos')).aoSincronizar(avisado);
    await t.push();
    expect(avisado).toHaveBeenCalledOnce();
  });

  test('a deleted draft leaves nothing to send', async () => {
    const { t, p, pedir } = await ligar();
    const id = await pedir();
    expect(await p.excluirRascunhoLocal(t.bd, id)).toBe(true);
    expect([await t.ler('SELECT id FROM sync_queue'), await p.linhasDoPedido(t.bd, id)]).toEqual([[], []]);
  });

  test.each([{ pacote_aprovado_id: 900 }, { pacote_aprovado_nome: 'A' }])(
    "a quote's contracted products are grouped by supplier (%j)",
    async (aprovacao) => {
      const { t } = await ligar();
      const { lerMateriais, solicitacaoDoGrupo } = await import('./doOrcamento');
      const orcamento_id = await inserir(t.bd, 'orcamentos', { status: 'aprovado', ...aprovacao });
      const aprovada = await inserir(t.bd, 'orcamento_pacotes', { orcamento_id, nome: 'A', server_id: 900 });
      const outra = await inserir(t.bd, 'orcamento_pacotes', { orcamento_id, nome: 'B' });
      for (const [descricao, fornecedor, campos] of [
        ['avulso', null, {}],
        ['comum', ' Zeta ', {}],
        ['da aprovada', 'Zeta', { pacote_id: aprovada }],
        ['aceito', 'Água', { opcional: 1, aceito: 1 }],
        ['da outra', 'Zeta', { pacote_id: outra }],
        ['oferta', 'Zeta', { opcional: 1 }],
        ['serviço', 'Zeta', { tipo: 'servico' }],
      ] as const) {
        const catalogo_id = fornecedor && (await inserir(t.bd, 'catalogo', { descricao, fornecedor }));
        await inserir(t.bd, 'orcamento_itens', {
          orcamento_id,
          catalogo_id,
          descricao,
          tipo: 'produto',
          quantidade: 4,
          ...campos,
        });
      }
      const grupos = await lerMateriais(t.bd, orcamento_id);
      expect(
        grupos.map(({ fornecedor, itens }) => `${fornecedor}: ${itens.map(({ descricao }) => descricao)}`),
      ).toEqual(['Água: aceito', 'Zeta: comum,da aprovada', ': avulso']);
      const zeta = grupos[1] ?? { fornecedor: '', itens: [] };
      const digitadas = Object.fromEntries(zeta.itens.map(({ id }, i) => [id, i ? 'abc' : '1,5']));
      expect(solicitacaoDoGrupo(orcamento_id, zeta, digitadas).itens).toMatchObject([
        { quantidade: 1.5 },
        { quantidade: 4 },
      ]);
    },
  );
});
