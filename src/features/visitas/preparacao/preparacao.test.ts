import { randomUUID } from 'node:crypto';
import { emailsDe } from '@service/base/correio';
import { EMPRESA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { DocumentoAtendimento } from './tipos';

const compartilharArquivo = vi.hoisted(() => vi.fn());
vi.mock('@/platform/documentos', () => ({ compartilharArquivo }));

const OS = 1;
const TRIAGEM = { sistema: 'cftv', alcance: 'todos', energia: 'sim', contato_presente: 'nao', mensagem: 'Minha' };
let servico: Servico;

async function ligar(email?: string) {
  const fone = await ligarTelefone(servico.endereco, email);
  const app = {
    ...(await import('./snapshot')),
    ...(await import('./envio')),
    ...(await import('./triagem/triagem')),
    ...(await import('./diagnostico/fila')),
    ...(await import('./biblioteca/documentos')),
    ...(await import('./comunicacao/tentativas')),
    ...(await import('./prontidaoAtendimento')),
    ...(await import('@/core/session/api')),
    ...(await import('@/core/sync/espera/pendentes')),
  };
  const { aplicarAtendimentoPull } = app;
  (await import('@/core/sync/ganchos')).preencherGanchos({ aplicarAtendimentoPull });
  await fone.fullSync();
  return { ...fone, ...app };
}

const recebidas = (trecho: string) =>
  servico.armazem
    .listar(EMPRESA_DEMO, 'atendimento_interacoes')
    .filter(({ dados_json }) => String(dados_json).includes(trecho));

beforeEach(async () => {
  servico = await abrirServico();
  compartilharArquivo.mockReset();
});

describe('answers', () => {
  test('made without signal arrive once each, also when the first answers are lost', async () => {
    const fone = await ligar('cicero@demo.com.br');
    const equipamento = await fone.criar('os_equipamentos', { os_id: OS, tipo: 'camera', modelo: 'B1' });
    const testes = [{ chave: 'funcionamento', resultado: 'conforme' }];
    await fone.guardarTriagem(fone.bd, OS, randomUUID(), TRIAGEM);
    await fone.guardarDiagnostico(fone.bd, OS, randomUUID(), equipamento, {
      perfil: 'outro',
      estado: 'em_teste',
      relato: 'Minha',
      testes,
    });
    expect(await fone.getPendingCount()).toBe(3);

    servico.falhas.preparar({ caminho: '/respostas', tipo: 'perder', vezes: 3 });
    for (let vez = 0; vez < 3; vez++) await fone.fullSync();
    expect(recebidas('Minha').map(({ tipo }) => tipo)).toEqual(['triagem', 'diagnostico']);
    expect(await fone.ler('SELECT * FROM atendimento_pendentes')).toEqual([]);
    expect(JSON.stringify(await fone.lerConteudo(fone.bd, OS))).toContain('B1');
  });

  test('whose equipment a colleague removed leave once they are given to another', async () => {
    const fone = await ligar('cicero@demo.com.br');
    const removido = await fone.criar('os_equipamentos', { os_id: OS, modelo: 'Antigo' });
    const novo = await fone.criar('os_equipamentos', { os_id: OS, modelo: 'Novo' });
    await fone.fullSync();
    const uuid = randomUUID();
    const testes = [{ chave: 'funcionamento', resultado: 'conforme' }];
    await fone.guardarDiagnostico(fone.bd, OS, uuid, removido, {
      perfil: 'outro',
      estado: 'em_teste',
      relato: 'Minha',
      testes,
    });
    const antigo = servico.armazem.listar(EMPRESA_DEMO, 'os_equipamentos').find(({ modelo }) => modelo === 'Antigo');
    servico.armazem.excluir(EMPRESA_DEMO, 'os_equipamentos', Number(antigo?.id));
    await fone.fullSync();
    expect(recebidas('Minha')).toEqual([]);

    await fone.transferirDiagnostico(fone.bd, uuid, novo);
    await fone.fullSync();
    expect(recebidas('Minha')).toMatchObject([{ dados_json: expect.stringContaining('"modelo":"Novo"') }]);
    expect(await fone.getPendingCount()).toBe(0);
  });

  test('that were refused do not hold up a later one, and those of an unsent order wait for it', async () => {
    const fone = await ligar();
    const naoEnviada = await fone.inserir(fone.bd, 'os', { numero: 'X' });
    await fone.guardarTriagem(fone.bd, naoEnviada, randomUUID(), TRIAGEM);
    for (let i = 1; i < 20; i++) await fone.guardarTriagem(fone.bd, OS, `recusada-${i}`, TRIAGEM);
    await fone.enviarTriagensPendentes();
    await fone.guardarTriagem(fone.bd, OS, randomUUID(), TRIAGEM);
    await fone.enviarTriagensPendentes();
    expect(await fone.ler('SELECT erro, count(*) AS n FROM atendimento_pendentes GROUP BY erro')).toEqual([
      { erro: null, n: 1 },
      { erro: 'O pedido veio sem a sua chave.', n: 19 },
      { erro: 'Recebida; aguardando atualização.', n: 1 },
    ]);
  });

  test('are not marked for another account, nor without the service’s word', async () => {
    const fone = await ligar();
    await fone.guardarTriagem(fone.bd, OS, randomUUID(), TRIAGEM);
    servico.falhas.preparar({ caminho: '/respostas', tipo: 'recusar', status: 200, corpo: {} });
    await fone.enviarTriagensPendentes();
    const { gravar } = servico.armazem;
    servico.armazem.gravar = (...dados) => {
      const { user, setUser } = fone.estado();
      if (user) setUser({ ...user, id: 99 });
      return gravar(...dados);
    };
    await fone.enviarTriagensPendentes();
    expect(recebidas('Minha')).toHaveLength(1);
    expect(await fone.ler('SELECT recebido, erro FROM atendimento_pendentes')).toEqual([
      { recebido: 0, erro: 'Sem confirmação.' },
    ]);
  });
});

describe('a PDF', () => {
  async function comDocumento(mudancas: Partial<DocumentoAtendimento> = {}) {
    const fone = await ligar();
    const conteudo = await fone.lerConteudo(fone.bd, OS);
    const documento = { ...conteudo.biblioteca_atendimento?.[0], ...mudancas } as DocumentoAtendimento;
    conteudo.biblioteca_atendimento = [documento];
    await fone.bd.runAsync('UPDATE atendimento_cache SET conteudo = ?', [JSON.stringify(conteudo)]);
    const { arquivos } = fone.memoria;
    const opcoes = {
      prefixoBiblioteca: 'file:///documentos/biblioteca/1/1/',
      info: async (uri: string) => arquivos.get(uri)?.length ?? 0,
    };
    const estado = async () => (await fone.prontidaoAtendimento(fone.bd, OS, conteudo, opcoes)).documentos[0]?.estado;
    const pdfs = () => [...arquivos.keys()].filter((uri) => uri.endsWith('.pdf'));
    return { fone, documento, estado, pdfs };
  }

  test('outlives a failing share sheet, replaces its older copy, and opens without a connection', async () => {
    const { fone, documento, estado, pdfs } = await comDocumento();
    const antiga = 'file:///documentos/biblioteca/1/1/antiga.pdf';
    fone.memoria.arquivos.set(antiga, Buffer.from('x'));
    await fone.inserir(fone.bd, 'biblioteca_arquivos', {
      documento_id: documento.id,
      sha256: 'outro',
      uri: antiga,
      bytes: 1,
    });
    expect(await estado()).toBe('baixar');
    compartilharArquivo.mockRejectedValueOnce(new Error('Fechou'));
    await expect(fone.abrirDocumentoOffline(documento)).rejects.toThrow('Fechou');
    expect([await estado(), pdfs().length]).toEqual(['local', 1]);

    servico.falhas.preparar({ caminho: '/pdf', tipo: 'cair' });
    await fone.abrirDocumentoOffline(documento);
    expect(compartilharArquivo).toHaveBeenLastCalledWith(pdfs()[0], 'application/pdf', documento.titulo);
    await fone.limparBibliotecaOffline();
    expect([await estado(), pdfs()]).toEqual(['baixar', []]);
  });

  test.each([
    [{ sha256: 'a'.repeat(64) }, 'O documento mudou. Atualize o atendimento.'],
    [{ bytes: 10_485_760 }, 'Arquivo incompleto.'],
    [{ bytes: 10_485_761, download_url: '/nada' }, 'Arquivo fora do limite de download.'],
    [{ download_url: '/nada' }, 'Não foi possível preparar o documento.'],
    [{ sha256: '../../../banco' }, 'Esta referência abre pelo site'],
    [{ id: -1 }, 'não está mais vinculado'],
  ])('with %j leaves nothing on the phone', async (mudancas, queixa) => {
    const { fone, documento, pdfs } = await comDocumento(mudancas);
    await expect(fone.abrirDocumentoOffline(documento)).rejects.toThrow(queixa);
    expect([pdfs(), await fone.lerCopias(fone.bd), compartilharArquivo.mock.calls]).toEqual([[], [], []]);
  });
});

test('a message is forgotten only when its outcome is certain', async () => {
  const { bd, api, ...fone } = await ligar();
  const { destinatario, destinatario_hash } = (await api.get(`/os/${OS}/preparacao`)).data.comunicacao;
  async function enviar(mensagem: string, para = destinatario_hash) {
    const pedido = await fone.guardarPedidoComunicacao(bd, OS, {
      client_uuid: randomUUID(),
      destinatario_hash: para,
      mensagem,
    });
    const envio = { cliente: api, osId: OS, osServidor: OS, tipo: 'comunicacao', aoEsquecer() {} } as const;
    const desfecho = await fone.enviarPedido(bd, pedido, envio).catch(() => 'falhou');
    return [desfecho, (await fone.lerPedidoComunicacao(bd, OS))?.mensagem];
  }
  expect(await enviar('Para outro', 'outro')).toEqual(['falhou', undefined]);
  for (const falha of [
    { tipo: 'perder' },
    { tipo: 'recusar', status: 403 },
    { tipo: 'recusar', status: 200 },
  ] as const) {
    servico.falhas.preparar({ caminho: '/comunicacao', ...falha });
    expect(await enviar(falha.tipo)).toEqual(['falhou', 'perder']);
  }
  expect(await enviar('Outra')).toEqual(['aceita_transporte', undefined]);
  expect(emailsDe(servico.armazem, destinatario).map(({ texto }) => texto)).toEqual(['perder']);
});

test('a new invitation, or a revocation, closes the client’s page of the one before', async () => {
  const { api } = await ligar();
  const convidar = async (): Promise<string> => (await api.post(`/os/${OS}/preparacao/convite`)).data.url;
  const abre = async (url: string) => (await fetch(url)).ok;
  const primeiro = await convidar();
  const segundo = await convidar();
  expect([await abre(primeiro), await abre(segundo)]).toEqual([false, true]);
  await api.post(`/os/${OS}/preparacao/revogar`, {});
  expect(await abre(segundo)).toBe(false);
});
