import { describe, expect, test } from 'vitest';
import type { Registro } from '@/core/db/linhas';
import { confirmarTudo, type Item, ligarTelefoneSemServico, type TelefoneSemServico } from '../node/telefoneSemServico';

// The company's service promises less than the local one gives. Every answer here is written by hand, and holds only
// what that service is sure to send.

type Caso = [oQue: string, prova: (t: TelefoneSemServico) => Promise<void>];

const provar = (casos: Caso[]) =>
  test.each(casos)('%s', async (_oQue, prova) => prova(await ligarTelefoneSemServico()));

const dados = ({ itens }: { itens: Item[] }) => itens.map(({ data }) => data);

/** Confirms everything, and names the creation of this kind. */
const nomeando = (tabela: string, nome: Registro) => (itens: Item[]) => ({
  ...confirmarTudo(itens),
  id_map: itens
    .filter(({ entity, operation }) => entity === tabela && operation === 'create')
    .map(({ temp_id }) => ({ temp_id, ...nome })),
});

const semResposta = () => {
  throw new TypeError('fetch failed');
};

const VISITA = { origem_tipo: 'os', titulo: 'Reparo', data: '2030-05-02' };

const PARTES_DA_OS: Record<string, Registro> = {
  os_checklist: { item: 'Testar' },
  os_apontamentos: { inicio: '2030-05-02 10:00' },
  os_itens: { descricao: 'Cabo' },
  os_notas: { texto: 'Portão azul' },
  os_tecnicos: { usuario_id: 3 },
  os_equipamentos: { modelo: 'DVR' },
  os_pendencias: { descricao: 'Voltar' },
};

describe('a pull', () => {
  provar([
    ...Object.entries(PARTES_DA_OS).map(
      ([tabela, parte]): Caso => [
        `takes ${tabela} away only by sending the order’s others, and never an edited one`,
        async (t) => {
          const partes = [1, 2, 3].map((id) => ({ id, os_id: 7, ...parte }));
          await t.puxar({ os: [{ id: 7 }], [tabela]: partes });
          await t.mudar(tabela, 2, parte);
          await t.puxar({ os: [{ id: 7 }], os_fotos: [], os_fotos_completas_os_ids: [7], [tabela]: [] });
          expect(await t.ler(`SELECT id FROM ${tabela}`)).toEqual([[1], [2], [3]]);
          await t.puxar({ [tabela]: partes.slice(2) });
          expect(await t.ler(`SELECT id FROM ${tabela} ORDER BY id`)).toEqual([[2], [3]]);
        },
      ],
    ),
    [
      'reads ids in digits as numbers, but for a material’s',
      async (t) => {
        await t.puxar({ clientes: [{ id: 1, nome: 'Iara' }] });
        const novo = await t.criar('clientes', { nome: 'Téo' });
        await t.enviar(([item]) => ({
          synced: [String(item?.queue_id)],
          id_map: [{ entity: 'clientes', temp_id: item?.temp_id, real_id: '2' }],
        }));
        await t.puxar({
          clientes: [
            { id: '1', nome: 'Iara Lopes' },
            { id: '2', nome: 'Téo Reis', cep: '01310100' },
          ],
          os: [{ id: '7', cliente_id: '2' }],
          padroes_catalogo_material: [{ id: '007' }],
        });
        expect(await t.ler('SELECT id, nome, cep FROM clientes ORDER BY id')).toEqual([
          [novo, 'Téo Reis', '01310100'],
          [1, 'Iara Lopes', null],
        ]);
        expect(await t.ler('SELECT id, cliente_id FROM os')).toEqual([[7, novo]]);
        expect(await t.ler('SELECT id FROM padroes_catalogo_material')).toEqual([['007']]);
      },
    ],
    [
      'brings nothing back that says it is deleted',
      async (t) => {
        await t.puxar({ orcamentos: [{ id: 4 }] });
        await t.mudar('orcamentos', 4, { _deleted: 1 });
        await t.enviar();
        await t.puxar({ orcamentos: [4, 5].map((id) => ({ id, _deleted: 1 })) });
        expect(await t.ler('SELECT id, _deleted FROM orcamentos')).toEqual([[4, 1]]);
      },
    ],
    [
      'keeps equipment whose client comes later',
      async (t) => {
        await t.puxar({ equipamentos_instalados: [{ id: 3, id_cliente: 9, modelo: 'DVR' }] });
        await t.puxar({ clientes: [{ id: 9, nome: 'Iara' }] });
        const doCliente = 'SELECT modelo, nome FROM equipamentos_instalados JOIN clientes c ON c.id = id_cliente';
        expect(await t.ler(doCliente)).toEqual([['DVR', 'Iara']]);
      },
    ],
    ...(
      [
        ['an answer that leaves a change open', [() => ({ synced: [] })], 'depois'],
        ['an error of the service', [() => Response.json({}, { status: 500 })], 'depois'],
        ['a request without an answer', [semResposta], 'antes'],
        ['a lost answer and then an error', [semResposta, () => Response.json({}, { status: 500 })], 'antes'],
        ['a lost answer and then one that leaves the change open', [semResposta, () => ({})], 'depois'],
      ] as const
    ).map(
      ([oQue, respostas, desde]): Caso => [
        `${desde === 'antes' ? 'asks for the same window again' : 'moves on'} after ${oQue}`,
        async (t) => {
          await t.puxar({ last_sync: 'antes', os: [{ id: 7 }] });
          await t.criar('os_notas', { os_id: 7, texto: 'Portão azul' });
          for (const resposta of respostas) await t.enviar(resposta);
          await t.puxar({ last_sync: 'depois', os_notas: [{ id: 1, os_id: 7, texto: 'De um colega' }] });
          expect(await t.puxar()).toBe(desde);
          expect(await t.fila()).toHaveLength(1);
        },
      ],
    ),
    [
      'that cannot be stored shows as a failed download',
      async (t) => {
        await t.bd.execAsync(
          "CREATE TRIGGER cheio BEFORE INSERT ON clientes BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END",
        );
        await expect(t.puxar({ clientes: [{ id: 1 }] })).rejects.toThrow('sem espaço');
        expect(t.estado().syncEstado).toMatchObject({
          semConexao: false,
          erroDownload: expect.stringContaining('espaço livre'),
          ultimaSyncOk: null,
        });
      },
    ],
  ]);
});

