import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test, vi } from 'vitest';
import { abrirBanco } from '@/core/db/abrir';
import { initSchema } from '@/core/db/esquema';
import { inserir, type Registro } from '@/core/db/linhas';
import { LER_ABA } from './financeiro';
import { periodoRange, seisMeses } from './periodos';
import { projetarMes, variacao } from './regras';

vi.stubEnv('TZ', 'America/Sao_Paulo'); // its evenings are the next day in UTC

const em = (dia: string) => new Date(`${dia}T22:00:00`);

test.each([
  ['mes', '2025-01-20', '2025-01-01', '2024-12-01'],
  ['3m', '2025-05-31', '2025-03-03', '2024-12-03'],
  ['3m', '2024-05-31', '2024-03-02', '2023-12-02'],
  ['ano', '2025-12-31', '2025-01-01', '2024-01-01'],
] as const)('the period %s on %s starts on %s, the one before on %s', (periodo, hoje, ini, ant_ini) => {
  expect(periodoRange(periodo, em(hoje))).toEqual({ ini, ant_ini, ant_fim: ini });
});

test('the six months never roll over, halves go up, and the projection waits for the fifth day', () => {
  expect(seisMeses(em('2025-07-31')).map(({ label }) => label)).toEqual(['fev', 'mar', 'abr', 'mai', 'jun', 'jul']);
  expect([variacao(112.25, 100, 1), variacao(87.75, 100, 1), variacao(5, 0, 1)]).toEqual([12.3, -12.2, null]);
  expect([projetarMes(1000, 0, em('2025-04-04')), projetarMes(1000, 0, em('2025-04-05'))?.saldo]).toEqual([null, 6000]);
});

async function emMarco(tabelas: Record<string, Registro[]>) {
  const bd = await abrirBanco(':memory:');
  await initSchema(bd);
  for (const [tabela, linhas] of Object.entries(tabelas)) for (const linha of linhas) await inserir(bd, tabela, linha);
  return async (filtro: 'todos' | 'receita' | 'despesa' = 'todos') => {
    const pedido = { periodo: 'mes', filtro, hoje: em('2025-03-15') } as const;
    const { painel } = await LER_ABA.painel(bd, pedido);
    const { movimentos } = await LER_ABA.lancamentos(bd, pedido);
    return { painel, movimentos, ...(await LER_ABA.relatorios(bd, pedido)) };
  };
}

test('the panel compares with as many days before, the reports with the whole month before', async () => {
  const lancado = (tipo: string, data: string, valor: number, categoria = '') => ({
    tipo,
    data,
    valor,
    categoria,
    descricao: 'x',
  });
  const ler = await emMarco({
    recibos: [
      { data_emissao: '2025-03-01', valor: 100.1, cliente_nome: 'Ana' },
      { data_emissao: '2025-03-02T10:00', valor: 19.9, cliente_nome: 'Ana' },
      { data_emissao: '2025-03-02', valor: 999, _deleted: 1 },
      { data_emissao: null, valor: 999 },
      { data_emissao: '2025-02-14', valor: 200 },
      { data_emissao: '2025-02-13', valor: 40 },
    ],
    lancamentos: [
      lancado('receita', '2025-03-01', 30),
      lancado('despesa', '2025-03-15', 30, 'material'),
      lancado('despesa', '2025-03-10', 10),
      lancado('despesa', '2025-03-16', 5, 'aluguel'),
      lancado('despesa', '2025-02-20', 20, 'material'),
    ],
  });
  const { painel, relatorios, movimentos } = await ler();
  expect(painel).toMatchObject({ receitas: 150, despesas: 45, saldo: 105, variacaoReceitas: -25 });
  expect(painel.categorias).toEqual([
    { v: 'material', total: 30, pct: 75, vr: 50 },
    { v: 'outros', total: 10, pct: 25, vr: null },
  ]);
  expect(painel.meses.at(-2)).toEqual({ label: 'fev', receita: 240, despesa: 20 });
  expect(relatorios).toMatchObject({ faturado: 120, faturadoAnt: 240, variacao: -50, recibos: 2, ticketMedio: 60 });
  expect(relatorios.clientes).toEqual([{ nome: 'Ana', total: 120 }]);
  expect(movimentos.map(({ valor }) => valor)).toEqual([5, 30, 10, 19.9, 100.1, 30]);
  expect((await ler('despesa')).movimentos.map(({ valor }) => valor)).toEqual([5, 30, 10]);
});

