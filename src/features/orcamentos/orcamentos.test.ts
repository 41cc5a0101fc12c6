import { SENHA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { andamentoDaOs } from './detalhe/detalhe';
import type { NovaOferta } from './ofertas';

let servico: Servico;
const gravar = (tabela: string, registro: Record<string, unknown>) => servico.armazem.gravar(1, tabela, registro).id;
const partes = (tabela: string, id: number) => servico.armazem.filhos(1, tabela, [id]);
const noServico = (id: number) => servico.armazem.ler(1, 'orcamentos', id);
const ordensDe = (id: number) => servico.armazem.listar(1, 'os').filter(({ orcamento_id }) => orcamento_id === id);

/** A quote of R$ 300 or R$ 500, by its id. */
let id: number;
let basica = 0;
let completa = 0;

beforeEach(async () => {
  servico = await abrirServico();
  id = gravar('orcamentos', {
    numero: 'T-1',
    status: 'aguardando_aprovacao',
    cliente_nome: 'Ana',
    total: 800,
    usuario_criador_id: 1,
  });
  [basica = 0, completa = 0] = [300, 500].map((total) => {
    const pacote_id = gravar('orcamento_pacotes', { orcamento_id: id, nome: `Por ${total}` });
    gravar('orcamento_itens', {
      orcamento_id: id,
      pacote_id,
      tipo: 'servico',
      descricao: 'Cerca',
      quantidade: 1,
      preco_unit: total,
      total,
    });
    return pacote_id;
  });
});

async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  await t.pull();
  const o = {
    ...(await import('./aguardando/aguardando')),
    ...(await import('./aprovacao/desfazer')),
    ...(await import('./aprovacao/link')),
    ...(await import('./aprovacao/presencial')),
    ...(await import('./aprovacao/registro')),
    ...(await import('./descontos/descontos')),
    ...(await import('./detalhe/detalhe')),
    ...(await import('./detalhe/visitas')),
    ...(await import('./duplicar')),
    ...(await import('./gerarOs')),
    ...(await import('./lista/consulta')),
    ...(await import('./ofertas')),
    ...(await import('@/negocio/orcamentos/orcamentos')),
    ...(await import('./ordens')),
    ...(await import('./pagamento')),
    ...(await import('@/negocio/orcamentos/versoes')),
  };
  const [produto, outro] = await o.buscarCatalogoOferta(t.bd, '');
  if (!produto || !outro) throw new Error('The demo company has no products.');
  const oferta = (mais: Partial<NovaOferta>): NovaOferta => ({
    produto,
    extras: [outro],
    tipo: 'item',
    sobConsulta: false,
    preco: '50',
    desconto: '',
    quantidade: '1',
    chamada: '',
    motivo: '',
    ...mais,
  });
  return {
    t,
    o,
    oferta,
    naLista: async () => (await o.lerLista(t.bd)).linhas.find((linha) => linha.id === id),
    assinar: (versaoId = completa) => o.aprovarNoAparelho(t.bd, id, { nome: ' Ana ', assinatura: 'RABISCO', versaoId }),
    desfazer: () => o.desfazerAprovacao(t.bd, { id, server_id: id }),
  };
}

/** Somebody with the link, in a browser of his own. */
async function visitar(link: string | null) {
  const resposta = await fetch(link ?? '');
  const pagina = await resposta.text();
  const headers = { cookie: resposta.headers.get('set-cookie')?.split(';')[0] ?? '' };
  const selo = /name="selo" value="(\w+)"/.exec(pagina)?.[1] ?? '';
  return {
    pagina,
    ler: (segundos: number) => fetch(`${link}/leitura`, { method: 'POST', headers, body: String(segundos) }),
    voltar: () => fetch(link ?? '', { headers }),
    aprovar: (campos: Record<string, unknown>) => {
      const escolha = Object.entries({ selo, nome: 'Ana Lima', ...campos }).map(([k, v]) => [k, String(v)]);
      return fetch(link ?? '', { method: 'POST', body: new URLSearchParams(escolha) });
    },
  };
}