/** Kinds that the service confirms without naming them: what is made here, and how a pull then brings it. */
const SEM_NOME: [tabela: string, feito: Registro, puxado?: Registro][] = [
  ['agenda_dias_nao_uteis', { data: '2030-12-24', tecnico_id: null }, { data: '2030-12-24T00:00:00Z' }],
  ['os_tecnicos', { os_id: 7, usuario_id: 3 }],
  ['usuarios', { nome: 'Téo', email: 'Teo@exemplo.com' }, { email: 'teo@exemplo.com' }],
  ['pipeline_interacoes', { orcamento_id: 4, tipo: 'whatsapp', descricao: 'Follow-up' }],
  ['catalogo_categorias', { nome: 'Câmeras' }],
  ['contas_bancarias', { apelido: 'Principal', conta: '123-4' }],
  ['orcamento_condicoes_pagamento', { orcamento_id: 4, titulo: 'À vista' }],
];

describe('a record that is confirmed without a name', () => {
  provar([
    ...SEM_NOME.map(
      ([tabela, feito, puxado]): Caso => [
        `shows once in ${tabela}, and its later change waits for the pull that names it`,
        async (t) => {
          await t.puxar({ orcamentos: [{ id: 4 }], os: [{ id: 7 }] });
          const id = await t.criar(tabela, feito);
          if (tabela === 'usuarios')
            await (await import('@/core/sync/envio/senhaPendente')).guardarSenhaPendente(id, 'segredo');
          await t.enviar();
          await t.mudar(tabela, id, feito);
          expect((await t.enviar()).caminhos).toEqual([]);
          await t.puxar({ [tabela]: [{ id: 40, ...feito, ...puxado }] });
          expect(await t.ler(`SELECT count(*) FROM ${tabela}`)).toEqual([[1]]);
          // An account is read, from the list of all, before it is changed.
          const conta = tabela === 'contas_bancarias';
          const { caminhos, itens } = await t.enviar(conta ? () => [{ id: 40, ...feito }] : confirmarTudo);
          if (conta) expect(caminhos).toEqual(['/contas-bancarias', '/contas-bancarias/40']);
          else expect(itens).toMatchObject([{ data: { id: 40 } }]);
          expect(await t.fila()).toEqual([]);
        },
      ],
    ),
    [
      'is told from an older one that looks the same',
      async (t) => {
        const contato = { orcamento_id: 4, tipo: 'whatsapp', descricao: 'Follow-up' };
        await t.puxar({ orcamentos: [{ id: 4 }], pipeline_interacoes: [{ id: 1, ...contato }] });
        const ids = [await t.criar('pipeline_interacoes', contato), await t.criar('pipeline_interacoes', contato)];
        await t.enviar();
        await t.puxar({ pipeline_interacoes: [3, 2, 1].map((id) => ({ id, ...contato })) });
        expect(await t.ler('SELECT id FROM pipeline_interacoes ORDER BY server_id')).toEqual([[1], [ids[0]], [ids[1]]]);
      },
    ],
    [
      'is deleted at the service though its row has gone',
      async (t) => {
        const { excluirLinha } = await import('@/features/agenda/excluirLinha');
        const { removerFilho } = await import('@/features/ordens/linhas');
        await t.puxar({ os: [{ id: 7 }] });
        const folga = { data: '2030-12-24' };
        const integrante = { os_id: 7, usuario_id: 3 };
        const ids = [await t.criar('agenda_dias_nao_uteis', folga), await t.criar('os_tecnicos', integrante)] as const;
        await t.enviar();
        await excluirLinha(t.bd, 'agenda_dias_nao_uteis', ids[0]);
        await removerFilho(t.bd, 'os_tecnicos', ids[1], integrante);
        expect(dados(await t.enviar())).toEqual([]);
        await t.puxar({ agenda_dias_nao_uteis: [{ id: 40, ...folga }], os_tecnicos: [{ id: 41, ...integrante }] });
        expect(dados(await t.enviar())).toMatchObject([{ id: 40 }, { id: 41 }]);
        const vivas = 'SELECT id FROM agenda_dias_nao_uteis WHERE _deleted = 0 UNION SELECT id FROM os_tecnicos';
        expect(await t.ler(vivas)).toEqual([]);
      },
    ],
    [
      'keeps what links to it waiting, also when it was renamed meanwhile',
      async (t) => {
        await t.puxar({ catalogo: [{ id: 5 }] });
        const categoria = await t.criar('catalogo_categorias', { nome: 'Cameras' });
        await t.criar('catalogo_item_categoria', { catalogo_id: 5, categoria_id: categoria });
        await t.mudar('catalogo_categorias', categoria, { nome: 'Câmeras' });
        await t.enviar();
        expect(await t.fila()).toMatchObject([{ falha_permanente: 0 }, { falha_permanente: 0 }]);
        await t.puxar({ catalogo_categorias: [{ id: 40, nome: 'Cameras' }] });
        expect(dados(await t.enviar())).toMatchObject([{ categoria_id: 40 }, { id: 40, nome: 'Câmeras' }]);
        expect(await t.ler('SELECT id, nome FROM catalogo_categorias')).toEqual([[40, 'Câmeras']]);
      },
    ],
    [
      'goes by its local id where the service reads that: a link that is removed, and one that stays',
      async (t) => {
        const item = await t.criar('catalogo', { descricao: 'DVR' });
        const removido = await t.criar('catalogo_item_categoria', { catalogo_id: item, categoria_id: 1 });
        const mantido = await t.criar('catalogo_item_categoria', { catalogo_id: item, categoria_id: 2 });
        await t.enviar(nomeando('catalogo', { entity: 'catalogo', real_id: 5 }));
        await t.mudar('catalogo_item_categoria', removido, { _deleted: 1 });
        expect(dados(await t.enviar())).toEqual([{ vinculo_local_id: removido }]);
        await t.puxar({ catalogo_item_categoria: [{ id: 40, catalogo_id: 5, categoria_id: 2 }] });
        const vivos = 'SELECT id, server_id FROM catalogo_item_categoria WHERE _deleted = 0';
        expect(await t.ler(vivos)).toEqual([[mantido, 40]]);
      },
    ],
  ]);
});

