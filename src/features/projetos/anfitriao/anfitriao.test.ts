import { runInNewContext } from 'node:vm';
import type { Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { semearDemo } from '@service/demo';
import { moverParaLixeira } from '@service/features/projetos/lixeira';
import { criarServico, type Servico } from '@service/servidor';
import { ligarTelefone } from '@tests/node/telefone';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Botao } from '@/platform/alertas.tipos';

const fora = vi.hoisted(() => ({
  alertas: [] as [titulo: string, texto: string][],
  /** The button that the user presses, where a question has it. */
  resposta: 'Gerar',
  compartilhados: [] as { uri: string; tipo: string }[],
  impressos: [] as { html: string; papel: number[] }[],
}));
vi.mock('@/platform/alertas', () => ({
  alertar(titulo: string, texto: string, botoes: Botao[] = []) {
    fora.alertas.push([titulo, texto]);
    botoes.find((botao) => botao.texto === fora.resposta)?.aoPressionar?.();
  },
}));
vi.mock('@/platform/documentos', () => ({
  podeCompartilhar: async () => true,
  compartilharArquivo: async (uri: string, tipo: string) => fora.compartilhados.push({ uri, tipo }),
  async htmlParaPdf(html: string, ...papel: number[]) {
    fora.impressos.push({ html, papel });
    return 'file:///foto.jpg';
  },
}));
vi.mock('@/platform/chave', () => ({ novaChave: () => crypto.randomUUID() }));
vi.mock('@/platform/imagens', () => ({ reduzirImagem: async () => false }));
vi.mock('./escolherFoto', () => ({ escolherFoto: async () => 'file:///foto.jpg' }));

let servico: Servico;
beforeEach(async () => {
  Object.assign(fora, { alertas: [], resposta: 'Gerar', compartilhados: [], impressos: [] });
  servico = await criarServico({ semear: semearDemo });
});
afterEach(() => {
  vi.useRealTimers();
  return servico.fechar();
});

const noServico = (tabela: string) => servico.armazem.listar(1, tabela);
const plantas = () => noServico('projetos_2d').filter(({ nome }) => String(nome).startsWith('Planta'));
const titulos = () => fora.alertas.map(([titulo]) => titulo);
const desenho = (traco: string, equipamentos: object[] = []) => ({ v: 1, traco, andares: [{ equipamentos }] });
const responder = (caminho: string, corpo: unknown, status = 200) =>
  servico.falhas.preparar({ caminho, tipo: 'recusar', status, corpo });

async function ligar() {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  t.memoria.arquivos.set('file:///foto.jpg', Buffer.from('foto'));
  const m = {
    ...(await import('../projetos')),
    ...(await import('../lixeira')),
    ...(await import('./abertura')),
    ...(await import('./anfitriao')),
    ...(await import('./catalogo')),
    ...(await import('./fotos')),
  };

  /** A page that notes the calls which the host's scripts make. */
  async function abrir(id: number, pode = true) {
    const aberto = await m.abrirProjeto(t.bd, id);
    if (typeof aberto === 'string') throw new Error(aberto);
    const chamadas: unknown[][] = [];
    const anotar =
      (nome: string) =>
      (...argumentos: unknown[]) =>
        chamadas.push([nome, ...structuredClone(argumentos)]);
    const moldura = {
      executar: (script: string) => runInNewContext(script, new Proxy({}, { get: (_, nome) => anotar(String(nome)) })),
      pode: () => pode,
      aoMudarSujo: vi.fn(),
      aoOcupar: vi.fn(),
      mostrarFotos: vi.fn(),
      mostrarSugestoes: vi.fn(),
      abrirOrcamento: vi.fn(),
    };
    const anfitriao = m.criarAnfitriao(t.bd, aberto, moldura);
    /** Posts a message, and gives the call that answered it. */
    async function postar(tipo: string, campos: object = {}) {
      const antes = chamadas.length;
      await anfitriao.receber(JSON.stringify({ tipo, ...campos }));
      return chamadas[antes];
    }
    const salvar = (...partes: Parameters<typeof desenho>) => postar('save', { dados: desenho(...partes), ver: 1 });
    return { ...anfitriao, aberto, moldura, chamadas, postar, salvar };
  }

  async function nova({ enviada = false, cliente = true } = {}) {
    const [dono = null] = cliente ? await m.buscarCliente(t.bd, ' dalva ') : [];
    const id = await m.criarProjeto(t.bd, ' Planta ', dono);
    if (enviada) await t.fullSync();
    return { id, dono, ...(await abrir(id)) };
  }
  const fila = () => t.ler("SELECT operacao FROM sync_queue WHERE entidade = 'projetos_2d'");
  const sincronizar = async () => {
    for (let vez = 0; vez < 3; vez++) await t.fullSync();
  };
  return { t, m, abrir, nova, fila, sincronizar };
}

