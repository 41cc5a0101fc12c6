import type { Registro } from '@service/base/armazem';
import { aprovarOrcamento } from '@service/features/orcamentos/aprovacao';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { inserir } from '@/core/db/linhas';
import type { Editor } from './estado/editor';
import { type Item, itemDoCatalogo, novoItem } from './itens/item';
import { AGENDAMENTO_NOVO } from './reserva/regras';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

const NENHUM: Registro = { id: 0 };
const listar = (tabela: string) => servico.armazem.listar(1, tabela);
const ultimo = (tabela: string) => listar(tabela).at(-1) ?? NENHUM;
const partes = (tabela: string) => servico.armazem.filhos(1, tabela, [ultimo('orcamentos').id]);
const linha = (descricao: string, preco: number) => novoItem('servico', { descricao, preco_unit: String(preco) });
const itens = (editor: Editor) => editor.loja.getState().form.items as [Item, Item, ...Item[]];

/** A quote of R$ 300 in two lines, as the service holds it. */
function semear(campos: Record<string, unknown> = {}) {
  const gravar = (tabela: string, registro: Record<string, unknown>) => servico.armazem.gravar(1, tabela, registro);
  const { id } = gravar('orcamentos', {
    numero: '7-2026',
    status: 'enviado',
    cliente_nome: 'Dona Zica',
    subtotal: 300,
    desconto: 0,
    total: 300,
    atualizado_em: '2026-01-01T00:00:00.000Z',
    ...campos,
  });
  for (const [ordem, tipo] of ['servico', 'material'].entries()) {
    const total = 100 * (ordem + 1);
    gravar('orcamento_itens', {
      orcamento_id: id,
      ordem,
      tipo,
      descricao: tipo,
      quantidade: 1,
      preco_unit: total,
      total,
    });
  }
  return id;
}

async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  await t.pull();
  const r = {
    ...(await import('./estado/carregar')),
    ...(await import('./estado/editor')),
    ...(await import('./rascunhos')),
    ...(await import('./padroes')),
    ...(await import('./itens/catalogo')),
    ...(await import('./itens/kits')),
    ...(await import('./condicoes/condicoes')),
    ...(await import('./fotos/fotos')),
    ...(await import('./reserva/reservas')),
    ...(await import('./clausulas/banco')),
    ...(await import('./clausulas/contexto')),
    ...(await import('./clausulas/ia')),
  };
  async function abrir(id: number, isNew = false) {
    const editor = await r.abrirEditor(t.bd, { id, isNew, usuarioId: t.estado().user?.id ?? 0 });
    if (!editor) throw new Error('No such quote.');
    return editor;
  }
  /** Until everything has arrived. */
  async function sincronizar() {
    for (let vez = 0; vez < 3; vez++) await t.fullSync().catch(() => undefined);
    expect(await t.ler('SELECT entidade, erro_msg FROM sync_queue')).toEqual([]);
  }
  return { t, r, abrir, sincronizar, novo: async () => abrir(await r.criarRascunho(t.bd, 1), true) };
}

function preencher(editor: Editor) {
  editor.mudar({ cliente: { id: 0, nome: 'Seu Nonô', tipo: 'pf' }, validadeDias: 15 });
  editor.adicionarItens([linha('Instalação', 100), { ...linha('Cortesia', 50), quantidade: '0' }]);
}

