import { SENHA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { novoBanco } from '@tests/node/bancoDeTeste';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';
import { diaCivilISO } from '@/core/datas';
import { inserir } from '@/core/db/linhas';
import { abrirRecibo, type DadosDoRecibo, reciboEmBranco } from './formulario/dados';
import { alterarReciboLocal } from './recibos';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

const linha = (valor: string) => ({ chave: 0, forma: 'PIX', valor, parcelas: 1 });
const orcamento = (id: number) => ({ id, numero: null, cliente_nome: null });
const noServico = () => servico.armazem.listar(1, 'recibos').filter(({ cliente_nome }) => cliente_nome === 'JOÃO');

async function ligar() {
  const t = await ligarTelefone(servico.endereco);
  const r = { ...(await import('./recibos')), ...(await import('./consultas')) };
  const emitir = (dados: Partial<DadosDoRecibo> = {}) =>
    r.emitirRecibo(t.bd, { ...reciboEmBranco(), nome: 'JOÃO', linhas: [linha('10')], ...dados });
  async function editar(id: number, dados: Partial<DadosDoRecibo>) {
    const lido = await r.buscarRecibo(t.bd, id);
    if (!lido) throw new Error('no such receipt');
    const ligado = await r.buscarOrcamento(t.bd, lido.recibo.id_orcamento);
    const aoAbrir = abrirRecibo(lido.recibo, lido.pagamentos, null, ligado);
    await r.salvarRecibo(t.bd, id, { ...aoAbrir, ...dados }, aoAbrir);
  }
  const fila = async () =>
    (await t.ler<{ payload: string }>("SELECT payload FROM sync_queue WHERE entidade = 'recibos' ORDER BY id")).map(
      ({ payload }) => JSON.parse(payload),
    );
  return { t, r, emitir, editar, fila };
}

test('a receipt for a quote made on this phone gets its number and keeps its items through the synchronisation', async () => {
  const { t, r, emitir, fila } = await ligar();
  const feito = await t.criar('orcamentos', { cliente_nome: 'JOÃO', status: 'rascunho', total: 5 });
  await t.criar('orcamento_itens', {
    orcamento_id: feito,
    descricao: 'Cabo',
    quantidade: 2.5,
    preco_unit: 2,
    total: 5,
  });
  const id = await emitir({
    orcamento: orcamento(feito),
    informacoes: ' nota ',
    linhas: ['0.1', '', '0.2'].map(linha),
  });

  const [criacao] = await fila();
  expect(Object.keys(criacao).join(' ')).toBe(
    'sync_chave numero cliente_id cliente_nome cliente_documento cliente_telefone cliente_email cliente_endereco valor descricao observacoes referencia forma_pagamento status_recibo data_emissao data_pagamento data_servico orcamento_local_id id_os pagamentos',
  );
  const antes = await r.lerParaImprimir(t.bd, id);
  expect(antes?.recibo).toMatchObject({
    numero: expect.stringMatching(/^REC-PROV-\d{8}$/),
    valor: 0.3,
    id_orcamento: null,
  });

  await t.fullSync();
  const depois = await r.lerParaImprimir(t.bd, id);
  const [enviado] = noServico();
  expect(enviado).toMatchObject({ numero: expect.stringMatching(/^REC-\d{4}\//), id_orcamento: expect.any(Number) });
  expect(depois?.recibo).toMatchObject({
    numero: enviado?.numero,
    id_orcamento: enviado?.id_orcamento,
    informacoes_adicionais: 'nota',
  });
  expect(depois?.pagamentos.map(({ valor }) => valor)).toEqual([0.1, 0.2]);
  expect([antes?.itens, depois?.itens]).toMatchObject([[{ descricao: 'Cabo' }], [{ descricao: 'Cabo' }]]);
  expect((await r.buscarRecibo(t.bd, await emitir()))?.recibo.numero).toMatch(/^REC-\d{4}\//);
});

test('a note arrives when the service has one, and stays when it has none', async () => {
  const { t, r, emitir } = await ligar();
  const id = await emitir({ informacoes: 'Portão azul' });
  await t.fullSync();
  const mudar = async (informacoes_adicionais: string | null) => {
    servico.armazem.gravar(1, 'recibos', { ...noServico()[0], informacoes_adicionais });
    await t.pull(true);
    return (await r.buscarRecibo(t.bd, id))?.recibo.informacoes_adicionais;
  };
  expect([await mudar(null), await mudar('Do escritório'), await mudar('')]).toEqual([
    'Portão azul',
    'Do escritório',
    'Do escritório',
  ]);
});

test("a receipt keeps the client's street with its number", async () => {
  const { t, r, emitir } = await ligar();
  const endereco = { endereco: 'Rua dos Ipês', numero: '210', bairro: 'Savassi', estado: 'MG' };
  const cliente = await r.buscarCliente(t.bd, await t.criar('clientes', { nome: 'JOÃO', ...endereco }));
  const lido = await r.buscarRecibo(t.bd, await emitir({ cliente }));
  expect(lido?.recibo.cliente_endereco).toBe('Rua dos Ipês, 210, Savassi, MG');
});

test('of an approved quote that names no version, the items are those of the version that gives the price', async () => {
  const { t, r } = await ligar();
  const orcamento_id = await t.inserir(t.bd, 'orcamentos', { status: 'aprovado', total: 800 });
  for (const [nome, total, recomendado] of [
    ['Básica', 300, 0],
    ['Completa', 500, 1],
  ]) {
    const pacote_id = await t.inserir(t.bd, 'orcamento_pacotes', { orcamento_id, nome, recomendado });
    await t.inserir(t.bd, 'orcamento_itens', { orcamento_id, pacote_id, tipo: 'servico', descricao: nome, total });
  }
  expect(await r.lerOrigem(t.bd, orcamento_id)).toMatchObject({
    orcamento: { preco: { min: 500 } },
    itens: [{ descricao: 'Completa' }],
  });
});

test('a link to a quote reaches the service when it is changed, also to a new quote, and when it is removed', async () => {
  const { t, emitir, editar, fila } = await ligar();
  await t.pull();
  const id = await emitir({ orcamento: orcamento(servico.armazem.listar(1, 'orcamentos')[0]?.id ?? 0) });
  await t.fullSync();
  const novo = await t.criar('orcamentos', { cliente_nome: 'Outro', status: 'rascunho' });
  await editar(id, { orcamento: orcamento(novo) });
  expect(await fila()).toEqual([{ id, numero: expect.any(String), id_orcamento: novo }]);
  await t.fullSync();
  await t.fullSync();
  expect(servico.armazem.ler(1, 'orcamentos', Number(noServico()[0]?.id_orcamento))?.cliente_nome).toBe('Outro');

  await editar(id, { orcamento: null });
  await t.fullSync();
  const ligacao = "SELECT id_orcamento FROM recibos WHERE cliente_nome = 'JOÃO'";
  expect(await t.ler(ligacao)).toEqual([{ id_orcamento: null }]);
  const outro = await ligar();
  await outro.t.pull();
  expect(await outro.t.ler(ligacao)).toEqual([{ id_orcamento: null }]);
});

test('an edit stores what the form showed for want of a value', async () => {
  const { t, editar, fila } = await ligar();
  const vazio = { status_recibo: null, data_pagamento: null };
  await t.inserir(t.bd, 'recibos', { id: 9, server_id: 9, numero: 'R', data_emissao: '2025-10-30', ...vazio });
  await editar(9, { observacoes: 'Nota', linhas: [linha('7')] });
  const guardado = { status_recibo: 'recebido', data_pagamento: diaCivilISO() };
  expect([...(await t.ler('SELECT * FROM recibos')), ...(await fila())]).toMatchObject([guardado, guardado]);
});

test('an edit keeps a client and a quote that are not on the phone; a signed receipt refuses it', async () => {
  const { t, editar, fila } = await ligar();
  const guardado = { cliente_id: 777, cliente_nome: 'Ana', cliente_documento: '123', id_orcamento: 888 };
  await t.inserir(t.bd, 'recibos', { id: 9, server_id: 9, numero: 'R', ...guardado });
  await editar(9, { linhas: [linha('7')] });
  await t.atualizar(t.bd, 'recibos', 9, { assinado_em: '2025-01-01' });
  await expect(editar(9, { linhas: [linha('8')] })).rejects.toThrow('Recibo assinado não pode ser alterado. Emita');
  expect(await t.ler('SELECT * FROM recibos')).toMatchObject([{ ...guardado, valor: 7 }]);
  expect(await fila()).toHaveLength(1);
});

test('a receipt changes until the client signs it, and only where it may', async () => {
  const bd = await novoBanco();
  const id = await inserir(bd, 'recibos', { numero: 'REC-0001/2026', valor: 10, data_pagamento: '2026-09-12' });
  const assinado = await inserir(bd, 'recibos', { numero: 'REC-0002/2026', assinado_em: '2026-01-02' });
  for (const status_recibo of ['recebido', 'a_receber', 'recebido'])
    await alterarReciboLocal(bd, id, { status_recibo });
  await expect(alterarReciboLocal(bd, assinado, { _deleted: 1 })).rejects.toThrow('Recibo assinado');
  await expect(alterarReciboLocal(bd, id, { status_recibo: 'recebido', valor: 1 })).rejects.toThrow('Alteração inv');
  await expect(alterarReciboLocal(bd, id, { template_pdf: 'outro' })).rejects.toThrow('Modelo inválido.');
  await alterarReciboLocal(bd, id, { _deleted: 1 });
  expect(await bd.getAllAsync('SELECT valor, status_recibo, data_pagamento, _deleted, _dirty FROM recibos')).toEqual([
    { valor: 10, status_recibo: 'recebido', data_pagamento: '2026-09-12', _deleted: 1, _dirty: 1 },
    { valor: 0, status_recibo: 'recebido', data_pagamento: null, _deleted: 0, _dirty: 0 },
  ]);
  const fila = await bd.getAllAsync<{ operacao: string; payload: string }>('SELECT operacao, payload FROM sync_queue');
  const nomes = { id, numero: 'REC-0001/2026' };
  expect(fila.map(({ operacao, payload }) => [operacao, JSON.parse(payload)])).toEqual([
    ...['recebido', 'a_receber', 'recebido'].map((status_recibo) => ['update', { ...nomes, status_recibo }]),
    ['delete', nomes],
  ]);
});

test('the list finds accented names in either case and leaves deleted receipts out', async () => {
  const { t, r, emitir } = await ligar();
  const pago = await emitir();
  const devido = await emitir({ status: 'em_atraso' });
  const apagado = await emitir();
  await t.atualizar(t.bd, 'recibos', apagado, { _deleted: 1 });
  await t.atualizar(t.bd, 'recibos', pago, { criado_em: '2020-01-01T00:00:00.000Z' });
  await t.atualizar(t.bd, 'recibos', devido, { data_emissao: '2020-01-01' });
  const ids = async (filtros: object) =>
    (await r.listarRecibos(t.bd, { busca: '', status: '', periodo: '', ...filtros })).recibos.map(({ id }) => id);
  expect(await ids({ busca: 'joão' })).toEqual([devido, pago]);
  expect(await ids({ busca: 'joão ' })).toEqual([]);
  expect(await ids({ status: 'recebido' })).toEqual([pago]);
  expect(await ids({ periodo: '30d' })).toEqual([devido]);
});

test("the service's pages give receipts only to who may see them", async () => {
  const [recibo] = servico.armazem.listar(1, 'recibos');
  const pedir = (caminho: string, quem: string) =>
    fetch(`${servico.endereco}/recibos/${caminho}`, {
      method: 'POST',
      redirect: 'manual',
      body: new URLSearchParams({ login: `${quem}@demo.com.br`, senha: SENHA_DEMO }),
    });
  expect(await (await pedir('exportar-csv', 'marina')).text()).toContain(`"${recibo?.numero}"`);
  expect((await pedir(`${recibo?.id}/whatsapp`, 'marina')).headers.get('location')).toContain(
    encodeURIComponent(String(recibo?.numero)),
  );
  expect((await pedir('exportar-csv', 'cicero')).status).toBe(403);
  expect((await pedir(`${recibo?.id}/whatsapp`, 'ninguem')).status).toBe(401);
});
