import type { Falha } from '@service/base/falhasSimuladas';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import type { OrcamentoAprovado } from './registro';

// Routes are asked here only whether they exist.
vi.mock('@react-navigation/native', () => ({}));

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

const noServico = (tabela: string) => servico.armazem.listar(1, tabela);

async function ligar() {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const r = await import('./registro');
  const [orcamento] = await t.ler<OrcamentoAprovado>("SELECT * FROM orcamentos WHERE status = 'aprovado' LIMIT 1");
  if (!orcamento) throw new Error('The demo company has no approved quote.');
  /** What the sheet does, but for its texts. */
  const registrar = async (deste = orcamento) =>
    r.registrarGarantia(
      t.bd,
      r.montarRegistro('chave-1', deste, await r.proporGarantia(t.bd, deste.id), 'Lacre intacto'),
    );
  return { t, r, orcamento, registrar };
}

const CASOS: { caso: string; falha?: Omit<Falha, 'caminho'>; semNome?: boolean }[] = [
  { caso: 'at once' },
  { caso: 'after a time without signal', falha: { tipo: 'cair' } },
  { caso: 'although the first answer was lost', falha: { tipo: 'perder' } },
  { caso: 'although the service was broken', falha: { tipo: 'recusar', status: 503 } },
  { caso: 'although the later answer does not tell its id', falha: { tipo: 'cair' }, semNome: true },
];
test.each(CASOS)('a warranty is registered once, $caso', async ({ falha, semNome }) => {
  const { t, orcamento, registrar } = await ligar();
  const antes = noServico('garantias').length;
  if (falha) servico.falhas.preparar({ caminho: '/garantias', ...falha });
  if (semNome) {
    const { api } = await import('@/core/session/api');
    api.interceptors.response.use((resposta) => {
      delete resposta.data.id_map;
      return resposta;
    });
  }
  const { id, noServico: chegou } = await registrar();
  expect(chegou).toBe(!falha);
  if (falha) {
    expect(id).toBe(-1);
    expect(await t.ler('SELECT id, _dirty FROM garantias WHERE id < 0')).toEqual([{ id: -1, _dirty: 1 }]);
  }
  // A pull may bring the service's copy before the phone learns that both are one.
  await t.pull();
  await t.fullSync();
  await t.fullSync();

  const garantias = noServico('garantias');
  const nova = garantias.at(-1);
  expect(garantias).toHaveLength(antes + 1);
  expect(nova).toMatchObject({ id_orcamento: orcamento.id, status: 'ativa', observacoes: 'Lacre intacto' });
  expect(await t.ler('SELECT id FROM garantias ORDER BY id')).toEqual(garantias.map((g) => ({ id: g.id })));
  const itens = noServico('garantia_itens').map((item) => ({ id: item.id, garantia_id: item.garantia_id }));
  const versaoAprovada = servico.armazem.ler(1, 'orcamentos', orcamento.id)?.pacote_aprovado_id;
  const vendidos = noServico('orcamento_itens').filter(
    ({ orcamento_id, pacote_id }) => orcamento_id === orcamento.id && (!pacote_id || pacote_id === versaoAprovada),
  );
  expect(itens.filter(({ garantia_id }) => garantia_id === nova?.id)).toHaveLength(vendidos.length);
  expect(await t.ler('SELECT id, garantia_id FROM garantia_itens ORDER BY id')).toEqual(itens);
  const marcas = { garantia_configurada: 1, garantia_id: nova?.id };
  expect(await t.ler(`SELECT garantia_configurada, garantia_id FROM orcamentos WHERE id = ${orcamento.id}`)).toEqual([
    marcas,
  ]);
  expect(servico.armazem.ler(1, 'orcamentos', orcamento.id)).toMatchObject(marcas);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
});

test('products are proposed for 12 months and services for 6', async () => {
  const { t, r } = await ligar();
  const orcamento_id = await t.inserir(t.bd, 'orcamentos', { status: 'aprovado', garantia: '90 dias' });
  for (const tipo of ['produto', 'servico']) await t.inserir(t.bd, 'orcamento_itens', { orcamento_id, tipo });
  expect((await r.proporGarantia(t.bd, orcamento_id)).map((item) => item.meses)).toEqual(['12', '6']);
});