describe('a drawing', () => {
  test('reaches the service once and as it was saved last, though the first answer is lost', async () => {
    const { t, nova, fila } = await ligar();
    const p = await nova();
    const [resposta] = await Promise.all([p.salvar('primeiro'), p.salvar('segundo')]);
    expect(resposta).toEqual(['saveOk', expect.stringMatching(/^\d\d:\d\d$/), 1]);
    expect(await fila()).toEqual([{ operacao: 'update' }]);
    servico.falhas.preparar({ caminho: '/projetos', tipo: 'perder' });
    await t.fullSync();
    expect(plantas()).toMatchObject([{ dados: { traco: 'segundo' } }]);
    await p.salvar('terceiro');
    await t.fullSync();
    expect(plantas()).toMatchObject([{ nome: 'Planta', cliente_nome: 'Dalva Rezende', dados: { traco: 'terceiro' } }]);
    expect(await t.ler("SELECT id, _dirty FROM projetos_2d WHERE nome = 'Planta'")).toEqual([{ id: p.id, _dirty: 0 }]);
  });

  test.each([
    ['is no conflict with the own next save', undefined, [['Planta', 'dois']]],
    [
      'does not overwrite what a colleague drew upon it',
      'da colega',
      [
        ['Planta', 'da colega'],
        ['Planta (conflito)', 'dois'],
      ],
    ],
  ])('whose answer is lost %s', async (_, daColega, esperadas) => {
    const { t, nova, fila } = await ligar();
    const p = await nova({ enviada: true });
    await p.salvar('um');
    servico.falhas.preparar({ caminho: `/projetos/${plantas()[0]?.id}`, tipo: 'perder' });
    await t.fullSync();
    expect([plantas(), await fila()]).toMatchObject([[{ dados: { traco: 'um' } }], [{ operacao: 'update' }]]);
    if (daColega) servico.armazem.gravar(1, 'projetos_2d', { ...plantas()[0], dados: desenho(daColega), revisao: 3 });
    await p.salvar('dois');
    await t.fullSync();
    expect(plantas()).toMatchObject(esperadas.map(([nome, traco]) => ({ nome, dados: { traco } })));
  });

  test('that two phones change survives twice; the own pushes are no conflict', async () => {
    const a = await ligar();
    const minha = await a.nova({ enviada: true });
    for (const traco of ['um', 'dois']) {
      await minha.salvar(traco);
      await a.t.fullSync();
      // As a service may give it back: the same drawing in another text.
      await a.t.bd.runAsync("UPDATE projetos_2d SET dados = dados || ' '");
      expect(await minha.desatualizado()).toBe(false);
    }
    const b = await ligar();
    await (await b.abrir(plantas()[0]?.id ?? 0)).salvar('da colega');
    await b.t.fullSync();
    await a.t.fullSync();
    expect(await minha.desatualizado()).toBe(true);
    await minha.postar('estado', { dirty: true });
    expect(await minha.desatualizado()).toBe(false);

    for (const traco of ['meu', 'meu de novo']) {
      await minha.salvar(traco);
      await a.t.fullSync();
    }
    expect(plantas()).toMatchObject([
      { nome: 'Planta', dados: { traco: 'da colega' } },
      { nome: 'Planta (conflito)', dados: { traco: 'meu de novo' } },
    ]);
    expect(await a.t.ler("SELECT 1 FROM projetos_2d WHERE nome LIKE 'Planta%'")).toHaveLength(2);
  });

  test('that a colleague deletes while it is open survives its next save', async () => {
    const { t, abrir, sincronizar } = await ligar();
    const { id } = servico.armazem.gravar(1, 'projetos_2d', { nome: 'Planta', dados: { v: 1 }, revisao: 4 });
    const p = await abrir(id);
    servico.armazem.excluir(1, 'projetos_2d', id);
    await t.pull(true);
    await p.salvar('salvo');
    await p.salvar('salvo de novo');
    await sincronizar();
    expect(titulos()).toEqual(['Projeto recriado']);
    expect(plantas()).toMatchObject([{ id: id + 1, nome: 'Planta', dados: { traco: 'salvo de novo' } }]);
  });

  test('that is damaged comes from the service, unless it holds unsent work', async () => {
    const { t, m } = await ligar();
    await t.bd.runAsync("UPDATE projetos_2d SET dados = iif(id = 1, '[]', '{\"v\"'), _dirty = id - 1");
    servico.falhas.preparar({ caminho: '/projetos/1', tipo: 'cair' });
    expect(await m.abrirProjeto(t.bd, 1)).toBe('danificado');
    expect(await m.abrirProjeto(t.bd, 1)).toMatchObject({ desenho: noServico('projetos_2d')[0]?.dados as object });
    expect([await m.abrirProjeto(t.bd, 2), await m.abrirProjeto(t.bd, 99)]).toEqual(['danificado', 'indisponivel']);
  });

  test('waits for its products, and never leaves with an id of this phone', async () => {
    const { t, nova, sincronizar } = await ligar();
    const item = await t.criar('catalogo', { descricao: 'Sirene nova', tipo: 'produto', preco: 9 });
    const p = await nova();
    const dados = {
      ...desenho('', [{ id_item_local: item }, { id_item_local: -77 }]),
      materiais: { a: { id_item_local: item } },
    };
    await p.postar('save', { dados });
    await p.postar('salvarPadraoMaterial', { chave: 'a', catalogoIdLocal: item, catalogoNome: 'Sirene nova' });
    expect(p.chamadas[0]?.[2]).toBeNull();
    await t.push();
    expect(plantas()).toEqual([]);
    await sincronizar();
    const id_item = noServico('catalogo').at(-1)?.id;
    expect(plantas()[0]?.dados).toEqual({
      ...desenho('', [{ id_item }, {}]),
      materiais: { a: { id_item } },
      refCatalogo: 2,
    });
    expect(await t.haAlgoNaoEnviado()).toBe(false);
    const { aberto } = await (await ligar()).abrir(1);
    expect(aberto.padroes.a).toEqual({ id_item, id_item_local: null, nome: 'Sirene nova' });
  });

  test('of the older form has its products recognised by their names', async () => {
    const { t, m } = await ligar();
    for (const [id, server_id, descricao] of [
      [507, 900, 'Dome'],
      [508, null, 'Sirene'],
      [600, 507, 'Cabo'],
    ])
      await t.inserir(t.bd, 'catalogo', { id, server_id, descricao });
    const vinculos = () =>
      [
        [507, ' DOME'],
        [507, 'cabo'],
        [508, 'Sirene'],
      ].map(([id_item, produto_nome]) => ({ id_item, produto_nome }));
    const antigo = { equipamentos: vinculos() };
    const atual = { refCatalogo: 2, equipamentos: vinculos() };
    expect([await m.normalizarRefsCatalogo(t.bd, antigo), await m.normalizarRefsCatalogo(t.bd, atual)]).toEqual([
      true,
      false,
    ]);
    expect(antigo.equipamentos.map(({ produto_nome: _nome, ...ids }) => ids)).toEqual([
      { id_item: 900 },
      { id_item: 507 },
      { id_item_local: 508 },
    ]);
    expect(atual.equipamentos).toEqual(vinculos());
  });

  test('deleted before any push never reaches the service, but what was installed does', async () => {
    const { t, m, nova, sincronizar } = await ligar();
    const p = await nova();
    await (await import('./fichas')).salvarFicha(t.bd, p.id, 'c1', { modelo: 'Dome avulsa' });
    await m.excluirProjeto(t.bd, p.id);
    await sincronizar();
    expect([plantas(), await m.listarLixeira(), await t.haAlgoNaoEnviado()]).toEqual([[], [], false]);
    expect(noServico('equipamentos_instalados').filter(({ modelo }) => modelo === 'Dome avulsa')).toHaveLength(1);
  });
});

