import { semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import { ligarTelefone, type Telefone } from '@tests/node/telefone';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';

let servico: Servico;
let telefone: Telefone;
let abrirNotificacao: typeof import('./abrir').abrirNotificacao;
beforeAll(async () => {
  servico = await criarServico({ semear: semearDemo });
  telefone = await ligarTelefone(servico.endereco);
  ({ abrirNotificacao } = await import('./abrir'));
});
afterAll(() => servico.fechar());

/** Where a tap leads. */
async function tocar(dados: Record<string, unknown>) {
  const navigate = vi.fn();
  await abrirNotificacao({ navigate }, dados);
  return navigate.mock.calls[0];
}

const ultimo = (tabela: string) => servico.armazem.listar(1, tabela).at(-1)?.id;

test('a quote and an order made on this phone open by the ids they have here', async () => {
  const orcamento = await telefone.criar('orcamentos', { numero: 'RASCUNHO-1', status: 'rascunho' });
  const os = await telefone.criar('os', { numero: 'OS-LOCAL-1', titulo: 'Instalar', status: 'aberta' });
  await telefone.fullSync();
  expect(orcamento).not.toBe(ultimo('orcamentos'));
  expect(await tocar({ tipo: 'orcamento_aprovado', orcamento_id: ultimo('orcamentos') })).toEqual([
    'Orcamentos',
    { screen: 'OrcamentoDetail', params: { id: orcamento } },
  ]);
  expect(await tocar({ tipo: 'os_status', os_id: String(ultimo('os')) })).toEqual([
    'OS',
    { screen: 'OSDetail', params: { id: os } },
  ]);
});

test('an order that has just been assigned is fetched first; one that is gone opens nothing', async () => {
  const { id } = servico.armazem.gravar(1, 'os', { numero: 'OS-NOVA', status: 'aberta' });
  const [rota, destino] = (await tocar({ tipo: 'os_atribuida', os_id: id })) ?? [];
  const [linha] = await telefone.ler(`SELECT id FROM os WHERE server_id = ${id}`);
  expect(rota).toBe('OS');
  expect(destino.params).toEqual(linha);
  expect(await tocar({ tipo: 'os_atribuida', os_id: 999_999 })).toBeUndefined();
});

test.each([
  ['/rede/post/15', { screen: 'FeedPostDetail', params: { postId: 15 }, initial: false }],
  ['/rede/perfil/7', { screen: 'PerfilUsuario', params: { userId: 7 }, initial: false }],
  ['/mensagens?abrir=4', { screen: 'ChatList', initial: false }],
  ['/rede/post/abc', { screen: 'FeedList', pop: true }],
  ['/mensagens', undefined],
  ['https://outro.example/rede/post/15', undefined],
])('the address %s', async (url, destino) => {
  expect(await tocar({ tipo: 'os_status', url })).toEqual(destino && ['Feed', destino]);
});

test('with nobody signed in a tap opens nothing', async () => {
  await telefone.encerrarSessao({ apagarDados: false, avisarServidor: false });
  expect(await tocar({ url: '/rede/post/15' })).toBeUndefined();
});