describe('saving', () => {
  test.each(['offline', 'named meanwhile', 'answer lost', 'failed halfway', 'twice'])(
    'a new quote arrives once: %s',
    async (caso) => {
      const { t, abrir, novo, sincronizar } = await ligar();
      const editor = await novo();
      preencher(editor);
      if (caso === 'named meanwhile') await sincronizar();
      if (caso === 'failed halfway') {
        await t.bd.execAsync("CREATE TRIGGER cheio BEFORE INSERT ON sync_queue BEGIN SELECT raise(ABORT, 'full'); END");
        await expect(editor.salvar([])).rejects.toThrow('full');
        await t.bd.execAsync('DROP TRIGGER cheio');
      }
      expect(await editor.salvar([])).toMatchObject({ avancou: true });
      if (caso === 'twice') await (await abrir(editor.aoAbrir.id)).salvar([]);
      if (caso === 'answer lost') servico.falhas.preparar({ caminho: '/push', tipo: 'perder' });
      await sincronizar();
      expect(ultimo('orcamentos')).toMatchObject({
        status: 'aguardando_aprovacao',
        cliente_nome: 'Seu Nonô',
        total: 100,
      });
      expect(partes('orcamento_itens')).toMatchObject([
        { quantidade: 1, total: 100 },
        { quantidade: 0, total: 0 },
      ]);
      expect(partes('orcamento_config')).toMatchObject([{ sim_base_avista: 100 }]);
      expect(itens(await abrir(editor.aoAbrir.id))).toHaveLength(2);
    },
  );

  /** A quote made here, whose creation arrived unheard, and the copy of it that a pull brought. */
  async function comCopia() {
    const { t, abrir, novo, sincronizar } = await ligar();
    const editor = await novo();
    preencher(editor);
    await editor.salvar([]);
    servico.falhas.preparar({ caminho: '/push', tipo: 'perder', vezes: 9 });
    await t.push();
    await t.pull();
    servico.falhas.limpar();
    const naCopia = await abrir(ultimo('orcamentos').id);
    expect(naCopia.aoAbrir.id).not.toBe(editor.aoAbrir.id);
    return { naCopia, original: editor.aoAbrir.id, abrir, sincronizar };
  }

  test('an editor that is open on a copy follows it into its original', async () => {
    const { naCopia, original, sincronizar } = await comCopia();
    await sincronizar();
    naCopia.mudarItem(itens(naCopia)[0]._key, { quantidade: '2' });
    await naCopia.salvar([]);
    await sincronizar();
    expect(naCopia.loja.getState().orcamento.id).toBe(original);
    expect(partes('orcamento_itens').map(({ total }) => total)).toEqual([200, 0]);
  });

  test('what was typed at a copy and not saved is offered at its original', async () => {
    const { naCopia, original, abrir, sincronizar } = await comCopia();
    naCopia.mudar({ observacoes: 'Levar escada' });
    await naCopia.guardarCopia();
    await sincronizar();
    const recuperado = await abrir(original);
    expect(recuperado.recuperado).toBe(true);
    await recuperado.salvar([]);
    await sincronizar();
    expect(ultimo('orcamentos')).toMatchObject({ observacoes: 'Levar escada', total: 100 });
    expect(partes('orcamento_itens')).toHaveLength(2);
  });

  test('what the user did not touch stays', async () => {
    const antes = {
      validade: '2031-05-05',
      prazo_execucao: '5 dias úteis',
      desconto_valor: 30,
      desconto: 30,
      total: 270,
    };
    const id = semear(antes);
    const { abrir, sincronizar } = await ligar();
    const editor = await abrir(id);
    await editor.saveNumero('8');
    await editor.salvar([]);
    await sincronizar();
    expect(ultimo('orcamentos')).toMatchObject({
      ...antes,
      cliente_nome: 'Dona Zica',
      status: 'enviado',
      numero: '8-2026',
    });
    expect(partes('orcamento_itens').map(({ tipo }) => tipo)).toEqual(['servico', 'material']);
  });

  test('a save changes only what this person changed, though a colleague changed the rest', async () => {
    const id = semear({ validade: '2031-05-05', validade_dias: 30 });
    const { t, abrir, sincronizar } = await ligar();
    const editor = await abrir(id);
    const [primeira, segunda] = partes('orcamento_itens');
    const gravar = (tabela: string, registro: Registro | undefined, campos: object) =>
      servico.armazem.gravar(1, tabela, { ...registro, ...campos });
    gravar('orcamentos', ultimo('orcamentos'), { anotacoes: 'Dela', desconto_produto_valor: 5 });
    gravar('orcamento_itens', primeira, { preco_unit: 150, total: 150 });
    editor.mudar({ referencia: 'Portão' });
    editor.mudarItem(itens(editor)[1]._key, { descricao: 'Motor' });
    await editor.salvar([]);
    expect(await t.ler("SELECT payload FROM sync_queue WHERE entidade = 'orcamentos'")).toEqual([
      { payload: JSON.stringify({ id, referencia: 'Portão', subtotal: 300, desconto: 0, total: 300 }) },
    ]);
    await sincronizar();
    expect(ultimo('orcamentos')).toMatchObject({ anotacoes: 'Dela', referencia: 'Portão', total: 345 });
    expect(partes('orcamento_itens')).toMatchObject([
      { id: primeira?.id, total: 150 },
      { id: segunda?.id, descricao: 'Motor', total: 200 },
    ]);

    // A line that she deletes stays deleted.
    const depois = await abrir(id);
    servico.armazem.excluir(1, 'orcamento_itens', primeira?.id ?? 0);
    gravar('orcamentos', ultimo('orcamentos'), {});
    await t.pull();
    depois.mudar({ referencia: 'Garagem' });
    await depois.salvar([]);
    await sincronizar();
    expect(partes('orcamento_itens')).toMatchObject([{ id: segunda?.id }]);
    expect(ultimo('orcamentos')).toMatchObject({ referencia: 'Garagem' });
  });

  test("a save without a new price still keeps the card's fees, with all the quote's settings", async () => {
    const id = semear();
    servico.armazem.gravar(1, 'orcamento_config', { orcamento_id: id, aprovacao_online: false });
    const { t, r, abrir } = await ligar();
    const editor = await abrir(id);
    const condicao = { forma_parcelas: 'Cartão de crédito', num_parcelas: 6, taxa_modo: 'assumir' };
    await editor.gravar((tx, orcamento) => r.saveCondicao(tx, orcamento, condicao));
    editor.loja.setState({ maquininhaIdx: 1 });
    await editor.salvar(['Verde', 'Azul'].map((nome) => ({ nome, debito: 1, credito: [2, 3] })));
    const [enviada] = await t.ler<{ payload: string }>(
      "SELECT payload FROM sync_queue WHERE entidade = 'orcamento_config'",
    );
    expect(JSON.parse(enviada?.payload ?? '')).toMatchObject({
      orcamento_id: id,
      aprovacao_online: false,
      sim_maquininha: 'Azul',
      sim_teto_sem_juros: 6,
      salvar_como_modelo: false,
    });
  });

  test("a new quote's payment condition keeps its amounts while more lines are added", async () => {
    const { r, novo } = await ligar();
    const editor = await novo();
    preencher(editor);
    const condicao = { forma_entrada: 'PIX', descricao: 'Total: R$ 100,00 (PIX)' };
    await editor.gravar((tx, orcamento) => r.saveCondicao(tx, orcamento, condicao));
    await editor.confirmarItem(linha('Mais um', 50));
    await editor.salvar([]);
    expect(editor.loja.getState().condicoes).toMatchObject([{ descricao: 'Total: R$ 150,00 (PIX)' }]);
  });

  test('a discount beyond the limit writes nothing', async () => {
    const id = semear();
    const { t, abrir } = await ligar();
    const editor = await abrir(id);
    await t.bd.runAsync('UPDATE meu_acesso SET desconto_maximo_pct = 10');
    editor.mudar({ dsrvTipo: 'percentual', dsrvValor: '15' });
    await expect(editor.salvar([])).rejects.toMatchObject({ titulo: 'Desconto fora da sua alçada' });
    expect(await t.haAlgoNaoEnviado()).toBe(false);
    expect(await t.ler(`SELECT total FROM orcamentos WHERE id = ${id}`)).toEqual([{ total: 300 }]);
  });

  test.each([true, false])('an approved price stays (the phone has heard: %s)', async (soube) => {
    const id = semear();
    const { t, abrir } = await ligar();
    const editor = await abrir(id);
    editor.mudarItem(itens(editor)[0]._key, { preco_unit: '999' });
    aprovarOrcamento(servico.armazem, 1, ultimo('orcamentos'), null, {
      nome_completo: 'Zica',
      assinatura_img: null,
      data: null,
    });
    if (soube) {
      await t.pull();
      for (const tentar of [
        () => editor.salvar([]),
        () => editor.confirmarItem(itens(editor)[0]),
        () => editor.saveNumero('9'),
      ])
        await expect(tentar()).rejects.toMatchObject({ titulo: 'Orçamento aprovado' });
    } else await editor.salvar([]);
    await t.fullSync().catch(() => undefined);
    expect(ultimo('orcamentos')).toMatchObject({ status: 'aprovado', total: 300 });
    expect(partes('orcamento_itens').map(({ total }) => total)).toEqual([100, 200]);
    const recusas = await t.ler("SELECT erro_msg FROM sync_queue WHERE entidade = 'orcamentos'");
    expect(recusas).toEqual(soube ? [] : [{ erro_msg: expect.stringContaining('já aprovou') }]);
  });
});