test('leaving waits for the page, and asks after five seconds without an answer', async () => {
  const p = await (await ligar()).nova();
  expect([await p.podeSair(), p.chamadas]).toEqual([true, []]);
  await p.postar('estado', { dirty: true });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  fora.resposta = 'Continuar editando';
  const semResposta = p.podeSair();
  await vi.advanceTimersByTimeAsync(4900);
  expect([p.chamadas, titulos()]).toEqual([[['salvarAgora']], []]);
  await vi.advanceTimersByTimeAsync(100);
  expect([await semResposta, titulos()]).toEqual([false, ['Alterações não salvas']]);
  const salvando = p.podeSair();
  await p.postar('estado', { dirty: false });
  expect(await salvando).toBe(true);
});

test('the page gets names as data; what it says beside the protocol is ignored', async () => {
  const { t, nova } = await ligar();
  const { buildEditorHtml } = await import('./pagina');
  const nome = '</script> $& __EDITOR_ST__ \u2028';
  const montar = (nome: string) =>
    buildEditorHtml({ nome, desenho: { nome }, padroes: {}, bloqueado: true, fotos: [] });
  expect(montar(nome)).toBe(montar('@nome@').replaceAll('@nome@', () => '\\u003c/script> $& __EDITOR_ST__ \\u2028'));
  expect(montar('')).not.toMatch(/__EDITOR_[A-Z]+__/);

  const p = await nova();
  const id_local = await t.inserir(t.bd, 'catalogo', { descricao: `Câmera ${nome} bullet`, ativo: 1 });
  for (const texto of ['{', 'null', '{"tipo":"toString"}', '{"tipo":"gerarOrcamento","itens":null}'])
    await p.receber(texto);
  expect([p.chamadas, fora.alertas]).toEqual([[], []]);
  expect(await p.postar('bomProdSearch', { q: 'bullet Câmera', reqId: 'alert(1)' })).toMatchObject([
    'bomProdResult',
    0,
    [{ id: null, id_local }, { id: 1 }],
  ]);
  expect(await p.postar('prodSearch', { q: 'Instalação', reqId: '3' })).toEqual(['prodResult', 3, []]);
});

