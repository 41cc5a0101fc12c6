import { ligarNoCatalogo } from '@tests/node/catalogo';
import { abrirServico } from '@tests/node/servico';
import { expect, test } from 'vitest';

type Fone = Awaited<ReturnType<typeof ligarNoCatalogo>>;

const CABECALHO = { nome: 'Portaria', descricao: '', tipo: 'servico' } as const;

async function adicionar(t: Fone, kit: number, texto: string) {
  const [item] = await t.buscarNoCatalogo(t.bd, texto);
  if (item) await t.adicionarItem(t.bd, kit, item, true);
  return Number((await t.componentesDoKit(t.bd, kit)).at(-1)?.id);
}

const portarias = async (t: Fone) => (await t.listarKits(t.bd)).filter(({ nome }) => nome?.startsWith('Portaria'));

test.each(['cair', 'perder'] as const)(
  'a kit built while pushes fail (%s) has the same total on another phone',
  async (falha) => {
    const servico = await abrirServico();
    const [a, b] = [await ligarNoCatalogo(servico), await ligarNoCatalogo(servico, 'helena@demo.com.br')];
    await a.criarItem(
      a.bd,
      { ...a.ITEM_NOVO, descricao: 'Fechadura', preco: '200' },
      { empresaId: 1, podeVerValores: true },
    );
    const kit = await a.criarKit(a.bd, CABECALHO, 1);
    await a.enviarSemResposta(falha);
    const fechadura = await adicionar(a, kit, 'Fechadura');
    const sobra = await adicionar(a, kit, 'Balun');
    await a.enviarSemResposta(falha);
    await a.removerItem(a.bd, sobra);
    await a.alterarItem(a.bd, fechadura, { modo_preco: 'desconto' });
    await Promise.all([0.1, 1, 10].map((desconto_percent) => a.alterarItem(a.bd, fechadura, { desconto_percent })));
    await a.alterarItem(a.bd, await adicionar(a, kit, 'Fonte colmeia'), { quantidade: 2 });
    const copia = await a.duplicarKit(a.bd, kit, 1);
    await a.salvarCabecalho(
      a.bd,
      copia,
      { ...CABECALHO, nome: 'Portaria 2', markup_percent: null, preco_fixo_total: 836 },
      { ...CABECALHO, tipo: 'produto', markup_percent: null, preco_fixo_total: null },
    );

    await a.sincronizarTudo();
    await b.pull();
    expect(await a.fila()).toEqual([]);
    for (const t of [a, b])
      expect(await portarias(t)).toMatchObject([
        { tipo: 'produto', itens: 2, total: 418, politica: 'componente' },
        { tipo: 'servico', itens: 2, total: 836, politica: 'fechado' },
      ]);
  },
);

test.each(['unsent', 'cair', 'perder', 'known'] as const)('a deleted kit does not return (%s)', async (estado) => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  const kit = await t.criarKit(t.bd, CABECALHO, 1);
  const componente = await adicionar(t, kit, 'Visita');
  if (estado === 'known') await t.fullSync();
  else if (estado !== 'unsent') await t.enviarSemResposta(estado);
  await t.alterarItem(t.bd, componente, { quantidade: 3 });
  await t.excluirKit(t.bd, kit);
  if (estado === 'unsent') expect(await t.fila()).toEqual([]);
  if (estado === 'known') {
    servico.armazem.gravar(1, 'kits', { nome: 'De um colega' });
    await t.pull();
    expect(await portarias(t)).toEqual([]);
  }
  await t.sincronizarTudo();
  expect([await portarias(t), await t.fila()]).toEqual([[], []]);
  expect(servico.armazem.listar(1, 'kits').map(({ nome }) => nome)).not.toContain('Portaria');
});

test('whoever may not see values and renames a kit sends all but its prices', async () => {
  const t = await ligarNoCatalogo(await abrirServico());
  await t.salvarCabecalho(t.bd, 2, { ...CABECALHO, nome: 'Portaria nova' }, CABECALHO);
  const { descricao } = (await t.buscarKit(t.bd, 2)) ?? {};
  const dados = { id: 2, nome: 'Portaria nova', descricao, tipo: 'servico' };
  expect(await t.fila()).toEqual([{ entidade: 'kits', operacao: 'update', dados }]);
});

test('a kit’s image is stored without a queued change', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  await t.arquivos.escreverTexto('file:///cache/kit.jpg', 'imagem');
  await t.enviarImagemDoKit(t.bd, 1, 1, { uri: 'file:///cache/kit.jpg' });
  const { imagem_path } = (await t.buscarKit(t.bd, 1)) ?? {};
  expect(await (await fetch(`${servico.endereco}${imagem_path}`)).text()).toBe('imagem');
  expect(await t.fila()).toEqual([]);
});