describe('on the client’s page', () => {
  test('he picks a version and an offer: that is the price, and there is one order of it', async () => {
    const { t, o, oferta, naLista } = await ligar();
    await o.adicionarOferta(t.bd, id, oferta({ tipo: 'combo', preco: '100', desconto: '12,5%' }));
    await t.fullSync();
    expect(partes('orcamento_item_composicao', id)).toHaveLength(2);
    expect((await naLista())?.preco).toEqual({ min: 300, max: 500 });
    const antes = (await o.lerLista(t.bd)).contadores.valorAprovado;

    const descricao = 'Por 300: Total de 300\nPor 500: Total de 500';
    gravar('orcamento_condicoes_pagamento', { orcamento_id: id, titulo: 'À vista', descricao });
    const link = await o.linkAprovacao(id);
    const cliente = await visitar(link);
    const escolha = { versao: completa, oferta: partes('orcamento_itens', id).at(-1)?.id };
    await cliente.aprovar(escolha);
    await cliente.aprovar({ versao: basica });
    const aprovada = (await visitar(link)).pagina;
    expect([aprovada.includes('Total de 500'), aprovada.includes('Total de 300')]).toEqual([true, false]);
    await t.fullSync();

    const [ordem] = ordensDe(id);
    expect(ordem).toMatchObject({ valor: 587.5 });
    expect(await naLista()).toMatchObject({
      preco: { min: 587.5, max: 587.5 },
      pacote_aprovado_nome: 'Por 500',
      os: { id: ordem?.id },
    });
    expect((await o.lerLista(t.bd)).contadores.valorAprovado).toBeCloseTo(antes + 587.5);
    expect([await o.gerarOs(id), await o.gerarOs(id), ordensDe(id).length]).toEqual([ordem?.id, ordem?.id, 1]);
    expect((await o.consultarAprovacao(t.bd, id)).data).toMatchObject({ nome_completo: 'Ana Lima' });
  });

  test('he confirms who he is and picks instalments; the reserved day becomes the order’s', async () => {
    const cliente_id = gravar('clientes', { nome: 'Ana', celular: '(31) 99812-4407' });
    const conta_bancaria_id = gravar('contas_bancarias', { apelido: 'Loja', chave_pix: 'pix@loja.com.br' });
    gravar('orcamentos', { ...noServico(id), cliente_id, conta_bancaria_id });
    const taxas = { sim_taxa_credito: '[3, 5, 20]', sim_teto_sem_juros: 2 };
    gravar('orcamento_config', { orcamento_id: id, simulador_parcelamento: true, ...taxas });
    const reserva = { data_execucao: '2031-03-04', hora_inicio: '14:00', hora_fim: '15:30' };
    gravar('orcamento_agendamentos', { orcamento_id: id, ...reserva });
    const { o } = await ligar();
    const cliente = await visitar(await o.linkAprovacao(id));
    expect(cliente.pagina).toMatch(/2× de R\$\s150,00 sem juros.*3× de R\$\s125,00/);
    expect(cliente.pagina).toMatch(/pix@loja\.com\.br.*BR\.GOV\.BCB\.PIX0115pix@loja\.com\.br/s);

    expect((await cliente.aprovar({ versao: basica, identidade: 9981 })).status).toBe(422);
    await cliente.aprovar({ versao: basica, identidade: 4407, parcelas: 3 });
    expect(ordensDe(id)).toMatchObject([
      { data_prevista: '2031-03-04', hora_prevista: '14:00', duracao_prevista_min: 90 },
    ]);
    expect(partes('orcamento_agendamentos', id)).toMatchObject([{ status: 'convertido' }]);
  });

  test('he sees the plan, and after his approval the terms of the version that he chose', async () => {
    const { o } = await ligar();
    gravar('orcamentos', { ...noServico(id), incluir_projeto_pdf: 1, projeto_2d_id: 1 });
    const descricao = 'Por 300: Total: R$ 300,00\nPor 500: Total: R$ 500,00';
    gravar('orcamento_condicoes_pagamento', { orcamento_id: id, titulo: 'À vista', descricao });
    const planta = new FormData();
    planta.append('snapshot', new File(['PLANTA'], 'planta.png', { type: 'image/png' }));
    await (await import('@/core/session/api')).api.post('/projetos/1/snapshot', planta);

    const link = await o.linkAprovacao(id);
    const cliente = await visitar(link);
    const [, imagem = ''] = /src="([^"]+)" alt="Planta/.exec(cliente.pagina) ?? [];
    expect(await (await fetch(servico.endereco + imagem)).text()).toBe('PLANTA');
    expect(cliente.pagina).toContain(descricao);
    await cliente.aprovar({ versao: completa });
    const { pagina } = await visitar(link);
    expect(pagina).toContain('>À vista\nTotal: R$ 500,00<');
  });

  test('he approves only the prices that he saw, and what he approved no longer changes', async () => {
    const { t, o, oferta, naLista } = await ligar();
    const link = await o.linkAprovacao(id);
    const cedo = await visitar(link);
    await t.mudar('orcamentos', id, { taxa_entrega: 30 }, { id, taxa_entrega: 30 });
    await t.fullSync();
    expect((await cedo.aprovar({ versao: basica })).status).toBe(422);
    await (await visitar(link)).aprovar({ versao: basica });

    // The phone has not heard of it yet.
    await o.adicionarOferta(t.bd, id, oferta({}));
    await o.excluirOpcao(t.bd, basica);
    await o.reprovarOrcamento(t.bd, { id });
    await t.mudar('orcamentos', id, { taxa_entrega: 90 }, { id, taxa_entrega: 90 });
    await t.mudar('orcamentos', id, { anotacoes: 'Ligar' }, { id, anotacoes: 'Ligar' });
    await t.fullSync();
    const recusas = await t.getFalhasPermanentes();
    expect(recusas.map(({ erro_msg }) => erro_msg)).toEqual(Array(4).fill(expect.stringContaining('já aprovou')));
    expect(noServico(id)).toMatchObject({ status: 'aprovado', taxa_entrega: 30, anotacoes: 'Ligar' });
    expect((await o.lerDetalhe(t.bd, id))?.edicaoRecusada).toContain('já aprovou');
    for (const recusa of recusas) await t.descartarFalhaPermanente(t.bd, recusa.id);
    await t.fullSync();
    expect(await naLista()).toMatchObject({ status: 'aprovado', preco: { min: 330, max: 330 } });
    expect((await o.lerDetalhe(t.bd, id))?.edicaoRecusada).toBeNull();

    // Now that it has, it does not even try.
    await expect(o.reprovarOrcamento(t.bd, { id })).rejects.toThrow('já foi aprovado');
    await expect(o.excluirOrcamento(t.bd, id)).rejects.toThrow('já foi aprovado');
  });

  test('a draft that is marked as sent before it has a number does not send the provisional one', async () => {
    const { t, o } = await ligar();
    const novo = await o.duplicarOrcamento(t.bd, id, 1);
    await o.gravarStatus(t.bd, novo, 'enviado');
    const fila = await t.ler("SELECT payload FROM sync_queue WHERE entidade = 'orcamentos' AND operacao = 'update'");
    expect(fila.at(-1)).toEqual({ payload: JSON.stringify({ id: novo, status: 'enviado' }) });
  });

  test('an accepted offer is part of the price, until it is removed or the quote is copied', async () => {
    gravar('orcamento_itens', {
      orcamento_id: id,
      tipo: 'produto',
      descricao: 'Luz',
      quantidade: 1,
      preco_unit: 50,
      total: 50,
      opcional: 1,
      aceito: 1,
    });
    gravar('orcamentos', { ...servico.armazem.ler(1, 'orcamentos', id), total: 850 });
    const { t, o } = await ligar();
    const copia = await o.duplicarOrcamento(t.bd, id, 1);
    const [aceita] = await t.ler<{ id: number }>(
      `SELECT id FROM orcamento_itens WHERE orcamento_id = ${id} AND aceito`,
    );
    await o.removerOferta(t.bd, aceita?.id ?? 0);
    await t.fullSync();
    const { server_id } = await o.exigirOrcamento(t.bd, copia);
    expect([id, server_id ?? 0].map((um) => servico.armazem.ler(1, 'orcamentos', um)?.total)).toEqual([800, 800]);
  });

  test('an offer without a price, made offline on a new quote, stands there once and adds nothing', async () => {
    const { t, o, oferta } = await ligar();
    const novo = await o.duplicarOrcamento(t.bd, id, 1);
    await o.removerOferta(t.bd, await o.adicionarOferta(t.bd, novo, oferta({})));
    await o.adicionarOferta(t.bd, novo, oferta({ sobConsulta: true }));
    servico.falhas.preparar({ caminho: '/push', tipo: 'perder' });
    await t.fullSync();
    await t.fullSync();
    const serverId = (await o.exigirOrcamento(t.bd, novo)).server_id ?? 0;
    const cliente = await visitar(await o.linkAprovacao(serverId));
    expect(cliente.pagina.match(/name="oferta"|Sob consulta/g)).toEqual(['name="oferta"', 'Sob consulta']);
    const versao = partes('orcamento_pacotes', serverId)[0];
    const pedida = partes('orcamento_itens', serverId).at(-1);
    await cliente.aprovar({ versao: versao?.id, oferta: pedida?.id });
    await t.fullSync();
    expect(ordensDe(serverId)).toMatchObject([{ valor: 300 }]);
    expect((await o.lerDetalhe(t.bd, novo))?.os).toMatchObject({ server_id: ordensDe(serverId)[0]?.id });
    expect(await o.idVersaoAprovadaLocal(t.bd, novo)).toBe((await o.lerVersoes(t.bd, novo))[0]?.id);
  });

  test('visitors count with their minutes, the seller’s preview does not; a follow-up cools the quote', async () => {
    const { t, o } = await ligar();
    const link = await o.linkAprovacao(id);
    const um = await visitar(link);
    const outro = await visitar(link);
    await um.voltar();
    await um.ler(60);
    await outro.ler(30);
    await visitar(`${link}?preview=1`);
    await t.fullSync();
    expect(o.resumoDasVisitas(await o.exigirOrcamento(t.bd, id))).toBe('Visto 3x · 2 pessoas · 2 min');

    const esperando = async () => (await o.listarAguardando(t.bd, 'sem_resposta')).find((linha) => linha.id === id);
    expect(await esperando()).toMatchObject({
      escore: 48.5,
      total: 300,
      rotulo_sinal: 'Circulando — 2 pessoas abriram',
    });
    await o.registrarContato(t.bd, { id, server_id: id });
    await t.fullSync();
    expect(await esperando()).toMatchObject({ escore: 33.5, contatos: 1 });
    expect(partes('pipeline_interacoes', id)).toHaveLength(1);
  });

  test('nothing shows without the right address or a sign-in', async () => {
    const { t, o } = await ligar();
    const link = (await o.renovarLink(t.bd, id)) ?? '';
    expect((await fetch(`${link}x`)).status).toBe(404);
    gravar('orcamento_config', { orcamento_id: id, aprovacao_online: false });
    expect([(await fetch(link)).status, await o.renovarLink(t.bd, id)]).toEqual([404, null]);

    const impressao = `${servico.endereco}/orcamentos/${id}/pdf`;
    const entrar = (login: string, senha: string) =>
      fetch(impressao, { method: 'POST', body: new URLSearchParams({ login, senha }) });
    const paginas = [
      fetch(impressao),
      entrar('marina@demo.com.br', 'x'),
      entrar('cicero@demo.com.br', SENHA_DEMO),
      entrar('marina@demo.com.br', SENHA_DEMO),
    ];
    const mostram = await Promise.all(paginas.map(async (pagina) => (await (await pagina).text()).includes('Cerca')));
    expect(mostram).toEqual([false, false, false, true]);
  });
});