test('a recovery copy goes only by its own token, and stays with its user', async () => {
  const { t, nova, abrir } = await ligar();
  const p = await nova();
  const pedir = async (op: string, campos = {}, pagina = p.postar) =>
    (await pagina('recuperacao', { op, req: 7, ...campos }))?.[1];
  const registro = { formato: 1, token: 'a', dados: '{}', em: 'ontem' };
  await pedir('gravar', { registro });
  for (const errado of [{ formato: 2 }, { token: 1 }, { dados: 'x'.repeat(15_000_001) }])
    expect(await pedir('gravar', { registro: { ...registro, ...errado } })).toEqual({
      op: 'gravar',
      req: 7,
      erro: true,
    });
  expect([await pedir('limpar'), await pedir('limpar', { token: 'b' })]).toEqual([
    undefined,
    { op: 'limpar', req: 7, registro: null },
  ]);
  expect(await pedir('ler')).toEqual({ op: 'ler', req: 7, registro });

  const { user, setUser } = t.estado();
  if (user) setUser({ ...user, id: 99 });
  expect(await pedir('ler', {}, (await abrir(p.id)).postar)).toMatchObject({ registro: null });
  await pedir('limpar', { token: 'a' });
  expect(await pedir('ler')).toMatchObject({ registro: null });
});

