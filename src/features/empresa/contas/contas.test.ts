import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import { abrirFormulario, type DadosDaConta } from './regras';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

async function ligar() {
  const t = await ligarTelefone(servico.endereco);
  const contas = await import('./contas');
  const rede = await import('@/platform/rede');
  await contas.atualizarContas();
  const chaves = async () => (await contas.dbListContas(t.bd)).map((c) => c.chave_pix + (c.padrao ? '*' : '')).sort();
  const editarConta = (id: number, dados: DadosDaConta) => contas.editarConta(id, dados, pix(''));
  return {
    ...t,
    ...contas,
    editarConta,
    editarCom: contas.editarConta,
    rede,
    chaves,
    fila: () => t.ler('SELECT operacao FROM sync_queue'),
  };
}

const pix = (chave_pix: string, padrao = false) => abrirFormulario({ chave_pix, padrao });
const falhar = (tipo: 'cair' | 'perder') => servico.falhas.preparar({ caminho: '/contas-bancarias', tipo });
const noServico = () =>
  servico.armazem
    .listar(1, 'contas_bancarias')
    .map((c) => c.chave_pix + (c.padrao ? '*' : ''))
    .sort();
const DEMO = 'contato@demo.com.br';

test('a key changed offline and again online stays the second one, also on a colleague’s phone', async () => {
  const colega = await ligar();
  await colega.criarConta(pix('outra'));
  const t = await ligar();
  falhar('cair');
  await t.editarConta(1, pix('primeira', true));
  await t.atualizarContas();
  expect(await t.chaves()).toEqual(['outra', 'primeira*']);
  await t.editarConta(1, pix('segunda', true));
  await t.fullSync();
  await colega.fullSync();
  for (const lista of [noServico(), await t.chaves(), await colega.chaves()])
    expect(lista).toEqual(['outra', 'segunda*']);
});

test('two edits of an account wait as one, and leave what a colleague changes meanwhile', async () => {
  const t = await ligar();
  const colega = await ligar();
  const aoAbrir = abrirFormulario((await t.dbListContas(t.bd))[0] ?? {});
  const mudar = (quem: typeof t, mudanca: Partial<DadosDaConta>) =>
    quem.editarCom(1, { ...aoAbrir, ...mudanca }, aoAbrir);
  falhar('cair');
  await mudar(t, { agencia: '4321' });
  falhar('cair');
  await mudar(t, { apelido: 'Principal' });
  await mudar(colega, { chave_pix: 'nova' });
  await t.push();
  const esperada = { agencia: '4321', apelido: 'Principal', chave_pix: 'nova' };
  expect(servico.armazem.ler(1, 'contas_bancarias', 1)).toMatchObject({ ...esperada, banco_nome: aoAbrir.banco_nome });
});

test('a save waits for the push that is carrying an older key', async () => {
  const t = await ligar();
  falhar('cair');
  await t.editarConta(1, pix('antiga'));
  servico.falhas.preparar({ caminho: '/contas-bancarias', tipo: 'demorar', ms: 300 });
  await t.bd.runAsync('UPDATE sync_queue SET enviado = 0');
  const envio = t.push();
  await vi.waitFor(async () => expect(await t.ler('SELECT 1 FROM sync_queue WHERE enviado')).toHaveLength(1));
  await Promise.all([t.editarConta(1, pix('nova')), envio]);
  expect(noServico()).toEqual(['nova*']);
});

test('a default chosen offline does not undo a later choice', async () => {
  const t = await ligar();
  await t.criarConta(pix('b'));
  falhar('cair');
  await t.editarConta(2, pix('b2', true));
  await t.definirPadrao(1);
  await t.fullSync();
  for (const lista of [noServico(), await t.chaves()]) expect(lista).toEqual(['b2', `${DEMO}*`]);
  expect(await t.ler('SELECT id FROM contas_bancarias WHERE _dirty')).toEqual([]);
});