test('of the income of a period, what clients still owe is not received', async () => {
  const ler = await emMarco({
    recibos: [
      { data_emissao: '2025-02-20', data_pagamento: '2025-03-04', valor: 100 },
      { data_emissao: '2025-03-05', data_pagamento: '', valor: 20, status_recibo: null },
      { data_emissao: '2025-03-01', data_pagamento: '2025-02-28', valor: 3 },
      { data_emissao: '2025-03-06', data_pagamento: '2025-03-06', valor: 4000, status_recibo: 'a_receber' },
      { data_emissao: '2024-01-01', valor: 500, status_recibo: 'em_atraso' },
    ],
    lancamentos: [{ tipo: 'receita', data: '2025-03-02', valor: 0.5, descricao: 'x' }],
    orcamentos: [{ status: 'aprovado', total: 70 }],
  });
  const { painel } = await ler();
  expect(painel).toMatchObject({ receitas: 4023.5, recebido: 23.5, aReceber: 70 });
});

test('quotes count with what was contracted, and billed orders as concluded', async () => {
  const orcamento = (id: number, status: string, total: number) => ({
    id,
    status,
    total,
    criado_em: '2025-03-02',
    atualizado_em: '2025-03-02',
  });
  const item = (total: number, marcas = {}) => ({ orcamento_id: 1, total, ...marcas });
  const ler = await emMarco({
    orcamentos: [
      { ...orcamento(1, 'aprovado', 810), pacote_aprovado_id: 2, tipo_servico: 'venda' },
      orcamento(2, 'aprovado', 70),
      orcamento(3, 'aceito', 5),
      orcamento(4, 'vencido', 9),
      orcamento(6, 'recusado', 4),
      { ...orcamento(5, 'cancelado', 1000), tipo_servico: 'manutencao' },
    ],
    orcamento_pacotes: [1, 2].map((id) => ({ id, orcamento_id: 1, nome: `V${id}` })),
    orcamento_itens: [
      item(10),
      item(300, { pacote_id: 1 }),
      item(500, { pacote_id: 2 }),
      item(77, { opcional: 1 }),
      { orcamento_id: 2, total: 8, _deleted: 1 },
    ],
    recibos: [{ id_orcamento: 2 }, { id_orcamento: null }, { id_orcamento: 1, _deleted: 1 }],
    os: ['aberta', 'concluida', 'faturada', 'cancelada'].flatMap((status) =>
      // The earlier ones were concluded on the last evening of February.
      ['2025-03-03', '2025-03-01T01:30:00.000Z'].map((data_conclusao) => ({
        status,
        data_conclusao,
        tecnico_id: 1,
        tecnico_nome: 'Ana',
        valor_final: 4,
      })),
    ),
  });
  const { painel, relatorios } = await ler();
  expect(painel).toMatchObject({ aReceber: 510, pipelineQtd: 1 });
  expect(relatorios).toMatchObject({
    osAbertas: 2,
    osConcluidas: 2,
    orcAprovados: 2,
    categorias: [],
    tecnicos: [{ nome: 'Ana', concluidas: 2, valor: 8 }],
    produtos: [{ categoria: 'Sem categoria', qtd_itens: 2, total: 510 }],
    tipos: [
      { nome: 'venda', qtd: 1, total: 510 },
      { nome: 'sem_tipo', qtd: 2, total: 75, qtdPrev: 2, totalPrev: 13 },
    ],
  });
});

async function ligar() {
  const servico = await abrirServico();
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  return {
    servico,
    t,
    lerPainel: async () => (await LER_ABA.painel(t.bd, { periodo: 'mes', filtro: 'todos' })).painel,
  };
}

test('an expense whose first answer was lost counts once, and a second one just like it counts too', async () => {
  const { servico, t, lerPainel } = await ligar();
  const { criarLancamento, lancamentoEmBranco } = await import('./lancamentos/lancamentos');
  const { despesas } = await lerPainel();
  for (const [tipo, quantas] of [
    ['perder', 1],
    ['cair', 2],
  ] as const) {
    await criarLancamento(t.bd, { ...lancamentoEmBranco(), descricao: ' Diesel ', valor: '12.34', data: '' });
    servico.falhas.preparar({ caminho: '/lancamentos', tipo });
    for (const _ of ['unanswered', 'answered']) {
      await t.fullSync().catch(() => undefined);
      expect((await lerPainel()).despesas).toBeCloseTo(despesas + 12.34 * quantas);
    }
    const noServico = servico.armazem.listar(1, 'lancamentos').filter(({ descricao }) => descricao === 'Diesel');
    expect(noServico).toMatchObject(Array(quantas).fill({ categoria: 'outros', valor: 12.34 }));
  }
});