describe('photos', () => {
  test('upload once, and come back with a project from the trash', async () => {
    const { t, m, nova, sincronizar } = await ligar();
    const p = await nova({ enviada: true });
    await m.addFoto(t.bd, p.id, 'c/1', 'antes', 'file:///foto.jpg');
    servico.falhas.preparar({ caminho: '/fotos', tipo: 'perder' });
    await t.fullSync();
    await m.prepararFotos(t.bd, p.id);
    await t.fullSync();
    expect(await m.listarFotos(t.bd, p.id)).toMatchObject([{ _dirty: 0 }]);

    await m.excluirProjeto(t.bd, p.id);
    await sincronizar();
    const [{ id = 0, ...entrada } = {}] = await m.listarLixeira();
    expect(entrada).toEqual({ nome: 'Planta', cliente_nome: 'Dalva Rezende', dias_restantes: 30 });
    expect([await m.restaurar(id), await m.restaurar(id)]).toEqual([
      undefined,
      'Este projeto não está mais na lixeira.',
    ]);
    await t.fullSync();
    await m.prepararFotos(t.bd, id);
    const fotos = await m.listarFotos(t.bd, id);
    expect(fotos).toMatchObject([{ equip_uid: 'c/1', tipo: 'antes' }]);
    expect(String(t.memoria.arquivos.get(fotos[0]?.uri ?? ''))).toBe('foto');
  });

  test('go before their project, as its drawing does, when it is deleted here', async () => {
    const { t, m, nova } = await ligar();
    const p = await nova({ enviada: true });
    await p.salvar('último');
    for (let i = 0; i < 30; i++) await m.addFoto(t.bd, p.id, `c${i}`, 'antes', 'file:///foto.jpg');
    await m.excluirProjeto(t.bd, p.id);
    servico.falhas.preparar({ caminho: '/c25/fotos', tipo: 'perder' });
    await t.fullSync();
    expect(await m.listarLixeira()).toEqual([]);
    await t.fullSync();
    expect(await t.ler('SELECT 1 FROM projetos_2d WHERE _deleted = 1')).toEqual([]);
    await m.restaurar((await m.listarLixeira())[0]?.id ?? 0);
    expect(plantas()).toMatchObject([{ dados: { traco: 'último' } }]);
    expect(noServico('projeto_equip_fotos')).toHaveLength(30);
  });

  test("wait here while a colleague's deletion can be undone", async () => {
    const { t, m, nova } = await ligar();
    const p = await nova({ enviada: true });
    const daqui = async () => [(await m.listarProjetos(t.bd)).length, (await m.listarFotos(t.bd, p.id)).length];
    const [antes = 0] = await daqui();
    await m.addFoto(t.bd, p.id, 'c1', 'antes', 'file:///foto.jpg');
    const excluirLa = () => moverParaLixeira(servico.armazem, { empresa: 1 } as Conta, plantas()[0] as Registro);
    excluirLa();
    for (let vez = 0; vez < 2; vez++) await t.fullSync();
    expect(await daqui()).toEqual([antes - 1, 1]);
    expect([await t.getPendingCount(), await t.haAlgoNaoEnviado()]).toEqual([0, true]);
    await m.restaurar((await m.listarLixeira())[0]?.id ?? 0);
    await t.pull();
    expect(await daqui()).toEqual([antes, 1]);

    excluirLa();
    await t.pull();
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 31 * 86_400_000 });
    await t.pull();
    expect(await daqui()).toEqual([antes - 1, 0]);
    expect([...t.memoria.arquivos.keys()].filter((uri) => uri.includes('projeto_fotos'))).toEqual([]);
  });

  test('follow a drawing that outlives its project, also those that the old one had', async () => {
    const { t, m, nova, sincronizar } = await ligar();
    const p = await nova({ enviada: true });
    await m.addFoto(t.bd, p.id, 'c1', 'antes', 'file:///foto.jpg');
    await t.fullSync();
    const [{ id: _, ...foto } = {}] = noServico('projeto_equip_fotos');
    servico.armazem.gravar(1, 'projeto_equip_fotos', { ...foto, equip_uid: 'c2' });
    await m.prepararFotos(t.bd, p.id);
    await p.salvar('depois');
    await m.addFoto(t.bd, p.id, 'c3', 'antes', 'file:///foto.jpg');
    moverParaLixeira(servico.armazem, { empresa: 1 } as Conta, plantas()[0] as Registro);
    await sincronizar();
    await m.prepararFotos(t.bd, p.id);
    const [{ server_id = 0 } = {}] = await t.ler(`SELECT server_id FROM projetos_2d WHERE id = ${p.id}`);
    const doNovo = noServico('projeto_equip_fotos').filter(({ projeto_id }) => projeto_id === server_id);
    expect(doNovo.map(({ equip_uid }) => equip_uid)).toEqual(['c1', 'c2', 'c3']);
    expect(await m.listarFotos(t.bd, p.id)).toHaveLength(3);
  });

  test('download thirty at a time, and go only when a list no longer names them', async () => {
    const { t, m } = await ligar();
    await m.addFoto(t.bd, 1, 'c1', 'antes', 'file:///foto.jpg');
    await t.fullSync();
    const [{ id: minha = 0, ...foto } = {}] = noServico('projeto_equip_fotos');
    const outras = Array.from({ length: 33 }, () => servico.armazem.gravar(1, 'projeto_equip_fotos', foto).id);
    const baixar = async () => {
      await m.prepararFotos(t.bd, 1);
      return (await m.listarFotos(t.bd, 1)).length;
    };
    expect([await baixar(), await baixar()]).toEqual([31, 34]);
    responder('/fotos', { ok: true });
    for (const id of [minha, ...outras.slice(1)]) servico.armazem.excluir(1, 'projeto_equip_fotos', id);
    expect([await baixar(), await baixar()]).toEqual([34, 2]);
    expect([...t.memoria.arquivos.keys()].filter((uri) => uri.includes('projeto_fotos'))).toHaveLength(2);
  });
});

