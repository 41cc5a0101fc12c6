import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { buscarNoAparelho, juntarResultados, type ResultadoBusca, tipoDoServidor } from './busca';

const REGISTROS: [string, object][] = [
  ['clientes', { nome: 'João Câmara', celular: '(31) 98877-0001' }],
  ['clientes', { nome: 'JOÃO DA SILVA', telefone: '(31) 3222-0002' }],
  ['clientes', { nome: 'Joao sem acento' }],
  ['clientes', { nome: 'João que saiu', _deleted: 1 }],
  ['clientes', { nome: 'Rita D’Ávila' }],
  ['orcamentos', { numero: '0042', cliente_nome: 'Maria', criado_em: '2025-01-01' }],
  ['orcamentos', { titulo: 'Painéis 50% maiores', criado_em: '2025-02-01' }],
  ['os', { numero: '7', cliente_nome: 'Maria', status: 'em_andamento' }],
  ['recibos', { numero: 'R-1', cliente_nome: 'Maria', valor: 1234.5 }],
  ['recibos', { numero: 'R-2', cliente_nome: 'Maria', _deleted: 1 }],
  ['agenda_visitas', { titulo: 'Medição', cliente_nome: 'Maria', data: '2024-03-05T10:00', origem_tipo: 'avaliacao' }],
  ['catalogo', { descricao: 'Disjuntor [20 A]', marca: 'Aço Forte', codigo: 'D20' }],
  ['catalogo', { descricao: 'Disjuntor antigo', _deleted: 1 }],
  ['projetos_2d', { nome: 'Telhado da Maria', status: 'rascunho' }],
];

const TRES_JOAOS = ['Joao sem acento, ', 'JOÃO DA SILVA, (31) 3222-0002', 'João Câmara, (31) 98877-0001'];

test.each([
  ['joão', TRES_JOAOS],
  ['JOÃO', TRES_JOAOS],
  ['joao', TRES_JOAOS],
  ['j%silva', ['JOÃO DA SILVA, (31) 3222-0002']],
  ['jo_o da', ['JOÃO DA SILVA, (31) 3222-0002']],
  ["d'ávila", ['Rita D’Ávila, ']],
  ['disjuntor', ['Disjuntor [20 A], Aço Forte · cód. D20']],
  ['[20 a]', ['Disjuntor [20 A], Aço Forte · cód. D20']],
  ['painéis', ['Painéis 50% maiores, ']],
  [
    'maria',
    [
      'Orçamento 0042, Maria',
      'OS 7, Maria · Em andamento',
      'Recibo R-1, Maria · R$ 1234,50',
      'Medição, Maria · 05/03/2024',
      'Telhado da Maria, rascunho',
    ],
  ],
])('the phone finds “%s”', async (texto, esperados) => {
  const bd = await novoBanco();
  for (const [tabela, registro] of REGISTROS) await inserir(bd, tabela, { ...registro });
  const achados = await buscarNoAparelho(bd, texto, true);
  expect(achados.map(({ titulo, sub }) => `${titulo}, ${sub}`)).toEqual(esperados);
});

test('a receipt’s amount is only for who may see values', async () => {
  const bd = await novoBanco();
  await inserir(bd, 'recibos', { numero: 'R-1', cliente_nome: 'Maria', valor: 1234.5 });
  expect(await buscarNoAparelho(bd, 'maria', false)).toEqual([{ tipo: 'recibo', titulo: 'Recibo R-1', sub: 'Maria' }]);
});

test('of each kind, a few of the newest', async () => {
  const bd = await novoBanco();
  for (let dia = 10; dia < 20; dia++)
    await inserir(bd, 'orcamentos', { numero: String(dia), cliente_nome: 'Ana', criado_em: `2025-01-${dia}` });
  const titulos = (await buscarNoAparelho(bd, 'ana', true)).map(({ titulo }) => titulo.slice(-2));
  expect(titulos).toEqual(['19', '18', '17', '16', '15', '14']);
});

test('the service’s results follow, each once', () => {
  const resultado = (tipo: ResultadoBusca['tipo'], titulo: string) => ({ tipo, titulo, sub: '' });
  const daqui = [resultado('cliente', 'Ana'), resultado('cliente', 'Ana')];
  const doServico = [resultado('cliente', 'Ana'), resultado('pedido', 'Ana'), resultado('pedido', 'Ana')];
  expect(juntarResultados(daqui, doServico)).toEqual([...daqui, resultado('pedido', 'Ana')]);
});

test.each([
  ['Clientes', 'cliente'],
  ['ORÇAMENTO', 'orcamento'],
  ['OS', 'os'],
  ['Ordem de serviço', 'os'],
  ['Catálogo', 'catalogo'],
  ['Pedido do site', 'pedido'],
  ['Rede', 'feed'],
  ['Fotos', undefined],
])('the service’s “%s” is a %s', (nome, tipo) => expect(tipoDoServidor(nome)).toBe(tipo));