test('two people who pay the same on one day have two expenses, though one of them had no signal', async () => {
  const { servico, t } = await ligar();
  const colega = await ligarTelefone(servico.endereco);
  const { criarLancamento, lancamentoEmBranco } = await import('./lancamentos/lancamentos');
  const gasolina = { ...lancamentoEmBranco(), descricao: 'Gasolina', valor: '50' };
  servico.falhas.preparar({ caminho: '/', tipo: 'cair', vezes: 1000 });
  await criarLancamento(t.bd, gasolina);
  await expect(t.fullSync()).rejects.toThrow();
  servico.falhas.limpar();
  await criarLancamento(colega.bd, gasolina);
  await colega.fullSync();
  await t.pull(); // as when a screen opens before the next push
  for (const fone of [t, colega]) await fone.fullSync();
  expect(servico.armazem.listar(1, 'lancamentos').filter(({ descricao }) => descricao === 'Gasolina')).toHaveLength(2);
  for (const { ler } of [t, colega])
    expect(await ler("SELECT _dirty FROM lancamentos WHERE descricao = 'Gasolina'")).toEqual(
      Array(2).fill({ _dirty: 0 }),
    );
});

test('an expense that the service refuses is told; it can be sent again or given up', async () => {
  const { servico, t, lerPainel } = await ligar();
  const { criarLancamento, lancamentoEmBranco } = await import('./lancamentos/lancamentos');
  const { descartarFalhaPermanente, getFalhasPermanentes } = await import('@/core/sync/sincronizar');
  const { reenviarFalha } = await import('@/core/sync/espera/falhas');
  const { despesas } = await lerPainel();
  const gastar = async () => {
    servico.falhas.preparar({
      caminho: '/lancamentos',
      tipo: 'recusar',
      status: 403,
      corpo: { message: 'Sem acesso' },
    });
    await criarLancamento(t.bd, { ...lancamentoEmBranco(), descricao: 'Diesel', valor: '12' });
    for (let vez = 0; vez < 2; vez++) await t.fullSync();
    const falhas = await getFalhasPermanentes();
    expect(falhas).toMatchObject([{ entidade: 'lancamentos', erro_msg: 'Sem acesso' }]);
    return falhas[0]?.id ?? 0;
  };
  await reenviarFalha(t.bd, await gastar());
  await t.fullSync();
  expect(servico.armazem.listar(1, 'lancamentos').filter(({ descricao }) => descricao === 'Diesel')).toHaveLength(1);
  await descartarFalhaPermanente(t.bd, await gastar());
  await t.fullSync();
  expect([(await lerPainel()).despesas, await getFalhasPermanentes()]).toEqual([despesas + 12, []]);
});

test('a quote made on this phone is owed until it has a receipt, also after the synchronisation', async () => {
  const { t, lerPainel } = await ligar();
  const { carregarAReceber } = await import('./painel/aReceber');
  const devido = async () =>
    (await carregarAReceber())?.linhas.find(({ cliente_nome }) => cliente_nome === 'Zé')?.total;
  const { aReceber } = await lerPainel();
  const id = await t.criar('orcamentos', { cliente_nome: 'Zé', status: 'aprovado', total: 50 });
  expect((await lerPainel()).aReceber).toBeCloseTo(aReceber + 50);
  const recibo = { cliente_nome: 'Zé', valor: 30, status_recibo: 'em_atraso' };
  await t.criar('recibos', { ...recibo, id_orcamento: id }, { ...recibo, orcamento_local_id: id });
  await t.fullSync();
  expect([(await lerPainel()).aReceber, await devido()]).toEqual([aReceber, 30]);

  // Nobody is asked for money again once the quote is marked as paid.
  const [{ server_id = 0 } = {}] = await t.ler<{ server_id: number }>(
    "SELECT server_id FROM orcamentos WHERE cliente_nome = 'Zé'",
  );
  await (await import('@/features/orcamentos/pagamento')).registrarPagamento(server_id, 'pix');
  expect(await devido()).toBeUndefined();
});