test("an equipment's record is one at the service, whichever the page saves or picks", async () => {
  const { t, nova, abrir, sincronizar } = await ligar();
  const p = await nova({ enviada: true });
  const salvar = async (dados: object, postar = p.postar) => (await postar('fichaSalvar', { uid: 'c1', dados }))?.[1];
  const fichas = () => noServico('equipamentos_instalados').filter(({ modelo }) => String(modelo).startsWith('#'));
  expect([
    await salvar({ modelo: ' ' }),
    await salvar({ modelo: '#', id: 999 }),
    await salvar({ modelo: '#' }, (await abrir(p.id, false)).postar),
    await salvar({ modelo: '#' }, (await nova({ cliente: false })).postar),
  ]).toMatchObject(
    [/o modelo/, /não existe mais/, /Seu acesso/, /não tem cliente/].map((erro) => ({
      ok: false,
      erro: expect.stringMatching(erro),
    })),
  );

  const livre = servico.armazem.gravar(1, 'equipamentos_instalados', {
    modelo: '#livre',
    id_cliente: p.dono?.id,
    status: 'ativo',
  });
  await t.pull(true);
  expect(await p.postar('fichaAbrir', { uid: 'c1' })).toMatchObject([
    'fichaResposta',
    { ficha: null, disponiveis: expect.arrayContaining([expect.objectContaining({ id: livre.id })]) },
  ]);
  servico.falhas.preparar({ caminho: '/ficha', tipo: 'cair' });
  expect(await salvar({ modelo: ' #nunca enviada ', numero_serie: 'S1' })).toEqual({
    uid: 'c1',
    ok: true,
    pendente: true,
  });
  await salvar({ id: livre.id, modelo: '#escolhida' });
  await sincronizar();
  expect(fichas().map(({ modelo, equip_uid }) => [modelo, equip_uid])).toEqual([
    ['#escolhida', 'c1'],
    ['#nunca enviada', undefined],
  ]);

  servico.armazem.gravar(1, 'equipamentos_instalados', { ...fichas()[0], status: 'removido' });
  await t.pull(true);
  servico.falhas.preparar({ caminho: '/ficha', tipo: 'cair' });
  await salvar({ modelo: '#nova' });
  const [{ id } = {}] = await t.ler("SELECT id FROM equipamentos_instalados WHERE modelo = '#nova'");
  await t.fullSync();
  await salvar({ id, modelo: '#nova, corrigida' });
  expect(fichas()).toHaveLength(3);
  expect(await p.postar('fichasListar')).toMatchObject([
    'fichasResposta',
    { fichas: [{ modelo: '#nova, corrigida', _dirty: 0 }] },
  ]);
});

