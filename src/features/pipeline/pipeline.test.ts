import { novoBanco } from '@tests/node/bancoDeTeste';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { calcularFollowUps, type LeadAberto } from './followUps';
import { calcStage, origensDe, perdasDe, prever } from './regras';

const lead = (campos: Partial<LeadAberto>) =>
  ({ id: 7, status: 'enviado', cliente_nome: '', total: 1000, contato: null, ...campos }) as LeadAberto;

test.each([
  [{ motivo_perda: ' ', has_recibo: 1 }, 'perdido'],
  [{ has_recibo: 1, has_os: 1 }, 'faturado'],
  [{ has_os: 1, os_status: 'concluida' }, 'concluido'],
  [{ has_os: 1, os_status: null }, 'em_execucao'],
  [{ status: 'aprovado', has_os: 1, os_status: 'cancelada' }, 'aprovado'],
  [{ status: 'aguardando' }, 'aberto'],
  [{ status: 'aceito' }, 'rascunho'],
])('%o stands in %s', (campos, etapa) => {
  expect(calcStage(lead(campos))).toBe(etapa);
});

test("the closing rate is the company's own from the fifth decided deal", () => {
  const leads = [
    ...Array(4).fill(lead({ status: 'aprovado', origem_lead: ' Site ' })),
    lead({ total: 33.335 }),
    lead({ status: 'rascunho' }),
  ];
  expect(prever(leads)).toMatchObject({ taxa: 30, propria: false, fechado: 4000, qAberto: 1, previsto: 10 });
  leads.push(lead({ status: 'recusado', origem_lead: 'Site' }));
  expect(prever(leads)).toMatchObject({ taxa: 80, propria: true, previsto: 26.67 });
  expect(origensDe(leads)).toMatchObject([
    { origem: 'Site', leads: 5, taxa: 80 },
    { origem: 'Sem origem', taxa: null },
  ]);
  expect(perdasDe(leads)).toEqual([{ motivo: 'Sem motivo informado', qtd: 1, valor: 1000 }]);
});

test('follow-ups begin at three days of silence, and tell of a validity that ends soon', () => {
  const abertos = [
    lead({ id: 1, criado_em: '2025-03-17 23:00:00' }),
    lead({ id: 2, criado_em: '2025-03-01', contato: '2025-03-18T01:00:00Z' }),
    lead({ id: 3, criado_em: 'ontem' }),
    lead({ id: 5, criado_em: '2025-03-16', validade_dias: 5, ultimo_dia: '2025-04-30' }),
    lead({
      id: 4,
      criado_em: '2025-02-23',
      validade_dias: 30,
      cliente_nome: ' Dona Ana Lima',
      telefone: '(55) 99999-1234',
    }),
  ];
  expect(calcularFollowUps(abertos, '', Date.parse('2025-03-20T00:30:00Z'))).toMatchObject([
    {
      id: 4,
      dias: 25,
      nivel: 'frio',
      validade: 5,
      tel: '55999991234',
      mensagem:
        'Olá, Dona Ana! Aqui é da nossa equipe. Conseguiu ver o orçamento #4 de R$ 1.000,00? Ele vale até 25/03. Posso tirar alguma dúvida ou ajustar algo para fecharmos?',
    },
    { id: 5, dias: 4, validade: 41, mensagem: expect.not.stringContaining('vale até') },
    { id: 1, dias: 3, nivel: 'morno', validade: null },
  ]);
});

test('a quote made on the phone moves with its loss reason, its interactions and its newest order', async () => {
  const servico = await abrirServico();
  const t = await ligarTelefone(servico.endereco);
  const { lerFunil, lerCrm, salvarCrm } = await import('./leads');
  const { enviarInteracao, deletarInteracao, interacoesGuardadas } = await import('./servico');
  const orcamento = { status: 'enviado', criado_em: new Date(Date.now() - 4 * 86_400_000).toISOString() };
  const id = await inserir(t.bd, 'orcamentos', { ...orcamento, _dirty: 1 });
  await t.enqueueSync(t.bd, 'orcamentos', id, 'create', orcamento);
  const ver = async () => {
    const { leads, followUps } = await lerFunil(t.bd);
    return [leads.filter((um) => um.id === id).map(calcStage)[0], followUps.some((um) => um.id === id)];
  };

  const perdido = { motivo: 'Preço', origem: 'Site' };
  await salvarCrm(t.bd, id, perdido, { motivo: '', origem: '' });
  expect(await ver()).toEqual(['perdido', false]);
  await salvarCrm(t.bd, id, { ...perdido, motivo: '  ' }, perdido);
  expect(await ver()).toEqual(['aberto', true]);

  await t.fullSync();
  const remoto = (await lerCrm(t.bd, id)).remoto ?? 0;
  expect(servico.armazem.ler(1, 'orcamentos', remoto)).toMatchObject({ origem_lead: 'Site', motivo_perda: null });
  const interacao = await enviarInteracao(remoto, 'ligacao', 'Liguei', []);
  await t.pull(true);
  expect(await interacoesGuardadas(t.bd, id)).toEqual([interacao]);
  await t.bd.runAsync('UPDATE orcamentos SET criado_em = ? WHERE id = ?', [orcamento.criado_em, id]);
  expect(await ver()).toEqual(['aberto', false]);
  await deletarInteracao(t.bd, interacao?.id ?? 0);
  expect(await ver()).toEqual(['aberto', true]);

  await inserir(t.bd, 'os', { id_orcamento: id, status: 'cancelada' });
  await inserir(t.bd, 'os', { id_orcamento: remoto, status: 'concluida' });
  expect(await ver()).toEqual(['concluido', false]);
});

test.each([
  [
    'of its WhatsApp',
    { telefone: '31 3222-1100', celular: '31 98411-0237', whatsapp_numero: '31 98411-0237' },
    '31984110237',
  ],
  [
    'of the landline of one who takes none',
    { telefone: '31 3222-1100', whatsapp_numero: '1', celular_whatsapp: 0 },
    '3132221100',
  ],
  ['that is the only one', { telefone: '', celular: '31 98411-0237' }, '31984110237'],
])('a client without news is called at the number %s', async (_caso, cliente, tel) => {
  const bd = await novoBanco();
  const { lerFunil } = await import('./leads');
  const cliente_id = await inserir(bd, 'clientes', { nome: 'Ana', ...cliente });
  await inserir(bd, 'orcamentos', { cliente_id, status: 'enviado', criado_em: '2025-03-01' });
  expect((await lerFunil(bd)).followUps).toMatchObject([{ tel }]);
});

test('an interaction whose answer was lost stands once in the log, and the same words said again stand again', async () => {
  const servico = await abrirServico();
  await ligarTelefone(servico.endereco);
  const { buscarInteracoes, enviarInteracao } = await import('./servico');
  const registrar = async () => enviarInteracao(1, 'ligacao', ' Não atende ', await buscarInteracoes(1));
  const vezes = async () => (await buscarInteracoes(1)).filter(({ descricao }) => descricao === 'Não atende').length;

  await registrar();
  for (const tipo of ['perder', 'cair'] as const) {
    const antes = await vezes();
    servico.falhas.preparar({ caminho: '/interacoes', metodo: 'POST', tipo });
    await expect(registrar()).rejects.toThrow();
    expect(await registrar()).toMatchObject({ descricao: 'Não atende' });
    expect(await vezes()).toBe(antes + 1);
  }
});