describe('signed on the phone', () => {
  test('it is approved at once, keeps its signature while the service is broken, and leads to one order', async () => {
    const { t, o, assinar, naLista } = await ligar();
    const assinatura = async () => (await o.consultarAprovacao(t.bd, id)).data?.assinatura_img;
    servico.falhas.preparar({ caminho: '/api/', tipo: 'cair', vezes: 99 });
    await assinar();
    expect(await o.entregarAprovacao(t.bd, id)).toEqual({ entregue: false, recusa: null });
    expect(await naLista()).toMatchObject({ status: 'aprovado', preco: { min: 500, max: 500 }, os: undefined });
    expect(await assinatura()).toBe('RABISCO');

    servico.falhas.limpar();
    servico.falhas.preparar({ caminho: '/push', tipo: 'perder' });
    expect(await o.entregarAprovacao(t.bd, id)).toEqual({ entregue: true, recusa: null });
    expect(ordensDe(id)).toMatchObject([{ valor: 500 }]);
    for (const [status, mostra] of [
      [500, 'RABISCO'],
      [408, 'RABISCO'],
      [429, 'RABISCO'],
      [403, undefined],
    ] as const) {
      servico.falhas.preparar({ caminho: '/aprovacao', tipo: 'recusar', status });
      expect(await assinatura()).toBe(mostra);
    }
  });

  test('the service decides about it, whatever price that has by then', async () => {
    const { t, o, assinar } = await ligar();
    await assinar();
    for (const item of partes('orcamento_itens', id)) gravar('orcamento_itens', { ...item, total: 500.01 });
    expect(await o.entregarAprovacao(t.bd, id)).toEqual({ entregue: true, recusa: null });
    expect(ordensDe(id)).toHaveLength(1);
  });

  test('nothing of it is written when its copy cannot be', async () => {
    const { t, assinar, naLista } = await ligar();
    await t.bd.execAsync(`CREATE TRIGGER cheio BEFORE INSERT ON app_config WHEN NEW.chave LIKE '%aprovacao:%'
      BEGIN SELECT RAISE(ABORT, 'disco cheio'); END`);
    await expect(assinar()).rejects.toThrow('disco cheio');
    expect([(await naLista())?.status, await t.getPendingCount()]).toEqual(['aguardando_aprovacao', 0]);
  });

  test('refused, it tells why, and undoing frees the quote without signal', async () => {
    const { t, o, assinar, desfazer, naLista } = await ligar('rafael@demo.com.br');
    await assinar();
    expect((await o.entregarAprovacao(t.bd, id)).recusa).toBe('Você não tem permissão para aprovar orçamentos.');
    servico.falhas.preparar({ caminho: '/api/', tipo: 'cair', vezes: 99 });
    await desfazer();
    expect(await naLista()).toMatchObject({ status: 'aguardando_aprovacao', pacote_aprovado_nome: null });
    expect([(await o.consultarAprovacao(t.bd, id)).data, await t.haAlgoNaoEnviado()]).toEqual([null, false]);
  });
});