test.each(['cair', 'perder'] as const)(
  'an account made offline (%s) is made once, and its quote and open form follow it',
  async (tipo) => {
    // A service that knows no keys of creations.
    servico.armazem.umaVez = (_empresa, _chave, tarefa) => tarefa();
    const t = await ligar();
    falhar(tipo);
    await t.criarConta(pix('a'));
    await t.editarConta(-1, pix('b'));
    await t.inserir(t.bd, 'orcamentos', { numero: 'R', conta_bancaria_id: -1 });
    await t.atualizarContas();
    await t.push();
    expect(noServico()).toEqual(['b', `${DEMO}*`]);
    await t.editarConta(-1, pix('c'));
    expect(await t.chaves()).toEqual(['c', `${DEMO}*`]);
    expect(await t.ler('SELECT chave_pix FROM orcamentos JOIN contas_bancarias c ON c.id = conta_bancaria_id')).toEqual(
      [{ chave_pix: 'c' }],
    );
  },
);

test('an account whose answer got lost waits while the service does not tell which accounts there are', async () => {
  servico.armazem.umaVez = (_empresa, _chave, tarefa) => tarefa();
  const t = await ligar();
  falhar('perder');
  await t.criarConta(pix('a'));
  servico.falhas.preparar({ caminho: '/contas-bancarias', tipo: 'recusar', status: 200, corpo: null });
  await t.push();
  expect(await t.fila()).toHaveLength(1);
  await t.push();
  expect([noServico(), await t.fila()]).toEqual([['a', `${DEMO}*`], []]);
});

test('without a network, edits join the waiting creation and a deletion withdraws it', async () => {
  const t = await ligar();
  vi.spyOn(t.rede, 'semRede').mockResolvedValue(true);
  servico.falhas.preparar({ caminho: '/contas-bancarias', tipo: 'cair', vezes: 9 });
  await t.criarConta(pix('a'));
  await t.push();
  await t.editarConta(-1, pix('b'));
  expect(await t.ler("SELECT payload ->> 'chave_pix' AS chave FROM sync_queue")).toEqual([{ chave: 'b' }]);
  await t.excluirConta(-1);
  expect(await t.fila()).toEqual([]);
  expect(await t.chaves()).toEqual([`${DEMO}*`]);
});

test('a refusal, and any failure during a simulated login, is reported and changes nothing', async () => {
  const t = await ligar();
  servico.falhas.preparar({ caminho: '/contas-bancarias', tipo: 'recusar', status: 422, corpo: {} });
  await expect(t.criarConta(pix('a', true))).rejects.toThrow('422');
  t.estado().setSimulandoEmpresa('Outra');
  falhar('cair');
  await expect(t.excluirConta(1)).rejects.toThrow('Sem conexão');
  expect(await t.chaves()).toEqual([`${DEMO}*`]);
  expect(await t.fila()).toEqual([]);
});

test('signing out while a save hangs leaves nothing for the next account', async () => {
  const t = await ligar();
  servico.falhas.preparar({ caminho: '/contas-bancarias', tipo: 'demorar', ms: 1000 });
  const salvar = t.criarConta(pix('a')).catch((erro: Error) => erro.message);
  await new Promise((seguir) => setTimeout(seguir, 50));
  await t.encerrarSessao({ apagarDados: true, avisarServidor: false });
  expect(await salvar).toBe('SESSAO_ENCERRADA');
  expect([await t.fila(), await t.chaves()]).toEqual([[], []]);
});

test('the refresh removes what the service has lost, and brings back no waiting deletion', async () => {
  const t = await ligar();
  await t.criarConta(pix('b'));
  falhar('cair');
  await t.excluirConta(2);
  servico.armazem.excluir(1, 'contas_bancarias', 1);
  await t.atualizarContas();
  expect(await t.chaves()).toEqual([]);
});

test('a new account still goes after the change before it was given up', async () => {
  const t = await ligar();
  const { descartarFalhaPermanente } = await import('@/core/sync/espera/descartar');
  falhar('cair');
  await t.editarConta(1, pix('outra'));
  falhar('cair');
  await t.criarConta(pix('a'));
  await descartarFalhaPermanente(t.bd, 1);
  await t.push();
  expect(noServico()).toEqual(['a', `${DEMO}*`]);
});
