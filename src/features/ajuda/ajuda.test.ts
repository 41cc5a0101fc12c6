import { type Conta, contaPorEmail } from '@service/base/contas';
import { tecnicoDe } from '@service/base/direitos';
import { responder } from '@service/features/ajuda/consultas';
import { GUIAS } from '@service/features/ajuda/guias';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test } from 'vitest';
import { agrupar, doSiteDeVideos, nomeDaSecao, pesquisar } from './central/regras';
import { abrirBlocos, add, fecharBlocos, mover, muda, remove } from './conteudo/rascunho';
import { type ArtigoDaLista, type Bloco, idDoVideo } from './formatos';

const titulo = (texto: string, nivel?: number): Bloco => ({ tipo: 'titulo', texto, nivel });
const botao = (texto: string): Bloco => ({ tipo: 'botao', texto, destino_tipo: 'tela', destino_valor: 'agenda' });
const paragrafo: Bloco = { tipo: 'paragrafo', texto: 'p' };

test.each([
  ['dQw4w9WgXc_', 'dQw4w9WgXc_'],
  [' https://www.youtube.com/watch?t=3&v=dQw4w9WgXc-&list=x ', 'dQw4w9WgXc-'],
  ['https://youtu.be/dQw4w9WgXcQ?si=1', 'dQw4w9WgXcQ'],
  ['https://youtube.com/shorts/dQw4w9WgXcQ', 'dQw4w9WgXcQ'],
  ['dQw4w9WgXcQ1', null],
  ['../../outra', null],
])('the video in "%s" is %s', (colado, id) => {
  expect(idDoVideo(colado)).toBe(id);
});

test('a player stays on its own site', () => {
  const enderecos = ['https://www.youtube-nocookie.com/embed/x', 'https://youtube.com.mau.br/', 'http://youtube.com/'];
  expect(enderecos.map(doSiteDeVideos)).toEqual([true, false, false]);
});

test('large headings open sections and steps; only the closing buttons stand apart', () => {
  const blocos = [
    paragrafo,
    titulo(' 3) Três'),
    botao('a'),
    titulo('Médio', 3),
    titulo('100. Cem'),
    titulo('4.'),
    paragrafo,
    botao('b'),
    botao('c'),
  ];
  const { secoes, cta } = agrupar(blocos);
  expect(secoes.map((secao) => [nomeDaSecao(secao), secao.blocos.length])).toEqual([
    ['', 1],
    ['Passo 3: Três', 2],
    ['100. Cem', 0],
    ['4.', 1],
  ]);
  expect(cta).toEqual([botao('b'), botao('c')]);
  expect(blocos).toHaveLength(9);
});

test('the search wants every word, in any case and without accents', () => {
  const artigos = ['Como enviar o PDF do orçamento', 'Criar orçamento'].map(
    (texto) => ({ titulo: texto }) as ArtigoDaLista,
  );
  expect(pesquisar(artigos, 'ORCAMENTO PDF')).toEqual(artigos.slice(0, 1));
  expect(pesquisar(artigos, '  ')).toBeNull();
});

test.each(['funcionário', 'convidar técnico', 'pix'])('a guide answers to "%s"', (busca) => {
  const artigos = GUIAS.map((guia, id) => ({ ...guia, id, slug: '', colecao_titulo: '' }) as unknown as ArtigoDaLista);
  expect(pesquisar(artigos, busca)).toHaveLength(1);
});

test('a late upload finds its block after a move, and nothing once it is gone', () => {
  const imagem: Bloco = { tipo: 'imagem', path: '', url: '' };
  const inicio = abrirBlocos([{ tipo: 'secao', titulo: 's', blocos: [imagem] }]);
  const [secao = 0, foto = 0] = [inicio[0]?.chave, inicio[0]?.filhos[0]?.chave];
  const movida = mover(mover(add(inicio, secao, paragrafo), foto, 1), foto, 1);
  expect(fecharBlocos(muda(movida, foto, { path: 'a.jpg' }))).toEqual([
    { tipo: 'secao', titulo: 's', blocos: [paragrafo, { ...imagem, path: 'a.jpg' }] },
  ]);
  expect(fecharBlocos(muda(remove(movida, foto), foto, { path: 'a.jpg' }))).toEqual([
    { tipo: 'secao', titulo: 's', blocos: [paragrafo] },
  ]);
});

