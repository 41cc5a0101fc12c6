import type { Servico } from '@service/servidor';
import type { Memoria } from '@tests/node/memoria';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';

let servico: Servico;
let rede: { ligada: boolean; puts: number; aoResponder?: () => void };
beforeEach(async () => {
  servico = await abrirServico();
  rede = { ligada: true, puts: 0 };
});

const gravar = (tabela: string, registro: Record<string, unknown>) => servico.armazem.gravar(1, tabela, registro).id;
const daEmpresa = (ajuste: string) => servico.armazem.lerAjuste<{ global?: object }>(1, ajuste)?.global;

async function ligar(memoria?: Memoria) {
  const t = await ligarTelefone(servico.endereco, undefined, memoria, async (pedido, opcoes) => {
    if (!rede.ligada) throw new TypeError('Failed to fetch');
    if (new Request(pedido instanceof Request ? pedido.clone() : pedido, opcoes).method === 'PUT') rede.puts++;
    const resposta = await fetch(pedido, opcoes);
    rede.aoResponder?.();
    return resposta;
  });
  const layouts = await import('./layout/loja');
  const propostas = await import('@/features/orcamentos/proposta/loja');
  return {
    ...t,
    ...(await import('./documento')),
    ...propostas,
    layout: layouts.lojaDeLayout(null),
    lojaDeLayout: layouts.lojaDeLayout,
    estadoDe: (orcamento: number) => layouts.estadoDaChave(layouts.useLayouts.getState()[orcamento]),
    proposta: propostas.lojaDeProposta(null),
  };
}

test('quick switches make one request, and an answer does not undo them', async () => {
  const { layout } = await ligar();
  expect([layout.update({ pdf_show_logo: false }), await layout.save()]).toEqual([false, 'sem_base']);
  await layout.renovar();
  rede.aoResponder = () => {
    rede.aoResponder = undefined;
    layout.update({ pdf_show_logo: false });
  };
  await layout.renovar();
  layout.update({ pdf_modo_formal: true });
  layout.toggleBlock('fotos');
  await vi.waitFor(
    () =>
      expect(daEmpresa('pdf_layout')).toMatchObject({ pdf_show_logo: false, pdf_modo_formal: true, hidden: ['fotos'] }),
    5000,
  );
  expect(rede.puts).toBe(1);
});

test('a layout changed offline never follows a later one, also after a restart', async () => {
  const antes = await ligar();
  await antes.layout.renovar();
  rede.ligada = false;
  antes.layout.update({ cor_primaria: '#111111' }, true);
  expect(await antes.layout.save()).toBe('na_fila');

  const { layout, push } = await ligar(antes.memoria);
  await layout.lerDoAparelho();
  rede.ligada = true;
  layout.update({ cor_primaria: '#222222' }, false);
  expect(await layout.save()).toBe('enviado');
  await push();
  expect(daEmpresa('pdf_layout')).toMatchObject({ cor_primaria: '#222222' });
});

test('a change of the layout that the phone went off with goes once it is opened again', async () => {
  const antes = await ligar();
  await antes.layout.renovar();
  antes.layout.update({ cor_primaria: '#111111' });
  await vi.waitFor(async () =>
    expect(JSON.stringify(await antes.ler('SELECT valor FROM app_config'))).toMatch('#111111'),
  );

  const { layout } = await ligar(antes.memoria);
  await layout.lerDoAparelho();
  await layout.renovar();
  await vi.waitFor(() => expect(daEmpresa('pdf_layout')).toMatchObject({ cor_primaria: '#111111' }), 5000);
});

test("a quote's look is the company's, too, until it is changed for this quote alone", async () => {
  const orcamento = gravar('orcamentos', { numero: 'T-1' });
  const t = await ligar();
  const loja = t.lojaDeLayout(orcamento);
  await loja.renovar();
  const mudar = async (cor_primaria: string, comoModelo?: boolean) => {
    loja.update({ cor_primaria }, comoModelo);
    await loja.save();
    return [t.estadoDe(orcamento).salvarComoModelo, daEmpresa('pdf_layout')];
  };
  expect(await mudar('#111111')).toMatchObject([true, { cor_primaria: '#111111' }]);
  expect(await mudar('#222222', false)).toMatchObject([false, { cor_primaria: '#111111' }]);
  loja.setSalvarComoModelo(true);
  expect(await mudar('#333333')).toMatchObject([true, { cor_primaria: '#333333' }]);
});

test.each([
  ['a new phone', {}],
  ['one that knows older texts', { garantia_termos: { texto: 'Termos antigos' }, validade_dias: 5 }],
])("an opening typed offline on %s leaves the company's other texts", async (_qual, conhecidos) => {
  const gravarTextos = (global: object) =>
    servico.armazem.gravarAjuste(1, 'proposta_comercial', { global, overrides: {} });
  const antes = await ligar();
  gravarTextos(conhecidos);
  if ('validade_dias' in conhecidos) await antes.proposta.renovar();
  const global = { abertura: { titulo: 'Olá', corpo: 'Antigo' }, garantia_termos: { texto: 'Nossos termos' } };
  gravarTextos(global);
  rede.ligada = false;
  antes.proposta.update({ abertura: { corpo: 'Novo' } });
  let frase = '';
  const salva = antes.proposta.save().catch(({ message }) => {
    frase = message;
  });
  await antes.bd.transacao(() => new Promise((passou) => setTimeout(passou, 300)));
  expect(frase, 'before the phone has stored it').toBe('');
  await salva;
  expect(frase).toContain('ficou guardada');

  const depois = await ligar(antes.memoria);
  rede.ligada = true;
  await depois.enviarPropostasPendentes();
  expect(daEmpresa('proposta_comercial')).toMatchObject({ ...global, abertura: { titulo: 'Olá', corpo: 'Novo' } });
});