describe('a change leaves as the service reads it', () => {
  provar([
    [
      'a pendency of a visit’s result goes by its visit, after that result',
      async (t) => {
        await t.puxar({ os: [{ id: 7 }] });
        const visita = await t.criar('agenda_visitas', VISITA);
        await t.mudar('agenda_visitas', visita, { resultado_visita_json: '{"resultado":"parcial"}' });
        const pendencia = { os_id: 7, descricao: 'Voltar', agenda_visita_id: visita };
        const id = await t.inserir('os_pendencias', { ...pendencia, _dirty: 1 });
        await t.mudar('os_pendencias', id, { status: 'resolvida' }, { agenda_visita_id: visita, status: 'resolvida' });
        const { itens } = await t.enviar(nomeando('agenda_visitas', { entity: 'agenda_visitas', real_id: 58 }));
        expect(itens.map(({ entity }) => entity)).toEqual(['agenda_visitas', 'agenda_visitas']);
        await t.puxar({ os_pendencias: [{ ...pendencia, id: 9, agenda_visita_id: 58, status: 'aberta' }] });
        expect(await t.ler('SELECT id, server_id, status FROM os_pendencias')).toEqual([[id, 9, 'resolvida']]);
        expect(dados(await t.enviar())).toEqual([{ agenda_visita_id: 58, status: 'resolvida' }]);
      },
    ],
    [
      'an order that only gets another technician goes with its whole appointment',
      async (t) => {
        const dia = { data: '2030-05-02', dia_inteiro: 0 };
        const horario = { ...dia, janela_inicio: '10:00', janela_fim: '11:00', duracao_prevista_min: 60 };
        const marcada = { id: 3, origem_tipo: 'os', origem_id: 7, status: 'agendado', ...horario, tecnico_id: 1 };
        await t.puxar({ os: [{ id: 7 }], agenda_visitas: [marcada] });
        const { agendarOsLocal } = await import('@/features/visitas/agendarOs');
        await agendarOsLocal(t.bd, 7, horario.data, '10:00', 60, 2, 'Téo');
        expect(dados(await t.enviar())).toMatchObject([{ id: 3, ...horario, tecnico_id: 2 }]);
      },
    ],
    [
      'a pendency of a visit’s result needs no name to be resolved',
      async (t) => {
        const resolucao = { agenda_visita_id: 58, status: 'resolvida' };
        const id = await t.inserir('os_pendencias', { os_id: 7, descricao: 'Voltar', agenda_visita_id: 58 });
        await t.mudar('os_pendencias', id, resolucao, resolucao);
        expect(dados(await t.enviar())).toEqual([resolucao]);
      },
    ],
    ...[
      ['orcamento_condicoes_pagamento', 'orcamento_condicao_pagamento'],
      ['orcamento_agendamentos', 'orcamento_agendamentos'],
    ].map(
      ([tabela = '', entity]): Caso => [
        `an edit of new ${tabela} waits for its name`,
        async (t) => {
          await t.puxar({ orcamentos: [{ id: 4 }] });
          await t.mudar(tabela, await t.criar(tabela, { orcamento_id: 4 }), { descricao: 'Outra' });
          expect(dados(await t.enviar(nomeando(tabela, { entity, real_id: 40 })))).toEqual([
            { orcamento_id: 4 },
            { id: 40, descricao: 'Outra' },
          ]);
        },
      ],
    ),
    [
      'a warranty waits for the names of the quote’s items',
      async (t) => {
        await t.puxar({ orcamentos: [{ id: 4 }] });
        const item = await t.criar('orcamento_itens', { orcamento_id: 4 });
        const garantia = await t.inserir('garantias', { id_orcamento: 4, _dirty: 1 });
        await t.enfileirar('garantias', garantia, 'create', { id_orcamento: 4, itens: [{ orcamento_item_id: item }] });
        const enviados = dados(await t.enviar(nomeando('orcamento_itens', { entity: 'orcamento_item', real_id: 40 })));
        expect(enviados.at(-1)).toEqual({ id_orcamento: 4, itens: [{ orcamento_item_id: 40 }] });
      },
    ],
    [
      'a receipt keeps its id beside the service’s',
      async (t) => {
        const { alterarReciboLocal } = await import('@/features/recibos/recibos');
        await t.puxar({ recibos: [{ id: 6, numero: 'REC-0006/2030' }] });
        await alterarReciboLocal(t.bd, 6, { status_recibo: 'recebido' });
        await alterarReciboLocal(t.bd, 6, { _deleted: 1 });
        const nomes = { id: 6, server_id: 6, numero: 'REC-0006/2030' };
        expect(dados(await t.enviar())).toEqual([{ ...nomes, status_recibo: 'recebido' }, nomes]);
      },
    ],
    [
      'a quote’s former clauses go before the new ones come',
      async (t) => {
        const { salvarClausulasNaFila } = await import('@/negocio/orcamentos/clausulas');
        const clausula = { titulo: 'Prazo', texto: '30 dias' };
        await t.puxar({ orcamentos: [{ id: 4 }], orcamento_clausulas: [{ id: 8, orcamento_id: 4, ...clausula }] });
        const renovada = { ...clausula, texto: '45 dias' };
        await salvarClausulasNaFila(t.bd, 4, [renovada]);
        expect((await t.enviar()).itens).toMatchObject([
          { operation: 'delete', data: { id: 8 } },
          { operation: 'create', data: renovada },
        ]);
      },
    ],
  ]);
});