describe('leaving and coming back', () => {
  test('lines stored from their sheet carry their total, and go when the editor is left unsaved', async () => {
    const id = semear();
    const versao = servico.armazem.gravar(1, 'orcamento_pacotes', { orcamento_id: id, nome: 'A' }).id;
    const { abrir, sincronizar } = await ligar();
    const editor = await abrir(id);
    const noServico = () => [
      ultimo('orcamentos').total,
      ...partes('orcamento_itens').map((i) => [i.total, i.pacote_id ?? null]),
    ];
    expect(editor.perda()).toBeNull();
    editor.mudar({ referencia: 'Portão' });
    expect(editor.perda()).toBe('campos');
    await editor.aplicarPacote(itens(editor)[1], versao);
    expect(noServico()).toEqual([300, [100, null], [200, versao]]);
    await editor.confirmarItem({ ...itens(editor)[0], quantidade: '2' });
    await editor.confirmarItem(linha('Extra', 7));
    await sincronizar();
    expect(noServico()).toEqual([407, [200, null], [200, versao], [7, null]]);

    expect(editor.perda()).toBe('itens');
    await editor.sair();
    await sincronizar();
    expect(noServico()).toEqual([300, [100, null], [200, null]]);
    const reaberto = await abrir(id);
    expect([reaberto.recuperado, reaberto.loja.getState().totais.total]).toEqual([false, 300]);
  });

  test('lines moved to a version an instant before the save stay there', async () => {
    const id = semear();
    const versao = servico.armazem.gravar(1, 'orcamento_pacotes', { orcamento_id: id, nome: 'A' }).id;
    const { abrir, sincronizar } = await ligar();
    const editor = await abrir(id);
    editor.mudar({ items: [...itens(editor), linha('Extra', 7)] });
    const movidas = itens(editor)
      .slice(1)
      .map((item) => editor.aplicarPacote(item, versao));
    await Promise.all([...movidas, editor.salvar([])]);
    await sincronizar();
    expect(partes('orcamento_itens').map(({ pacote_id }) => pacote_id ?? null)).toEqual([null, versao, versao]);
  });

  test('a new draft comes back after a pull has changed its row', async () => {
    const { abrir, novo, sincronizar } = await ligar();
    const editor = await novo();
    editor.mudar({ manutDefeito: 'Não gela' });
    await sincronizar();
    await vi.waitFor(async () => expect((await abrir(editor.aoAbrir.id, true)).recuperado).toBe(true), 5000);
    expect((await abrir(editor.aoAbrir.id, true)).loja.getState().form).toEqual(editor.loja.getState().form);
  });

  test.each(['the editor itself', 'the editor of an earlier version', 'a colleague'])(
    'a recovered form keeps what %s has changed since',
    async (quem) => {
      const id = semear({ anotacoes: 'Portão azul' });
      const { t, abrir, sincronizar } = await ligar();
      const editor = await abrir(id);
      editor.mudar({ observacoes: 'Levar escada' });
      await editor.guardarCopia();
      if (quem !== 'a colleague') await editor.confirmarItem(linha('Extra', 7));
      else {
        servico.armazem.gravar(1, 'orcamentos', { ...ultimo('orcamentos'), anotacoes: 'Cliente novo', total: 350 });
        const nova = { descricao: 'Dela', tipo: 'servico', quantidade: 1, preco_unit: 50, total: 50, ordem: 9 };
        servico.armazem.gravar(1, 'orcamento_itens', { ...nova, orcamento_id: id });
      }
      await sincronizar();
      if (quem === 'the editor of an earlier version')
        for (const [chave, copia] of t.memoria.chaves)
          t.memoria.chaves.set(chave, copia.replace('"inicio":', '"adiantou":'));
      const recuperado = await abrir(id);
      expect(recuperado.recuperado).toBe(true);
      await recuperado.salvar([]);
      await sincronizar();
      expect(ultimo('orcamentos')).toMatchObject({
        observacoes: 'Levar escada',
        anotacoes: quem === 'a colleague' ? 'Cliente novo' : 'Portão azul',
        total: quem === 'a colleague' ? 350 : 307,
      });
      expect(partes('orcamento_itens')).toHaveLength(3);
    },
  );
});