test('lines, total, conditions and PIX amount belong to one version, at first the approved one', async () => {
  const orcamento_id = gravar('orcamentos', {
    numero: 'T-1',
    status: 'aprovado',
    total: 720,
    desconto_tipo: 'percentual',
    desconto_valor: 10,
    desconto_somente_avista: 1,
  });
  const [basica, completa] = [300, 500].map((total) => {
    const pacote_id = gravar('orcamento_pacotes', { orcamento_id, nome: `Por ${total}` });
    gravar('orcamento_itens', { orcamento_id, pacote_id, tipo: 'servico', descricao: `Cerca de ${total}`, total });
    return pacote_id;
  });
  const descricao = '2× de R$ 250,00 (Boleto)\nTotal: R$ 500,00';
  gravar('orcamento_condicoes_pagamento', {
    orcamento_id,
    titulo: '2×',
    num_parcelas: 2,
    forma_parcelas: 'Boleto',
    descricao,
  });
  const t = await ligar();
  await t.pull();
  await t.atualizar(t.bd, 'orcamentos', orcamento_id, { pacote_aprovado_id: completa });
  const documento = await t.lerDocumento(t.bd, orcamento_id);
  if (!documento) throw new Error('The quote did not arrive.');

  expect(t.naVersao(documento, [])).toMatchObject({
    itens: [{ descricao: 'Cerca de 500' }],
    orcamento: { total: 450 },
    condicoes: { vencidas: 0, lista: [{ descricao }] },
    levaAssinatura: true,
  });
  const outra = t.naVersao(documento, [], basica);
  expect(outra).toMatchObject({
    itens: [{ descricao: 'Cerca de 300' }],
    orcamento: { total: 270 },
    levaAssinatura: false,
  });
  expect(outra.condicoes.lista[0]?.descricao).toContain('2× de R$ 150,00');
  expect(t.codigoPix({ chave_pix: 'a@b.co' }, outra.orcamento)).toContain('5406270.00');
});

test("a quote's papers say of its client what it says itself, and nothing of a former one", async () => {
  const t = await ligar();
  await t.criar('empresa_clausulas', { titulo: 'Senhas', texto: 'As senhas ficam com {cliente}.' });
  const cliente_id = await t.criar('clientes', { nome: 'José Conceição', cpf_cnpj: '222' });
  const dizeres = {
    clausulas: JSON.stringify([{ titulo: 'Senhas', texto: 'As senhas ficam com a síndica.' }]),
    cliente_nome_snapshot: 'Zé Conceição',
    cliente_doc_snapshot: '111',
    cliente_cidade_snapshot: 'Betim',
  };
  const de = async (cliente_nome: string) => {
    const id = await t.criar('orcamentos', { cliente_id, cliente_nome, ...dizeres });
    return (await t.lerDocumento(t.bd, id))?.orcamento;
  };
  expect(await de('Zé Conceição')).toMatchObject(dizeres);
  expect(JSON.stringify(await de('Dona Glória'))).not.toMatch(/Zé|111|Betim/);
});

test('the papers hold the clauses of all who wrote some, not of the last one to save', async () => {
  const t = await ligar();
  const [minha, dele] = ['Senhas', 'Chaves'].map((titulo) => ({ titulo, texto: `${titulo} ficam com a síndica.` }));
  const orcamento_id = await t.criar('orcamentos', { clausulas: JSON.stringify([dele]) });
  for (const [ordem, clausula] of [minha, dele].entries())
    await t.criar('orcamento_clausulas', { orcamento_id, ordem, ...clausula });
  const documento = await t.lerDocumento(t.bd, orcamento_id);
  expect(JSON.parse(documento?.orcamento.clausulas ?? '')).toEqual([minha, dele]);
});

test('choices reach the service, also for a quote that it did not know, and leave the fees alone', async () => {
  const t = await ligar();
  const id = await t.criar('orcamentos', { numero: 'T-2', status: 'rascunho' });
  await t.gravarEscolha(t.bd, id, { pdf_template: 'elite' });
  await t.gravarEscolha(t.bd, id, { incluir_projeto_pdf: 1 });
  await t.gravarConfig(t.bd, id, { aprovacao_online: false, sim_maquininha: 'Azul' });
  await t.gravarConfig(t.bd, id, { link_whatsapp: false });
  await t.push();
  const orcamento = servico.armazem.listar(1, 'orcamentos').find(({ numero }) => numero === 'T-2');
  expect(orcamento).toMatchObject({ pdf_template: 'elite', incluir_projeto_pdf: 1 });
  const [config] = servico.armazem.filhos(1, 'orcamento_config', [Number(orcamento?.id)]);
  // All of them: the service may keep no others.
  expect(config).toMatchObject({ link_whatsapp: false, aprovacao_online: false, link_pdf_download: true });
  expect(config).not.toHaveProperty('sim_maquininha');
});
