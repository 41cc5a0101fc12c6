import { ligarNoCatalogo } from '@tests/node/catalogo';
import { abrirServico } from '@tests/node/servico';
import { expect, test } from 'vitest';
import { contarItens, type Filtros, listarItens, SEM_FILTROS } from './lista/consulta';

const DONO = { empresaId: 1, podeVerValores: true };
/** In the demo: a camera with three specifications, in the first section. */
const CAMERA = 1;

test('an item made without signal is in the picker at once and arrives once, though the answer is lost', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  const dados = {
    ...t.ITEM_NOVO,
    descricao: ' Nobreak 600 VA ',
    preco: '125.00',
    termos_busca: 'ups',
    garantia_meses: '12,5',
  };
  expect(await t.criarItem(t.bd, dados, DONO)).toBe(-1);
  expect(await t.buscarNoCatalogo(t.bd, 'UPS 600', 'produto')).toMatchObject([{ id: -1, preco: 125 }]);
  expect(await t.buscarNoCatalogo(t.bd, 'ups', 'servico')).toEqual([]);
  for (const texto of ['camera audio', 'CÂMERA ÁUDIO'])
    expect(await t.buscarNoCatalogo(t.bd, texto)).toMatchObject([{ descricao: 'Câmera IP 4 MP com áudio' }]);
  expect(await t.buscarNoCatalogo(t.bd, 'z')).toHaveLength(20);
  expect(await t.acharHomonimo(t.bd, { tipo: 'produto', descricao: 'nobreak 600 va ' })).toBe(-1);
  expect(await t.acharHomonimo(t.bd, { tipo: 'servico', descricao: 'Nobreak 600 VA' })).toBeNull();

  await t.enviarSemResposta('perder');
  await t.fullSync();
  const chegaram = servico.armazem.listar(1, 'catalogo').filter(({ descricao }) => descricao === 'Nobreak 600 VA');
  expect(chegaram).toMatchObject([{ preco: 125, garantia_meses: 12, ativo: 1 }]);
  expect((await t.buscarItem(t.bd, -1))?.server_id).toBe(chegaram[0]?.id);
});

test('a save keeps what a colleague entered while the editor was open', async () => {
  const servico = await abrirServico();
  const [a, b] = [await ligarNoCatalogo(servico), await ligarNoCatalogo(servico, 'helena@demo.com.br')];
  const editor = await a.abrir(CAMERA);
  const colega = await b.abrir(CAMERA);
  const deles = colega.specs.map((spec) => (spec.chave === 'Lente' ? { ...spec, valor: '3,6 mm' } : spec));
  await colega.salvar({ marca: 'Outra' }, { specs: [...deles, { chave: 'Cor', valor: 'Branca' }], secoes: [1, 2] });
  await b.fullSync();
  await a.pull();

  const minhas = [...editor.specs.filter(({ chave }) => chave !== 'Proteção'), { chave: 'Peso', valor: '300 g' }];
  await editor.salvar({ custo: '120' }, { specs: minhas, secoes: [3] });
  const { preco, custo, markup_percent } = editor.item;
  const _base = { preco, custo, markup_percent };
  expect((await a.fila()).at(-1)?.dados).toEqual({ id: CAMERA, ..._base, custo: 120, _base });
  expect(await a.buscarItem(a.bd, CAMERA)).toMatchObject({ marca: 'Outra' });

  await a.fullSync();
  await b.fullSync();
  for (const t of [a, b]) {
    const { item, specs, secoes } = await t.abrir(CAMERA);
    expect(item).toMatchObject({ marca: 'Outra', custo: 120 });
    expect(specs.map(({ valor }) => valor)).toEqual(['1920 × 1080', '3,6 mm', '300 g', 'Branca']);
    expect(secoes.sort()).toEqual([2, 3]);
  }
});

test('specifications reach the service and the colleague in their new order; removing one leaves the others his', async () => {
  const servico = await abrirServico();
  const [a, b] = [await ligarNoCatalogo(servico), await ligarNoCatalogo(servico, 'helena@demo.com.br')];
  const ler = async (t: typeof a) => (await t.abrir(CAMERA)).specs.map(({ valor }) => valor);
  const editor = await a.abrir(CAMERA);
  await editor.salvar({}, { specs: [{ chave: 'Firmware', valor: '2.10' }, ...editor.specs.toReversed()] });
  await a.fullSync();
  await b.fullSync();
  expect(await ler(b)).toEqual(['2.10', 'IP66', '2,8 mm', '1920 × 1080']);

  const [meu, dele] = [await a.abrir(CAMERA), await b.abrir(CAMERA)];
  await meu.salvar({}, { specs: meu.specs.filter(({ valor }) => valor !== 'IP66') });
  const trocas: Record<string, string> = { '2.10': '2.1', '2,8 mm': '3,6 mm' };
  await dele.salvar({}, { specs: dele.specs.map((spec) => ({ ...spec, valor: trocas[spec.valor] ?? spec.valor })) });
  for (const t of [b, a, b]) await t.fullSync();
  for (const t of [a, b]) expect(await ler(t)).toEqual(['2.1', '3,6 mm', '1920 × 1080']);
});