describe('the catalogue', () => {
  test.each([true, false])('gets only what was changed in the sheet (sees values: %s)', async (podeVerValores) => {
    const original = listar('catalogo').find(({ tipo, custo }) => tipo === 'produto' && custo) ?? NENHUM;
    const { t, r, sincronizar } = await ligar();
    const item = itemDoCatalogo('produto', { id: original.id, descricao: 'Na promoção', preco: 1, unidade: 'un' });
    const inicial = await r.abrirFicha(t.bd, item);
    expect(inicial.salvarNoCatalogo).toBe(true);
    const ficha = { ...inicial, marca: 'Nova', ...(!podeVerValores && { preco_unit: '5', custo: '' }) };
    await r.gravarNoCatalogo(t.bd, { item, inicial, ficha }, { empresaId: 1, podeVerValores });
    await sincronizar();
    const { descricao, preco, custo } = original;
    expect(servico.armazem.ler(1, 'catalogo', original.id)).toMatchObject({ descricao, preco, custo, marca: 'Nova' });
  });

  test('tells a margin only from costs that somebody typed', async () => {
    const { t, r } = await ligar();
    const criar = (custo: number) => inserir(t.bd, 'catalogo', { descricao: 'Nobreak', preco: 100, custo });
    const ids = [await criar(0), await criar(60)];
    expect([...(await r.lerCustos(t.bd, ids))]).toEqual([[ids[1], 60]]);
  });

  test('lines become a kit, whose fixed total is shared out to the cent', async () => {
    const { t, r, sincronizar } = await ligar();
    const kit = { nome: 'Trio', descricao: '', tipo: 'servico', fixarPrecos: true } as const;
    await r.saveKit(t.bd, kit, [linha('A', 9), linha('B', 9), linha('C', 9)], 1);
    await sincronizar();
    expect(servico.armazem.filhos(1, 'kit_itens', [ultimo('kits').id])).toHaveLength(3);
    const [guardado] = await t.ler<Parameters<typeof r.itensDoKit>[1]>("SELECT * FROM kits WHERE nome = 'Trio'");
    const aplicado = guardado && (await r.itensDoKit(t.bd, { ...guardado, preco_fixo_total: 100 }));
    expect(aplicado?.map(({ preco_unit }) => preco_unit)).toEqual(['33.33', '33.33', '33.34']);
  });
});

