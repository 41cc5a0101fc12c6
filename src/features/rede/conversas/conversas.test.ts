import { conversaEntre, guardarMensagem } from '@service/features/rede/chat';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test } from 'vitest';
import { formatBytes } from './formatos';

test('sizes of attachments', () => {
  expect([0, 1023, 1024, 1536, 1_048_575, 1_048_576].map(formatBytes)).toEqual([
    '',
    '1023 B',
    '1 KB',
    '2 KB',
    '1024 KB',
    '1.0 MB',
  ]);
});

describe('with the service', () => {
  let servico: Servico;
  beforeEach(async () => {
    servico = await abrirServico();
  });

  async function ligar(nome: string) {
    await ligarTelefone(servico.endereco, `${nome}@demo.com.br`);
    const { api } = await import('@/core/session/api');
    return { api, ...(await import('./chat')), ...(await import('./caixaDeEntrada')) };
  }

  test('the inbox has the assistant on top, also when filtered, then the most recent', async () => {
    const { montarEntradas, filtrarEntradas } = await ligar('marina');
    const conversa = (conversa_id: number, outro_nome: string, ultima_em: string | null) => ({
      conversa_id,
      outro_nome,
      ultima_em,
      outro_empresa: conversa_id === 1 ? 'Elétrica Sul' : null,
      outro_foto_url: null,
      ultima_mensagem: null,
      nao_lidas: 0,
    });
    const conversas = [
      conversa(1, 'Ana', null),
      conversa(2, 'Bia', '2025-03-05T12:00:00Z'),
      conversa(3, 'Caio', '2025-03-05T10:00:00-03:00'),
    ];
    const nomes = (filtro: string, arquivada = false) =>
      filtrarEntradas(montarEntradas(conversas, { existe: true, arquivada }), filtro).map(({ nome }) => nome);
    expect(nomes('')).toEqual(['IVRENA', 'Caio', 'Bia', 'Ana']);
    expect(nomes(' ELÉT ')).toEqual(['IVRENA', 'Ana']);
    expect(nomes('elet', true)).toEqual(['Ana']);
  });

  test('an inbox that could not be loaded is not an empty one', async () => {
    const { buscarEntradas } = await ligar('rafael');
    servico.falhas.preparar({ caminho: '/chat/conversas', tipo: 'recusar', status: 500 });
    await expect(buscarEntradas()).rejects.toThrow();
  });

  test('two people write, quote and delete; nobody else reads it, and a block ends it', async () => {
    const marina = await ligar('marina');
    const id: number = (await marina.api.post('/chat/2/abrir')).data.conversa_id;
    const pergunta = await marina.enviarTexto(id, 'Fechou o orçamento?', null);

    const rafael = await ligar('rafael');
    const sino = async () =>
      (await rafael.api.get('/sync')).data.notificacoes
        .filter(({ tipo }: { tipo: string }) => tipo === 'rede_mensagem')
        .map(({ corpo, lida }: { corpo: string; lida: number }) => [corpo, lida]);
    expect(await sino()).toEqual([['Fechou o orçamento?', 0]]);
    expect(await rafael.buscarEntradas()).toMatchObject([{ preview: 'Fechou o orçamento?', naoLidas: 1 }]);
    await rafael.buscarMensagens(id);
    const resposta = await rafael.enviarTexto(id, 'Fechei', pergunta.id);
    expect(resposta.resposta).toEqual({ id: pergunta.id, minha: false, trecho: 'Fechou o orçamento?' });
    await expect(rafael.apagarMensagem(pergunta.id)).rejects.toThrow();

    expect(await sino()).toEqual([['Fechou o orçamento?', 1]]);
    await marina.apagarMensagem(pergunta.id);
    expect(await sino()).toEqual([['Mensagem apagada', 1]]);
    expect((await marina.buscarMensagens(id)).itens).toMatchObject([
      { minha: false, corpo: 'Fechei', resposta: { minha: true, trecho: 'Mensagem apagada' } },
      { minha: true, lida: true, excluida: true, corpo: null },
    ]);
    expect(await marina.buscarNaConversa(id, 'FECH')).toMatchObject([{ id: resposta.id }]);

    await expect((await ligar('cicero')).buscarMensagens(id)).rejects.toThrow();
    await marina.api.post('/rede/bloqueios/2');
    await expect(rafael.enviarTexto(id, 'Oi?', null)).rejects.toThrow();
  });

  test('an open conversation takes in what came meanwhile, in order and without a gap', async () => {
    const conversa_id = conversaEntre(servico.armazem, 1, 2);
    const chegar = (autor_id: number, quantas = 1) =>
      Array.from({ length: quantas }, () => guardarMensagem(servico.armazem, { conversa_id, autor_id }).id).at(-1) ?? 0;
    const primeira = chegar(2, 70) - 69;
    const { buscarMensagens, buscarNovas, juntarNovas, enviarTexto } = await ligar('marina');
    const { itens } = await buscarMensagens(conversa_id);
    chegar(2, 40);
    let lidas = [await enviarTexto(conversa_id, 'Oi', null), ...itens];
    const novas = await buscarNovas(conversa_id, lidas);
    // Both ends grow before the answer is there.
    const minha = await enviarTexto(conversa_id, 'Alô?', null);
    lidas = [minha, ...lidas, ...(await buscarMensagens(conversa_id, itens.at(-1)?.id)).itens];
    expect(juntarNovas(lidas, novas).map(({ id }) => id)).toEqual(
      Array.from({ length: 102 }, (_, n) => minha.id - n).filter((id) => id >= primeira),
    );
    expect(juntarNovas(lidas, [])).toEqual(lidas);
  });

  test('older pages hold each message once, and end', async () => {
    const conversa_id = conversaEntre(servico.armazem, 1, 2);
    const ids = Array.from({ length: 45 }, () => guardarMensagem(servico.armazem, { conversa_id, autor_id: 2 }).id);
    const { buscarMensagens } = await ligar('marina');
    const novas = await buscarMensagens(conversa_id);
    const antigas = await buscarMensagens(conversa_id, novas.proxima);
    expect([...novas.itens, ...antigas.itens].map(({ id }) => id)).toEqual(ids.reverse());
    expect(antigas.proxima).toBeUndefined();
  });
});