describe('an approval', () => {
  async function aprovado() {
    const fone = await ligar();
    await fone.assinar();
    await fone.t.fullSync();
    return { ...fone, osId: ordensDe(id)[0]?.id ?? 0 };
  }

  test('is not undone while it is paid; then its order goes, here and at the service', async () => {
    const { t, o, desfazer, naLista, osId } = await aprovado();
    await o.registrarPagamento(id, 'pix');
    expect(await o.lerPagamento(id)).toMatchObject({ pago: true, meio: 'pix' });
    await expect(desfazer()).rejects.toThrow('pagamento registrado');
    await o.desfazerPagamento(id);
    await desfazer();
    expect(await t.ler(`SELECT id FROM os WHERE id = ${osId}`)).toEqual([]);
    await t.fullSync();
    expect([ordensDe(id), await t.haAlgoNaoEnviado()]).toEqual([[], false]);
    expect(await naLista()).toMatchObject({ status: 'aguardando_aprovacao', preco: { min: 300, max: 500 } });
  });

  test('that a colleague has undone leaves the quote as it became since', async () => {
    const { t, desfazer, naLista } = await aprovado();
    const { armazem } = servico;
    armazem.gravar(1, 'orcamentos', { ...armazem.ler(1, 'orcamentos', id), status: 'reprovado' });
    await t.pull();
    await desfazer();
    expect((await naLista())?.status).toBe('reprovado');
  });

  test('is not undone over hours that only this phone has', async () => {
    const { t, desfazer, osId } = await aprovado();
    await t.criar('os_apontamentos', { os_id: osId, inicio: '2026-03-02T11:00:00Z' });
    servico.falhas.preparar({ caminho: '/push', tipo: 'cair', vezes: 2 });
    await expect(desfazer()).rejects.toThrow('ainda não chegaram');
    await expect(desfazer()).rejects.toThrow('já teve execução');
    expect(partes('os_apontamentos', osId)).toHaveLength(1);
  });

  test('is not suggested the time of an order that nobody has taken yet', async () => {
    const { t, o, osId } = await aprovado();
    await t.bd.runAsync("UPDATE agenda_config SET modo_equipe = 'independente'");
    for (let n = 1; n <= 6; n++) await inserir(t.bd, 'tecnicos', { nome: `Técnico ${n}`, ativo: 1 });
    const primeira = await o.sugerirMarcacao(t.bd, null);
    await o.agendarDaAprovacao(t.bd, osId, { ...primeira, hora: '07:00', duracao: 13 * 60 });
    const segunda = await o.sugerirMarcacao(t.bd, null);
    expect(segunda.data > primeira.data).toBe(true);
  });

  test('has its order booked, unless the work has begun', async () => {
    const { t, o, osId } = await aprovado();
    const marcacao = { data: '2026-03-02', hora: '14:00', duracao: 240, tecnicoId: 2 };
    await o.agendarDaAprovacao(t.bd, osId, marcacao);
    await t.fullSync();
    expect(ordensDe(id)).toMatchObject([
      { status: 'agendada', hora_prevista: '14:00', duracao_prevista_min: 240, tecnico_id: 2 },
    ]);
    const { lerConflitoOs } = await import('@/core/sync/espera/conflitos');
    const { decidirEdicao } = await import('@/negocio/visitas/seguirOs');
    gravar('os', { ...ordensDe(id)[0], status: 'em_andamento', tecnico_id: 3 });
    await o.agendarDaAprovacao(t.bd, osId, { ...marcacao, hora: '15:00' });
    await t.fullSync();
    const [{ id: alteracao, erro_msg } = { id: 0, erro_msg: null }] = await t.getFalhasPermanentes();
    const conflito = lerConflitoOs(erro_msg);
    expect(conflito?.campos).toMatchObject({ status: { atual: 'em_andamento' } });
    if (conflito) await decidirEdicao(t.bd, alteracao, conflito, { status: 'servidor' });
    await t.fullSync();
    expect(ordensDe(id)).toMatchObject([{ status: 'em_andamento', hora_prevista: '15:00' }]);
    await expect(o.agendarDaAprovacao(t.bd, osId, marcacao)).rejects.toThrow('já foi iniciada');
  });
});