test('ticked materials give one priced quote, which finds its project at the service', async () => {
  const { t, nova, abrir, sincronizar } = await ligar();
  const p = await nova();
  const itens = [
    { nome: 'Câmera', qtd: 2, un: 'un', id_item: 1 },
    { nome: 'Cabo', qtd: 0, un: 'm' },
    { nome: 'Cabo UTP', qtd: 40, un: 'm', id_item: 2 },
    { nome: 'Eletroduto', qtd: 40, un: 'm', id_item: 3 },
  ];
  await t.bd.runAsync("UPDATE catalogo SET unidade = 'cx 305 m', preco = 850 WHERE server_id = 2");
  await t.bd.runAsync("UPDATE catalogo SET unidade = 'MTR', preco = 8.5 WHERE server_id = 3");
  await p.postar('gerarOrcamento');
  await (await abrir(p.id, false)).postar('gerarOrcamento', { itens });
  await Promise.all([p.postar('gerarOrcamento', { itens }), p.postar('gerarOrcamento', { itens })]);
  expect(titulos()).toEqual(['Nada selecionado', 'Sem acesso', 'Gerar orçamento?']);
  expect(fora.alertas[2]?.[1]).toBe(
    'Cria um orçamento em rascunho com 4 itens da lista de materiais, com Dalva Rezende já vinculado.\n\n' +
      '2 item(ns) estão sem preço — você precisa precificar antes de enviar.',
  );
  await sincronizar();
  const [id] = p.moldura.abrirOrcamento.mock.lastCall ?? [];
  const linhas = [
    { descricao: 'Câmera bullet 2 MP infravermelho 20 m', catalogo_id: 1, quantidade: 2, preco_unit: 189.9 },
    { descricao: 'Cabo', tipo: 'produto', unidade: 'm', quantidade: 1, preco_unit: 0 },
    // Sold by the box: the plan's metres are no boxes.
    { catalogo_id: 2, unidade: 'm', quantidade: 40, preco_unit: 0 },
    { catalogo_id: 3, unidade: 'MTR', quantidade: 40, preco_unit: 8.5 },
  ];
  const orcamento = noServico('orcamentos').at(-1);
  expect(orcamento).toMatchObject({ total: 719.8, cliente_id: p.dono?.id, projeto_2d_id: plantas()[0]?.id });
  expect(servico.armazem.filhos(1, 'orcamento_itens', [orcamento?.id ?? 0])).toMatchObject(linhas);
  expect(await t.ler(`SELECT * FROM orcamento_itens WHERE orcamento_id = ${id} ORDER BY ordem`)).toMatchObject(linhas);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
});