test('a save without changes queues nothing, and lists that failed to load are left alone', async () => {
  const t = await ligarNoCatalogo(await abrirServico());
  await t.bd.execAsync(
    'ALTER TABLE catalogo_specs RENAME TO fora; ALTER TABLE catalogo_item_categoria RENAME TO longe',
  );
  const editor = await t.abrir(CAMERA);
  await t.bd.execAsync(
    'ALTER TABLE fora RENAME TO catalogo_specs; ALTER TABLE longe RENAME TO catalogo_item_categoria',
  );
  expect([editor.specs, editor.secoes]).toEqual([[], []]);
  await editor.salvar({});
  await (await t.abrir(CAMERA)).salvar({});
  expect(await t.fila()).toEqual([]);
  expect(await t.buscarItem(t.bd, CAMERA)).toMatchObject({ _dirty: 0 });
});

test('two phones that each take 3 of 10 without signal end with 4', async () => {
  const servico = await abrirServico();
  servico.armazem.gravar(1, 'catalogo', { ...servico.armazem.ler(1, 'catalogo', CAMERA), estoque_atual: 10 });
  const fones = [await ligarNoCatalogo(servico), await ligarNoCatalogo(servico, 'helena@demo.com.br')];
  const saldos = () => Promise.all(fones.map(async (t) => (await t.buscarItem(t.bd, CAMERA))?.estoque_atual));
  for (const t of fones) await t.movimentarCatalogoLocal(t.bd, CAMERA, 'saida', 3, null);
  expect(await saldos()).toEqual([7, 7]);
  for (const t of [...fones, ...fones]) await t.fullSync();
  expect(await saldos()).toEqual([4, 4]);
});

test('who may not see values sends no price, and the service keeps its own', async () => {
  const servico = await abrirServico();
  const { armazem } = servico;
  const semValores = { permissoes: ['catalogo'], _exceto: ['valores_ver'] };
  armazem.gravar(1, 'usuarios', { ...armazem.ler(1, 'usuarios', 2), ...semValores });
  const t = await ligarNoCatalogo(servico, 'rafael@demo.com.br');
  await (await t.abrir(CAMERA, false)).salvar({ detalhes: 'Uso externo' });
  await t.criarItem(t.bd, { ...t.ITEM_NOVO, descricao: 'Abraçadeira' }, { empresaId: 1, podeVerValores: false });
  await t.salvarCabecalho(
    t.bd,
    2,
    { nome: 'Instalação', descricao: '', tipo: 'servico' },
    { nome: '', descricao: '', tipo: 'servico' },
  );
  await t.adicionarItem(t.bd, 2, { id: 46, descricao: 'Visita', preco: 0, unidade: null, tipo: 'servico' }, false);
  expect(JSON.stringify(await t.fila())).not.toMatch(/preco|custo|markup/);

  await t.fullSync();
  expect(armazem.ler(1, 'catalogo', CAMERA)).toMatchObject({ detalhes: 'Uso externo', preco: 189.9, custo: 118 });
  expect(armazem.ler(1, 'kits', 2)).toMatchObject({ nome: 'Instalação', preco_fixo_total: 900 });
});

test('the list follows its filters; a copy is inactive, with the specifications and without code or stock', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  const listar = async (filtros: Partial<Filtros>, valores = true) =>
    (await listarItens(t.bd, { ...SEM_FILTROS, ...filtros }, valores, 99)).map(({ descricao }) => descricao);
  const antes = await contarItens(t.bd, SEM_FILTROS);
  const copia = await t.duplicarItemCatalogo(t.bd, CAMERA, 1);
  await t.arquivarItem(t.bd, CAMERA);
  await t.sincronizarTudo();

  expect(await listar({ recorte: 'inativo' })).toEqual(['Câmera bullet 2 MP infravermelho 20 m (cópia)']);
  expect(await listar({ busca: 'bullet' })).toEqual([]);
  expect(await contarItens(t.bd, { ...SEM_FILTROS, recorte: 'baixo' })).toEqual({
    total: antes.total - 1,
    produtos: antes.produtos - 1,
    servicos: antes.servicos,
    inativos: 1,
    baixo: antes.baixo - 1,
    resultados: antes.baixo - 1,
  });
  const gravadores = { busca: 'vigiatec gravador', categoria: 'Câmeras', ordem: 'preco' } as const;
  expect(await listar(gravadores)).toEqual(['Gravador digital 8 canais', 'Gravador digital 16 canais']);
  expect(await listar(gravadores, false)).toEqual(['Gravador digital 16 canais', 'Gravador digital 8 canais']);
  const { item } = await t.abrir(copia);
  expect(item).toMatchObject({ codigo: null, estoque_atual: 0, preco: 189.9 });
  expect(servico.armazem.filhos(1, 'catalogo_specs', [Number(item.server_id)])).toHaveLength(3);
});