describe('what is stored at once', () => {
  test.each([true, false])(
    'a booking made offline arrives, and can be made again (removal sent: %s)',
    async (enviada) => {
      const { r, novo, sincronizar } = await ligar();
      const editor = await novo();
      const agendar = (data: string, duracao: number) =>
        editor.gravarMesmoAprovado((tx, orcamento) =>
          r.saveAgendamento(tx, orcamento, { ...AGENDAMENTO_NOVO, data, duracao }),
        );
      await agendar('2031-03-02', 8);
      expect(editor.perda()).toBe('rascunho');
      await sincronizar();
      expect(partes('orcamento_agendamentos')).toMatchObject([{ data_execucao: '2031-03-02', hora_fim: '17:00' }]);
      await editor.gravarMesmoAprovado(r.deleteAgendamento);
      expect(editor.loja.getState().reserva).toBeNull();
      if (enviada) await sincronizar();
      await agendar('2031-03-09', 2);
      await sincronizar();
      await editor.reler();
      expect(partes('orcamento_agendamentos')).toMatchObject([{ data_execucao: '2031-03-09', hora_fim: '11:00' }]);
      expect(editor.loja.getState().reserva).toMatchObject({ data: '2031-03-09', duracao: 2 });
    },
  );

  test('a booking shows in other quotes on its day, also where the service writes a time after that', async () => {
    const reserva = { orcamento_id: semear(), data_execucao: '2031-03-02T00:00:00', hora_inicio: '09:00' };
    servico.armazem.gravar(1, 'orcamento_agendamentos', reserva);
    const { t, r } = await ligar();
    expect(await r.lerVizinhos(t.bd, 1, '2031-03-02')).toMatchObject([{ inicio: '09:00', numero: '7-2026' }]);
    expect(await r.lerDiasOcupados(t.bd)).toContain('2031-03-02');
  });

  test("a favourite takes this quote's amounts, and a second tap adds nothing", async () => {
    const id = semear();
    const { r, abrir, sincronizar } = await ligar();
    const editor = await abrir(id);
    const condicao = { titulo: '10% de sinal + restante na conclusão', descricao: 'Total: R$ 9,00' };
    const precos = { totais: editor.loja.getState().totais, descontoAvista: false, maquininhas: [] };
    for (let vez = 0; vez < 2; vez++) {
      await editor.gravar((tx) => r.favoritarCondicao(tx, condicao, 1));
      await editor.gravar((tx, orcamento) => r.aplicarCondicaoFavorita(tx, orcamento, condicao, precos));
    }
    await sincronizar();
    expect(listar('condicoes_pagamento_favoritas').filter(({ titulo }) => titulo === condicao.titulo)).toHaveLength(1);
    expect(partes('orcamento_condicoes_pagamento')).toMatchObject([
      { descricao: 'Entrada 10%: R$ 30,00\nRestante na conclusão: R$ 270,00\nTotal: R$ 300,00' },
    ]);
  });

  test("a bank picture's title and its removal reach the service", async () => {
    const id = semear();
    servico.armazem.gravar(1, 'banco_fotos', {
      nome: 'Quadro',
      path: 'banco/quadro.png',
      uri: '/storage/banco/quadro.png',
    });
    const { t, r, abrir, sincronizar } = await ligar();
    const editor = await abrir(id);
    const [doBanco = { uri: '' }] = await r.lerBancoDeFotos(t.bd);
    const adicionar = () => editor.gravar((tx, orcamento) => r.adicionarFoto(tx, orcamento, doBanco));
    await adicionar();
    await expect(adicionar()).rejects.toMatchObject({ titulo: 'Foto já adicionada' });
    const legenda = { titulo: '', data_foto: '', descricao: '' };
    const [foto = { id: 0, ...legenda }] = editor.loja.getState().fotos;
    await editor.gravar((tx, orcamento) => r.legendarFoto(tx, orcamento, foto, { ...legenda, titulo: 'Antes' }));
    await sincronizar();
    expect(partes('orcamento_fotos')).toMatchObject([{ titulo: 'Antes' }]);
    await editor.gravar((tx, orcamento) => r.removeFoto(tx, orcamento, foto));
    await sincronizar();
    expect(partes('orcamento_fotos')).toEqual([]);

    // The service has the link already, but this phone does not know its name yet.
    await adicionar();
    await t.push();
    expect(partes('orcamento_fotos')).toHaveLength(1);
    const [semNome = { id: 0 }] = editor.loja.getState().fotos;
    await editor.gravar((tx, orcamento) => r.removeFoto(tx, orcamento, semNome));
    await sincronizar();
    expect([partes('orcamento_fotos'), await t.ler('SELECT id FROM orcamento_fotos')]).toEqual([[], []]);
  });

  test('default payment methods wait for the signal, and no older ones take their place meanwhile', async () => {
    const { t, r, sincronizar } = await ligar();
    const { buscarEmpresa } = await import('@/features/empresa/dados/empresa');
    const { configGet } = await import('@/core/db/config');
    const daqui = () => configGet(t.bd, 'orc_padrao_meios_pagamento');
    await r.salvarMeiosPadrao(t.bd, 'Boleto');
    await sincronizar();
    await t.bd.execAsync("CREATE TRIGGER cheio BEFORE INSERT ON sync_queue BEGIN SELECT raise(ABORT, 'full'); END");
    servico.falhas.preparar({ caminho: '/empresa', tipo: 'cair' });
    await expect(r.salvarMeiosPadrao(t.bd, 'Cheque')).rejects.toThrow('full');
    expect(await daqui()).toBe('Boleto');
    await t.bd.execAsync('DROP TRIGGER cheio');
    servico.falhas.preparar({ caminho: '/empresa', tipo: 'cair' });
    await r.salvarMeiosPadrao(t.bd, 'PIX');
    servico.falhas.limpar();
    await buscarEmpresa();
    expect(await daqui()).toBe('PIX');
    await sincronizar();
    expect(servico.armazem.lerAjuste(1, 'empresa')).toMatchObject({ orc_padrao_meios_pagamento: 'PIX' });
  });

  test('default payment methods that wait leave the company’s record alone when its person type changes', async () => {
    const { t, r, sincronizar } = await ligar();
    const { alterarTipo } = await import('@/features/empresa/dados/empresa');
    await r.salvarMeiosPadrao(t.bd, 'PIX');
    await alterarTipo({ tipo: 'pf', documento: '52998224725', nome: 'Marina Duarte', fantasia: '' });
    await sincronizar();
    expect(servico.armazem.lerAjuste(1, 'empresa')).toMatchObject({
      razao_social: 'Marina Duarte',
      email: 'contato@demo.com.br',
      orc_padrao_meios_pagamento: 'PIX',
    });
  });

  test('whoever may not set the company’s payment methods begins his own quotes with his, and hears no refusal', async () => {
    const { t, r, novo, sincronizar } = await ligar('rafael@demo.com.br');
    await r.salvarMeiosPadrao(t.bd, 'PIX');
    await sincronizar();
    expect((await novo()).aoAbrir.meios_pagamento).toBe('PIX');
    expect(servico.armazem.lerAjuste(1, 'empresa')).not.toHaveProperty('orc_padrao_meios_pagamento', 'PIX');
  });
});