test('exports get safe names; the PDF takes the six oldest photos that can be read', async () => {
  const { t, m, nova } = await ligar();
  const p = await nova();
  const nome = 'São/1';
  for (let n = 0; n < 8; n++) {
    t.memoria.arquivos.set('file:///foto.jpg', Buffer.from(`foto ${n}`));
    await m.addFoto(t.bd, p.id, 'c1', 'antes', 'file:///foto.jpg');
  }
  t.memoria.arquivos.delete((await m.listarFotos(t.bd, p.id))[0]?.uri ?? '');
  await p.postar('pdf', { nome, equipInfo: [{ uid: 'c1', nome: 'CAM 1' }] });
  for (const ext of [undefined, 'svg', 'csv']) await p.postar('dxf', { nome, conteudo: 'ç', ext });
  await p.postar('imagem3d', { img: `data:image/jpeg;base64,${btoa('3d')}` });
  await p.postar('arquivo', { nome: '../memorial ç.txt', conteudo: 'texto' });
  await p.postar('snapshot', { img: `data:image/jpeg;base64,${btoa('planta')}` });

  const ler = (uri: unknown) => String(t.memoria.arquivos.get(String(uri)));
  expect(fora.compartilhados.map(({ uri, tipo }) => [uri.replace(/.*\/|\d{13}/g, ''), tipo, ler(uri)])).toEqual([
    ['Projeto_S_o_1_.pdf', 'application/pdf', expect.any(String)],
    ['Projeto_S_o_1_.dxf', 'application/dxf', 'ç'],
    ['Projeto_S_o_1_.svg', 'image/svg+xml', 'ç'],
    ['Projeto_S_o_1_.csv', 'text/csv', 'ç'],
    ['Projeto_Projeto_3D_.jpg', 'image/jpeg', '3d'],
    ['.._memorial__.txt', 'text/plain', 'texto'],
  ]);
  const [{ html = '', papel } = {}] = fora.impressos;
  expect([papel, html.includes('Dalva Rezende')]).toEqual([[595, 842], true]);
  expect([...html.matchAll(/jpeg;base64,([^"]+)/g)].map(([, foto = '']) => atob(foto).slice(5)).join('')).toBe('12345');
  const [{ snapshot_uri } = {}] = await t.ler(`SELECT snapshot_uri FROM projetos_2d WHERE id = ${p.id}`);
  expect(ler(snapshot_uri)).toBe('planta');
});

describe('what runs at the service', () => {
  test('says what it needs while the project is not there', async () => {
    const p = await (await ligar()).nova();
    for (const tipo of ['iaPlanta', 'otimizar', 'tecnicoPacote']) await p.postar(tipo);
    expect(titulos()).toEqual(['Sincronize primeiro', 'Sincronize primeiro', 'Sem conexão']);
    expect(await p.postar('ivrenaDesenho')).toEqual([
      'ivrenaErro',
      expect.stringContaining('Sincronize o projeto antes'),
    ]);
    servico.falhas.preparar({ caminho: '/projetos', tipo: 'cair' });
    for (const sincronizar of [false, true])
      expect(await p.postar('tecnico', { req: 'x', sincronizar })).toMatchObject([
        'tecnicoResposta',
        0,
        { offline: true },
      ]);
  });

  test('is relayed with its refusals, and only below the project', async () => {
    const p = await (await ligar()).nova();
    const { api } = await import('@/core/session/api');
    const enviar = vi.spyOn(api, 'post');
    responder('/tecnico/versoes', { ok: false, erro: 'Falta a ART' }, 422);
    const pedido = { req: 5, rota: 'versoes', corpo: { nota: 'a' }, sincronizar: true };
    expect(await p.postar('tecnico', pedido)).toEqual(['tecnicoResposta', 5, { ok: false, erro: 'Falta a ART' }]);
    expect(await p.postar('tecnico', { rota: '../delete' })).toMatchObject(['tecnicoResposta', 0, { ok: false }]);
    expect(enviar.mock.lastCall?.slice(0, 2)).toEqual([
      `/projetos/${plantas()[0]?.id}/tecnico/versoes`,
      { nota: 'a', base_revisao: 1 },
    ]);

    fora.resposta = 'Galeria';
    responder('/ia/analisar-planta', { ok: true, paredes: [{ uid: 'p' }] });
    expect(await p.postar('iaPlanta')).toEqual(['applyPlantaIA', [{ uid: 'p' }], [], [], []]);
    expect(p.moldura.aoOcupar.mock.calls).toEqual([[true], [false]]);
    responder('/ia/desenhar', { mensagem: 'Cota esgotada', erro: 'cota' }, 429);
    expect(await p.postar('ivrenaDesenho')).toEqual(['ivrenaErro', 'Cota esgotada']);
    responder('/ia/otimizar', { ok: true });
    await p.postar('otimizar');
    expect(p.moldura.mostrarSugestoes).toHaveBeenCalledWith({ lista: [], resumo: '' });
    responder('/tecnico/versoes/2/pacote', { html: '<p>v2</p>', nome: 'Versão 2' });
    await p.postar('tecnicoPacote', { numero: '2' });
    expect([fora.impressos[0]?.html, fora.compartilhados[0]?.uri]).toEqual([
      '<p>v2</p>',
      expect.stringMatching(/\/Vers_o_2\.pdf$/),
    ]);
  });
});