test.each([false, true])('a deleted version leaves its waiting lines to all (sent before: %s)', async (enviada) => {
  const { t, o } = await ligar();
  const versao = await o.salvarNovaOpcao(t.bd, id, 'Luxo');
  await o.marcarRecomendada(t.bd, versao, true);
  await o.marcarRecomendada(t.bd, basica, true);
  if (enviada) await t.fullSync();
  await t.criar('orcamento_itens', { orcamento_id: id, pacote_id: versao, descricao: 'Sirene' });
  await o.excluirOpcao(t.bd, versao);
  await t.fullSync();
  expect(partes('orcamento_pacotes', id).map(({ recomendado }) => recomendado)).toEqual([1, 0]);
  expect(partes('orcamento_itens', id).at(-1)).toMatchObject({ descricao: 'Sirene', pacote_id: null });
  expect(await t.haAlgoNaoEnviado()).toBe(false);
});

test("the history of a quote's client tells what he still owes", async () => {
  const { t, o } = await ligar();
  const cliente_id = await t.criar('clientes', { nome: 'Ana' });
  const recibos = { '2025-03-01': null, '2025-03-02': 'a_receber', '2025-03-03': 'em_atraso' };
  for (const [criado_em, status_recibo] of Object.entries(recibos))
    await t.inserir(t.bd, 'recibos', { cliente_id, status_recibo, criado_em });
  const detalhe = await o.lerDetalhe(t.bd, await t.criar('orcamentos', { cliente_id, status: 'rascunho' }));
  const situacoes = detalhe?.historico.map(({ tipo, status }) => o.rotuloStatus(tipo, status));
  expect(situacoes).toEqual(['Em atraso', 'A receber', 'Pago']);
});

test('a discount is decided once, by an administrator', async () => {
  const marina = (await ligar()).o;
  const helena = (await ligar('helena@demo.com.br')).o;
  const { pendencias, total } = await marina.lerPedidosDeDesconto();
  const pedido = pendencias[0]?.id ?? 0;
  await expect(helena.decidirDesconto(pedido, 'aprovar')).rejects.toMatchObject({ status: 403 });
  await marina.decidirDesconto(pedido, 'rejeitar');
  await expect(marina.decidirDesconto(pedido, 'aprovar')).rejects.toMatchObject({ status: 409 });
  expect((await marina.lerPedidosDeDesconto()).total).toBe(total - 1);
});

test.each([
  ['aberta', null, 'Aguardando agendamento'],
  ['agendada', '2026-03-05', 'Agendada para 05/03/2026'],
  ['em_andamento', '2026-03-05', 'Em andamento'],
  ['concluida', null, 'Concluída'],
])('an order that is "%s" (%s) reads "%s" on its quote', (status, data_prevista, lido) => {
  expect(andamentoDaOs({ id: 1, server_id: 1, numero: null, tecnico_id: null, status, data_prevista })).toBe(lido);
});