describe('the assistant', () => {
  let servico: Servico;
  beforeEach(async () => {
    servico = await abrirServico();
    for (const { id } of servico.armazem.listar(1, 'ia_mensagens')) servico.armazem.excluir(1, 'ia_mensagens', id);
  });

  async function ligar(email?: string) {
    await ligarTelefone(servico.endereco, email);
    const { api } = await import('@/core/session/api');
    const { criarConversa } = await import('./assistente/conversa');
    const historicos: { content: string }[][] = [];
    api.interceptors.request.use((pedido) => {
      if (pedido.url === '/ia/chat') historicos.push(pedido.data.historico);
      return pedido;
    });
    const nova = () => {
      const conversa = criarConversa();
      return { ...conversa, ver: () => conversa.estado.getState().mensagens };
    };
    const reabrir = async () => {
      const conversa = nova();
      await conversa.abrir();
      return conversa;
    };
    return { api, historicos, nova, reabrir };
  }

  test("it tells the day's real agenda; what is beyond it comes back from an operator, and stays out of the history", async () => {
    const marina = await ligar();
    const conversa = await marina.reabrir();
    const { dia } = await import('@service/base/dias');
    servico.armazem.gravar(1, 'agenda_compromissos', { titulo: 'Vistoria no galpão', data: dia(0), hora: '07:15' });
    await conversa.enviar('Agenda de hoje');
    expect(conversa.ver().at(-1)).toMatchObject({
      content: expect.stringContaining('07:15 · Vistoria no galpão'),
      tools: [{ tool: 'consultar_agenda' }],
    });
    await conversa.enviar('Qual o sentido da vida?');

    const chamado = servico.armazem.listar(0, 'ia_tickets').at(-1)?.id;
    const responder = ({ api }: typeof marina) => api.post(`/dev/ia-tickets/${chamado}/responder`, { resposta: '42' });
    await expect(responder(marina)).rejects.toMatchObject({ response: { status: 403 } });
    await responder(await ligar('otto@demo.com.br'));
    const resposta = 'O suporte técnico respondeu sua pergunta "Qual o sentido da vida?":\n\n42';
    const naoLidas = async () => (await marina.api.get('/ia/resumo-conversa')).data.nao_lidas;
    expect(await naoLidas()).toBe(1);
    await conversa.abrir();
    expect([conversa.ver().at(-1)?.content, await naoLidas()]).toEqual([resposta, 0]);

    servico.falhas.preparar({ caminho: '/ia/chat', tipo: 'cair' });
    await conversa.enviar('Perdida');
    expect(conversa.ver().at(-1)).toMatchObject({
      role: 'system',
      content: '❌ Falha de conexão. Verifique sua internet.',
    });
    await conversa.enviar('Contratos vencendo');
    expect(marina.historicos.at(-1)).toHaveLength(4);

    await marina.reabrir();
    servico.falhas.preparar({ caminho: '/ia/mensagens', tipo: 'cair' });
    const depois = await marina.reabrir();
    expect(depois.ver()).toHaveLength(1);
    await depois.abrir(); // the signal is back
    expect(depois.ver().filter(({ content }) => content === resposta)).toHaveLength(1);

    // A service that tells the answer again does not move it behind what was said since.
    const contado = servico.armazem.listar(0, 'ia_tickets').at(-1);
    servico.armazem.gravar(0, 'ia_tickets', { ...contado, entregue: false });
    const antes = conversa.ver();
    await conversa.abrir();
    expect(conversa.ver()).toEqual(antes);
  });

  test('a wish to have something done is not answered as if it had been', () => {
    const conta = contaPorEmail(servico.armazem, 'marina@demo.com.br') as Conta;
    const ferramenta = (dito: string) => responder(servico.armazem, conta, dito)?.tool;
    for (const pedido of [
      ...['Marca um compromisso amanhã às 15h', 'Oi, você pode agendar uma visita?', 'Agenda a visita do João'],
      ...['Por favor, cancele os orçamentos em aberto', 'Emitir recibo', 'Preciso que você mude a visita de hoje'],
    ])
      expect([pedido, ferramenta(pedido)]).toEqual([pedido, 'orientar']);
    for (const pergunta of ['Agenda de amanhã', 'Tenho visita hoje?', 'Me manda a agenda de hoje'])
      expect([pergunta, ferramenta(pergunta)]).toEqual([pergunta, 'consultar_agenda']);
    expect(responder(servico.armazem, conta, 'Cria um orçamento')?.resposta).toMatch(
      /nada foi criado.*Abra Orçamentos/,
    );
  });

  test("a technician's agenda holds no visit of a colleague alone", async () => {
    const { armazem } = servico;
    const conta = contaPorEmail(armazem, 'cicero@demo.com.br') as Conta;
    const eu = tecnicoDe(armazem, conta)?.id ?? 0;
    const { dia } = await import('@service/base/dias');
    for (const [titulo, tecnico_id, auxiliares_json] of [
      ['Minha', eu, '[]'],
      ['Ajudo', eu + 1, `[${eu}]`],
      ['Alheia', eu + 1, '[]'],
    ])
      armazem.gravar(1, 'agenda_visitas', { titulo, tecnico_id, auxiliares_json, data: dia(0) });
    const { resposta } = responder(armazem, conta, 'Agenda de hoje') ?? {};
    expect(['Minha', 'Ajudo', 'Alheia'].filter((titulo) => resposta?.includes(titulo))).toEqual(['Minha', 'Ajudo']);
    expect(responder(armazem, { ...conta, empresa: 99 }, 'Agenda de hoje')?.resposta).toContain('na sua agenda');
  });

  test('a message carries the last 20 turns; a deleted one is gone, and a refused clearing keeps the rest', async () => {
    const { historicos, reabrir } = await ligar();
    for (let n = 1; n <= 26; n++)
      servico.armazem.gravar(1, 'ia_mensagens', { usuario_id: 1, origem: 'usuario', corpo: `m${n}` });
    await (await reabrir()).apagar(String(servico.armazem.listar(1, 'ia_mensagens').at(-1)?.id));
    const conversa = await reabrir();
    await conversa.enviar('Agenda de hoje');
    expect(historicos[0]?.map(({ content }) => content)).toEqual(Array.from({ length: 20 }, (_, n) => `m${n + 6}`));

    servico.falhas.preparar({ caminho: '/limpar', tipo: 'recusar', status: 500 });
    expect([await conversa.limpar(), conversa.ver().length]).toEqual([false, 27]);
  });

  test('answers that cross each other neither double a message nor fill a cleared conversation', async () => {
    const { api, historicos, nova } = await ligar();
    let segurar = '/ia/mensagens';
    let soltar = () => {};
    api.interceptors.request.use(async (pedido) => {
      if (pedido.url === segurar)
        await new Promise<void>((pronto) => {
          soltar = pronto;
        });
      return pedido;
    });
    const conversa = nova();
    const abrindo = conversa.abrir();
    await conversa.enviar('Agenda de hoje');
    soltar();
    await abrindo;
    expect(conversa.ver().map(({ role }) => role)).toEqual(['user', 'assistant']);

    segurar = '/ia/chat';
    const enviando = conversa.enviar('Contratos vencendo');
    await conversa.limpar();
    segurar = '';
    soltar();
    await enviando;
    expect(conversa.ver().map(({ id }) => id)).toEqual(['reset']);
    await conversa.enviar('Agenda de hoje');
    expect(historicos.at(-1)).toEqual([]);
  });
});