describe('an answer', () => {
  provar([
    ...[() => ({}), () => new Response(null, { status: 204 })].map(
      (resposta, i): Caso => [
        `without ${i ? 'a body' : '`ok`'} settles a payment and a project’s deletion`,
        async (t) => {
          await t.puxar({ pedidos_compra: [{ id: 2 }], projetos_2d: [{ id: 3 }] });
          await t.enfileirar('pedidos_compra', 2, 'update', { acao: 'pagamento', valor: 10 });
          await t.mudar('projetos_2d', 3, { _deleted: 1 });
          expect((await t.enviar(resposta)).caminhos).toEqual(['/projetos/3/delete', '/compras/2/pagamento']);
          expect(await t.fila()).toEqual([]);
        },
      ],
    ),
    ...[{ ok: false, id: 3 }, { ok: true }].map(
      (resposta): Caso => [
        `${JSON.stringify(resposta)} leaves a new project to be sent`,
        async (t) => {
          await t.criar('projetos_2d', { nome: 'Casa' });
          await t.enviar(() => resposta);
          expect(await t.fila()).toMatchObject([{ tentativas: 1 }]);
        },
      ],
    ),
    ...['orcamento_aprovacao_manual', 'os'].map(
      (entity): Caso => [
        `that names ${entity} settles an approval`,
        async (t) => {
          await t.puxar({ orcamentos: [{ id: 4, numero: 'ORC-4' }] });
          await t.enfileirar('orcamento_aprovacao_manual', 4, 'create', { id_orcamento: 4 });
          await t.enviar(nomeando('orcamento_aprovacao_manual', { entity, real_id: 40, numero: 'OS-1' }));
          expect(await t.fila()).toEqual([]);
          expect(await t.ler('SELECT server_id, numero FROM orcamentos')).toEqual([[4, 'ORC-4']]);
        },
      ],
    ),
    [
      'that refuses a new colleague does not hold back the approval of a quote that is to be his',
      async (t) => {
        await t.puxar({ orcamentos: [{ id: 4 }] });
        const colega = await t.criar('usuarios', { nome: 'Téo', email: 'teo@exemplo.com' });
        await (await import('@/core/sync/envio/senhaPendente')).guardarSenhaPendente(colega, 'segredo');
        await t.enviar((itens) => ({ erros: itens.map(({ queue_id }) => ({ queue_id, erro: 'Limite do plano' })) }));
        await t.mudar('orcamentos', 4, { usuario_criador_id: colega });
        await t.enfileirar('orcamento_aprovacao_manual', 4, 'create', { id_orcamento: 4 });
        const { itens } = await t.enviar(confirmarTudo);
        expect(itens).toMatchObject([{ entity: 'orcamento_aprovacao_manual' }]);
      },
    ],
    [
      'that names a new colleague names her to the clients whom she serves',
      async (t) => {
        await t.puxar({ clientes: [{ id: 1, nome: 'Iara' }] });
        const colega = await t.criar('usuarios', { nome: 'Téo', email: 'teo@exemplo.com' });
        await (await import('@/core/sync/envio/senhaPendente')).guardarSenhaPendente(colega, 'segredo');
        await t.mudar('clientes', 1, { vendedor_id: colega });
        const { itens } = await t.enviar(nomeando('usuarios', { entity: 'usuarios', real_id: 40 }));
        expect(itens.at(-1)?.data).toMatchObject({ vendedor_id: 40 });
        expect(await t.ler('SELECT vendedor_id FROM clientes')).toEqual([[40]]);
      },
    ],
    [
      'that comes late keeps the visit to which somebody drives by its copy',
      async (t) => {
        await t.puxar({ os: [{ id: 7 }] });
        const visita = await t.criar('agenda_visitas', VISITA);
        await t.enviar(semResposta);
        await t.puxar({ agenda_visitas: [{ id: 58, ...VISITA }] });
        await t.inserir('os_apontamentos', { os_id: 7, inicio: '2030-05-02 10:00', visita_id: 58 });
        await t.enviar(nomeando('agenda_visitas', { entity: 'agenda_visitas', real_id: 58 }));
        expect(await t.ler('SELECT id FROM agenda_visitas')).toEqual([[visita]]);
        expect(await t.ler('SELECT visita_id FROM os_apontamentos')).toEqual([[visita]]);
      },
    ],
    ...(
      [
        ['recibos', 'recibo_pagamentos', 'recibo_id', { valor: 100 }],
        ['pedidos_compra', 'pedido_compra_itens', 'id_pedido', { nome: 'Cabo' }],
      ] as const
    ).map(
      ([tabela, partes, pai, linha]): Caso => [
        `that comes late leaves ${partes} once, though a copy of their record has brought them too`,
        async (t) => {
          const id = await t.criar(tabela, { numero: '7' });
          await t.inserir(partes, { [pai]: id, ...linha });
          await t.enviar(semResposta);
          await t.puxar({ [tabela]: [{ id: 40 }], [partes]: [{ id: 90, [pai]: 40, ...linha }] });
          expect(await t.ler(`SELECT count(*) FROM ${partes}`)).toEqual([[2]]);
          const nomear = nomeando(tabela, { entity: tabela, real_id: 40 });
          await t.enviar((itens) => ({ ok: true, id: 40, ...nomear(itens) }));
          expect(await t.ler(`SELECT ${pai} FROM ${partes}`)).toEqual([[id]]);
        },
      ],
    ),
    [
      'that comes late keeps what was typed at a copy and not saved yet',
      async (t) => {
        const { configSet } = await import('@/core/db/config');
        const { lerRascunho } = await import('@/negocio/ordens/rascunho');
        const { guardarEdicaoRoteiro, lerEdicaoRoteiro } = await import(
          '@/features/visitas/preparacao/roteiros/edicao'
        );
        const os = await t.criar('os', { titulo: 'Alarme' });
        await t.enviar(semResposta);
        await t.puxar({ os: [{ id: 90, titulo: 'Alarme' }] });
        await configSet(t.bd, (await lerRascunho(t.bd, 'fechamento', 90)).chave, '{"obs":"Falta o relé"}');
        const roteiro = { client_uuid: 'r', conteudo: { titulo: 'Testar o relé' } } as never;
        await guardarEdicaoRoteiro(t.bd, 90, roteiro);
        await t.enviar(nomeando('os', { entity: 'os', real_id: 90 }));
        expect(await t.ler('SELECT id FROM os')).toEqual([[os]]);
        expect((await lerRascunho(t.bd, 'fechamento', os)).guardado).toEqual({ obs: 'Falta o relé' });
        expect(await lerEdicaoRoteiro(t.bd, os)).toEqual(roteiro);
      },
    ],
    [
      'names a quote’s lines under any `temp_id`, and only by entries that are about lines',
      async (t) => {
        const orcamento = await t.criar('orcamentos', { numero: 'RASCUNHO-1' });
        const item = await t.inserir('orcamento_itens', { orcamento_id: orcamento, _dirty: 1 });
        await t.enfileirar('orcamentos', orcamento, 'update', { id: orcamento, itens: [{ local_id: item }] });
        const filho = (entity: string, real_id: number) => [{ entity, local_id: item, real_id }];
        await t.enviar((itens) => ({
          ...confirmarTudo(itens),
          id_map: [
            { entity: 'os', temp_id: itens[0]?.temp_id, real_id: 77 },
            { entity: 'orcamento', temp_id: itens[0]?.temp_id, real_id: 4, filhos: filho('orcamento_pacote', 99) },
            { entity: 'orcamento', temp_id: 'outro', real_id: 5, filhos: filho('orcamento_item_direto', 40) },
          ],
        }));
        await t.puxar({ orcamentos: [{ id: 4 }], orcamento_itens: [{ id: 40, orcamento_id: 4 }] });
        expect(await t.ler('SELECT id, server_id FROM orcamentos')).toEqual([[orcamento, 4]]);
        expect(await t.ler('SELECT id, server_id, _dirty FROM orcamento_itens')).toEqual([[item, 40, 0]]);
      },
    ],
    [
      'with a conflict in a field that the edit does not carry can be settled',
      async (t) => {
        const { lerConflitoOs, prepararResolucaoEdicao } = await import('@/core/sync/espera/conflitos');
        await t.puxar({ clientes: [{ id: 1, nome: 'Iara' }] });
        await t.mudar('clientes', 1, { nome: 'Iara L.' }, { nome: 'Iara L.', _base: { nome: 'Iara' } });
        const campos = { email: { nome: 'E-mail', base: null, local: null, atual: 'iara@exemplo.com' } };
        const os_conflito = { codigo: 'edicao_conflito', entidade: 'clientes', message: 'Mudou.', campos };
        await t.enviar((itens) => ({ erros: itens.map(({ queue_id }) => ({ queue_id, os_conflito })) }));
        const [{ id, erro_msg } = {}] = await t.fila();
        const conflito = lerConflitoOs(String(erro_msg));
        if (conflito) await prepararResolucaoEdicao(t.bd, Number(id), conflito, { email: 'servidor' });
        expect(dados(await t.enviar())).toMatchObject([{ nome: 'Iara L.' }]);
        expect(await t.ler('SELECT email FROM clientes')).toEqual([['iara@exemplo.com']]);
      },
    ],
    [
      'that refuses work on an order keeps a signed one closed, and leaves a conflict in unknown fields to the user',
      async (t) => {
        const { aplicarStatus } = await import('@/features/ordens/situacao');
        await t.puxar({ os: [{ id: 7, status: 'aberta' }] });
        const recusar = (campos: Registro) => (itens: Item[]) => ({
          erros: itens.map(({ queue_id }) => ({ queue_id, os_conflito: { codigo: 'os_conflito', campos } })),
        });
        await aplicarStatus(t.bd, 7, 'em_andamento');
        await t.enviar(recusar({ status: { base: 'aberta', atual: 'concluida' } }));
        await aplicarStatus(t.bd, 7, 'pausada');
        const outro = { base: null, atual: '2030-05-02' };
        const envio = await t.enviar(recusar({ status: { base: 'aberta', atual: 'agendada' }, prazo: outro }));
        expect(dados(envio)).toEqual([{ id: 7, status: 'pausada', _os_base: { status: 'aberta' } }]);
        expect(await t.fila()).toMatchObject([{ falha_permanente: 1 }]);
      },
    ],
  ]);
});