test('photos: a failed upload costs only itself, a refused order is undone, and the kept list tells no cover', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  const abrir = () => {
    const visto = { fotos: [] as { id: number; url: string }[], capas: [] as (string | null)[] };
    const galeria = t.criarGaleria(t.bd, CAMERA, {
      mostrar: (fotos) => Object.assign(visto, { fotos: [...fotos] }),
      aoMudarCapa: (url) => visto.capas.push(url),
    });
    return { visto, ...galeria };
  };
  const uris = ['a', 'b', 'c'].map((nome) => `file:///cache/${nome}.jpg`);
  for (const uri of uris) await t.arquivos.escreverTexto(uri, uri);
  const galeria = abrir();
  servico.falhas.preparar({ caminho: '/foto', tipo: 'cair' });
  expect(await galeria.adicionar(uris)).toBe(1);
  const { fotos } = galeria.visto;
  const [primeira, segunda] = fotos.map(({ url }) => url);
  expect(fotos).toHaveLength(2);

  servico.falhas.preparar({ caminho: '/ordem', tipo: 'recusar', status: 422 });
  await expect(galeria.ordenar([...fotos].reverse())).rejects.toThrow();
  expect(galeria.visto).toEqual({ fotos, capas: [primeira, segunda, primeira] });

  const semSinal = abrir();
  servico.falhas.preparar({ caminho: '/foto', tipo: 'cair', vezes: 2 });
  await semSinal.lerGuardadas();
  await expect(semSinal.consultar()).rejects.toThrow();
  await semSinal.adicionar(uris.slice(2));
  expect(semSinal.visto).toEqual({ fotos, capas: [] });

  await galeria.ordenar([...fotos].reverse());
  expect(servico.armazem.ler(1, 'catalogo', CAMERA)?.imagem_url).toBe(segunda);
  for (const foto of fotos) await galeria.remover(foto);
  expect(galeria.visto.capas.at(-1)).toBeNull();
});

test('related products come from the service, and from the last pull without it', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  const nomes = async () => (await t.carregarRelacionados(t.bd, 5)).map(({ tipo, nome }) => `${tipo} ${nome}`);
  await t.vincularProduto(5, 6, 'alternativa');
  await expect(t.vincularProduto(5, 6, 'complemento')).rejects.toMatchObject({
    response: { data: { erro: 'Este produto já está vinculado.' } },
  });
  await t.pull();
  servico.falhas.preparar({ caminho: '/relacionados', tipo: 'cair' });
  expect(await nomes()).toEqual(['alternativa Gravador digital 16 canais']);
  for (const { id_relacionado } of await t.carregarRelacionados(t.bd, 5)) await t.desvincular(5, id_relacionado);
  expect(await nomes()).toEqual([]);
});

test('joining two spellings renames the items on every phone; a supplier is made once', async () => {
  const servico = await abrirServico();
  const [a, b] = [await ligarNoCatalogo(servico), await ligarNoCatalogo(servico, 'helena@demo.com.br')];
  await (await a.abrir(1)).salvar({ categoria: 'camera' });
  await (await a.abrir(2)).salvar({ categoria: 'Câmera' });
  await a.fullSync();
  await b.pull();
  await a.renomearCadastro('categoria', 'camera', 'Câmera');
  await a.excluirCadastro('marca', 'Vigiatec');
  await b.pull();
  expect(await b.buscarItem(b.bd, 1)).toMatchObject({ categoria: 'Câmera', marca: null });
  expect((await a.lerCadastros())?.categoria).toContainEqual({ nome: 'Câmera', usos: 2 });

  await a.criarFornecedor(a.bd, ' Elétrica Sul ', '');
  expect(await a.criarFornecedor(a.bd, 'eletrica sul', '31 3333-0000')).toMatchObject({ nome: 'Elétrica Sul' });
  await a.pull();
  expect((await a.listarFornecedores(a.bd)).filter(({ nome }) => nome === 'Elétrica Sul')).toHaveLength(1);
});