test('the message to the client tells the end of what it names; a job that is done has no next step', async () => {
  const { t, r, orcamento } = await ligar();
  const cobrir = (descricao: string, meses: string) => ({ descricao, meses, tipo: 'produto' as const });
  const itens = [cobrir('Câmera', '12'), cobrir('Instalação', '3')];
  const propostas = itens.map((item, i) => ({ ...item, orcamento_item_id: i + 1, tem_garantia: true }));
  const registro = r.montarRegistro('chave-2', orcamento, propostas, '');
  const { id } = await r.registrarGarantia(t.bd, registro);
  const { api } = await import('@/core/session/api');
  const { data } = await api.get<{ linhas: { chave: string; mensagem: string }[] }>('/garantias/central');
  const fim = registro.itens[1]?.data_fim?.split('-').reverse().join('/');
  expect(data.linhas.find(({ chave }) => chave === `garantia:${id}`)?.mensagem).toContain(
    `"Instalação" termina em ${fim}`,
  );

  await t.bd.runAsync('DELETE FROM os');
  expect(await r.servicoFeito(t.bd, orcamento.id)).toBe(false);
  await t.inserir(t.bd, 'os', { orcamento_id: orcamento.id, status: 'concluida' });
  expect(await r.servicoFeito(t.bd, orcamento.id)).toBe(true);
});

test('a refused registration leaves nothing behind', async () => {
  const { t, registrar } = await ligar();
  servico.falhas.preparar({
    caminho: '/garantias',
    tipo: 'recusar',
    status: 422,
    corpo: { message: 'Sem permissão.' },
  });
  await expect(registrar()).rejects.toMatchObject({ response: { data: { message: 'Sem permissão.' } } });
  expect(await t.ler('SELECT id FROM garantias WHERE id < 0')).toEqual([]);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
});

test('the warranty of a quote that was made offline arrives with it', async () => {
  const { t, registrar } = await ligar();
  const cliente_id = await t.criar('clientes', { nome: 'Iara Lopes' });
  const quote = { cliente_id, cliente_nome: 'Iara Lopes', numero: 'RASCUNHO-1', status: 'rascunho', total: 100 };
  const id = await t.criar('orcamentos', quote);
  const item = { descricao: 'Câmera', tipo: 'produto', quantidade: 1, total: 100 };
  await t.criar('orcamento_itens', { orcamento_id: id, ...item }, { id_orcamento: id, ...item });

  const garantia = await registrar({ ...quote, id, referencia: null, garantia: null });
  expect(garantia.noServico).toBe(false);
  for (let vez = 0; vez < 3; vez++) await t.fullSync();
  const [cliente, orcamento, itemLa, nova, coberto] = [
    'clientes',
    'orcamentos',
    'orcamento_itens',
    'garantias',
    'garantia_itens',
  ].map((tabela) => noServico(tabela).at(-1));
  expect(nova).toMatchObject({ cliente_id: cliente?.id, id_orcamento: orcamento?.id });
  expect(coberto).toMatchObject({ garantia_id: nova?.id, orcamento_item_id: itemLa?.id, meses: 12 });
  expect(await t.ler(`SELECT id, cliente_id, id_orcamento FROM garantias WHERE cliente_id = ${cliente_id}`)).toEqual([
    { id: nova?.id, cliente_id, id_orcamento: id },
  ]);
});

test('a claim opens one service order, also when the first answer was lost, and "Ver OS" finds it here', async () => {
  const { t, registrar } = await ligar();
  const { acionarGarantia, botoesDaOs, buscarMudancas } = await import('./acionamento');
  const { id } = await registrar();
  const antes = noServico('os').length;
  // On this phone, another order has taken the number that the service will give.
  await t.bd.runAsync('UPDATE os SET id = ? WHERE server_id = 1', [antes + 1]);
  servico.falhas.preparar({ caminho: '/acionar', tipo: 'perder' });
  await expect(acionarGarantia(id, { prioridade: 'normal' })).rejects.toThrow();
  const { ok, os_id = 0, os_numero } = await acionarGarantia(id, { prioridade: 'normal' });
  const ordens = noServico('os');
  expect(ok).toBe(true);
  expect(ordens).toHaveLength(antes + 1);
  expect(ordens.at(-1)).toMatchObject({ id: os_id, numero: os_numero, origem_tipo: 'garantia' });

  const navigate = vi.fn();
  botoesDaOs({ navigate }, os_id)[0]?.aoPressionar?.();
  await vi.waitFor(() => expect(navigate).toHaveBeenCalled());
  const [aqui] = await t.ler<{ id: number }>(`SELECT id FROM os WHERE server_id = ${os_id}`);
  expect(aqui?.id).not.toBe(os_id);
  expect(navigate).toHaveBeenCalledWith('OS', { screen: 'OSDetail', params: { id: aqui?.id } });
  await buscarMudancas();
  expect(await t.ler(`SELECT status, id_os FROM garantias WHERE id = ${id}`)).toEqual([
    { status: 'acionada', id_os: aqui?.id },
  ]);
});