describe('clauses', () => {
  test("a form that is open on the company's clause follows its final id", async () => {
    const { t, r, sincronizar } = await ligar();
    const clausula = await r.redigirClausula('multa por atraso');
    await r.salvarClausula(t.bd, clausula, clausula);
    const [listada] = await t.ler<{ id: number }>('SELECT id FROM empresa_clausulas WHERE id < 0');
    await sincronizar();
    await r.salvarClausula(t.bd, { ...clausula, texto: '2% ao mês' }, { ...clausula, ...listada });
    await sincronizar();
    expect(ultimo('empresa_clausulas')).toMatchObject({ categoria: 'Pagamento', texto: '2% ao mês' });
    await r.excluirClausula(t.bd, listada?.id ?? 0);
    await sincronizar();
    expect(ultimo('empresa_clausulas').texto).not.toBe('2% ao mês');
  });

  test("a model is filled once, with the company and the recommended version's total", async () => {
    const id = semear({ garantia: '90 dias — sem mau uso' });
    const [cara] = [0, 1].map((recomendado) =>
      servico.armazem.gravar(1, 'orcamento_pacotes', { orcamento_id: id, nome: 'V', recomendado }),
    );
    servico.armazem.gravar(1, 'orcamento_itens', { ...ultimo('orcamento_itens'), pacote_id: cara?.id });
    // As a company has it that signed up: only what its form asks for.
    servico.armazem.gravarAjuste(1, 'empresa', { nome_fantasia: 'Luz', endereco_cidade: 'Contagem' });
    const { t, r, abrir } = await ligar();
    const editor = await abrir(id);
    const modelo = { titulo: 'Preço', texto: '{total}, {garantia}, {cidade_empresa}' };
    for (let vez = 0; vez < 2; vez++) r.toggleClausulaFromBanco(editor, modelo, await r.lerEmpresaDaClausula(t.bd));
    expect(editor.loja.getState().form.clausulas).toEqual([{ titulo: 'Preço', texto: 'R$ 100,00, 90 dias, Contagem' }]);
    expect((await r.carregarSugestoesIa(t.bd, { id })).lista?.[0]).toMatchObject({ origem: 'ia' });
  });

  test('a clause stays as it was filled, and its seller hears what it still says of another client or price', async () => {
    const { t, r, abrir, novo, sincronizar } = await ligar();
    const editor = await novo();
    preencher(editor);
    editor.mudar({ validadeDias: 7, validadeYmd: '2031-03-04' });
    for (const texto of [
      '{cliente} guarda as senhas.',
      'São {total}.',
      'O foro é Betim.',
      'Vale até {validade}.',
      'De {data_emissao}.',
    ])
      r.toggleClausulaFromBanco(editor, { titulo: texto, texto });
    editor.mudarItem(itens(editor)[0]._key, { preco_unit: '2000' });
    expect(await editor.salvar([])).toMatchObject({ clausulasDeAntes: ['São {total}.'] });
    const { duplicarOrcamento } = await import('@/features/orcamentos/duplicar');
    const copia = await abrir(await duplicarOrcamento(t.bd, editor.aoAbrir.id, 1));
    copia.mudar({ cliente: { id: 0, nome: 'Dona Glória', tipo: 'pf' } });
    expect(await copia.salvar([])).toMatchObject({
      clausulasDeAntes: ['{cliente} guarda as senhas.', 'Vale até {validade}.'],
    });
    await sincronizar();
    expect(partes('orcamento_clausulas').map(({ texto }) => texto)).toEqual([
      'Seu Nonô guarda as senhas.',
      'São R$ 100,00.',
      'O foro é Betim.',
      'Vale até 04/03/2031.',
      expect.stringMatching(/^De /),
    ]);
  });
});

test("another client's job is not done at the former one's own address, but where somebody typed", async () => {
  const { r, t, novo } = await ligar();
  const editor = await novo();
  const clientes = await t.ler<{ id: number; nome: string }>("SELECT id, nome FROM clientes WHERE endereco <> ''");
  const [uma, outra] = clientes.map((cliente) => ({ ...cliente, tipo: 'pf' }));
  const escolher = async (cliente: typeof uma | null) => {
    await editor.escolherCliente(cliente ?? null);
    const { ficha, form } = editor.loja.getState();
    return [form.atendRua, ficha?.endereco ?? ''] as const;
  };
  const [, rua] = await escolher(uma);
  const ficha = await r.lerFicha(t.bd, uma?.id);
  editor.mudar(ficha ? r.enderecoDe(ficha) : {});
  expect(await escolher(uma)).toEqual([rua, rua]);
  expect(await escolher(null)).toEqual([rua, '']);
  expect((await escolher(outra))[0]).toBe('');
  editor.mudar({ atendRua: 'Rua da Obra' });
  expect((await escolher(uma))[0]).toBe('Rua da Obra');
});

describe('a quote given to a colleague who was created offline', () => {
  test.each([false, true])('is hers once the service knows her (refused: %s)', async (recusada) => {
    const id = semear({ usuario_criador_id: 1 });
    const { t, abrir } = await ligar();
    const { criarUsuario } = await import('@/features/empresa/usuarios/usuarios');
    const colega = { nome: 'Iara', email: recusada ? 'marina@demo.com.br' : 'iara@demo.com.br', senha: 'segredo-12' };
    await criarUsuario(t.bd, { ...colega, cargo: '', papel: '', telefone: '', comissao: '', confirmacao: '' }, 1);
    const editor = await abrir(id);
    const iara = editor.loja.getState().usuarios.find(({ nome }) => nome === 'Iara');
    editor.selecionarVendedor(iara ?? null);
    editor.mudar({ referencia: 'Portão' });
    await editor.salvar([]);
    await t.bd.runAsync("UPDATE sync_queue SET falha_permanente = 1 WHERE entidade = 'usuarios'");
    await t.fullSync();
    expect(ultimo('orcamentos')).toMatchObject({ referencia: 'Portão', usuario_criador_id: 1 });
    if (recusada) {
      const [criacao] = await t.ler<{ id: number }>("SELECT id FROM sync_queue WHERE entidade = 'usuarios'");
      await t.descartarFalhaPermanente(t.bd, criacao?.id ?? 0);
    } else await t.bd.runAsync('UPDATE sync_queue SET falha_permanente = 0');
    for (let vez = 0; vez < 2; vez++) await t.fullSync();
    expect(await t.ler('SELECT * FROM sync_queue')).toEqual([]);
    expect(ultimo('orcamentos').usuario_criador_id).toBe(recusada ? null : ultimo('usuarios').id);
    expect((await t.ler("SELECT id > 0 AS conhecida FROM usuarios WHERE nome = 'Iara'")).length).toBe(recusada ? 0 : 1);
  });
});
