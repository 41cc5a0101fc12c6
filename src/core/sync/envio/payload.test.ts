import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeAll, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, type Operacao } from '@/core/db/fila';
import { inserir, type Registro } from '@/core/db/linhas';
import { resolverPayload } from './payload';

const CONHECIDO = -3;
const NOVO = -4;
const ANTIGO = 9;
const RECUSADO = -6;
const OS = 1_000_000_000_000;

let bd: Banco;
/** Each table has a record that the service knows as 120, and one whose creation waits. */
beforeAll(async () => {
  bd = await novoBanco();
  for (const tabela of ['clientes', 'catalogo', 'kits', 'orcamentos', 'orcamento_pacotes', 'agenda_visitas']) {
    const obrigatorias = tabela === 'agenda_visitas' ? { origem_tipo: 'os', titulo: 'V', data: '2030-01-01' } : {};
    await inserir(bd, tabela, { id: CONHECIDO, server_id: 120, ...obrigatorias });
    await inserir(bd, tabela, { id: NOVO, ...obrigatorias });
    await enqueueSync(bd, tabela, NOVO, 'create', {});
  }
  await inserir(bd, 'clientes', { id: ANTIGO });
  await inserir(bd, 'clientes', { id: RECUSADO });
  await enqueueSync(bd, 'clientes', RECUSADO, 'create', {});
  await bd.runAsync('UPDATE sync_queue SET falha_permanente = 1 WHERE entidade_id = ?', [RECUSADO]);
  await inserir(bd, 'os', { id: OS });
  await inserir(bd, 'os_checklist', { id: OS, os_id: OS });
  await enqueueSync(bd, 'os', OS, 'create', {});
  await enqueueSync(bd, 'os_checklist', OS, 'create', {});
  await inserir(bd, 'os', { id: 7, server_id: 70 });
  await inserir(bd, 'os_checklist', { id: 8, os_id: 7 });
  await enqueueSync(bd, 'os_checklist', 8, 'create', {});
  await inserir(bd, 'orcamento_itens', { id: -1, orcamento_id: CONHECIDO, catalogo_id: CONHECIDO });
  await inserir(bd, 'orcamento_itens', { id: -2, orcamento_id: NOVO });
  await enqueueSync(bd, 'orcamentos', NOVO, 'update', { itens: [{ local_id: -2 }] });
  await inserir(bd, 'recibos', { id: 5, numero: 'REC-0009/2026' });
  await enqueueSync(bd, 'recibos', 5, 'create', {});
});

test('what names a record that was deleted before its creation left is set aside', async () => {
  const categoria_id = await inserir(bd, 'catalogo_categorias', { nome: 'Câmeras', _deleted: 1 });
  const payload = JSON.stringify({ categoria_id });
  const entrada = {
    id: 999,
    entidade: 'catalogo_item_categoria',
    entidade_id: -9,
    operacao: 'create',
    payload,
  } as const;
  await expect(resolverPayload({ tx: bd, esperando: new Set() }, entrada)).rejects.toThrow('descartado');
});

const ESPERA = null;

test.each<[string, string, number, Operacao, Registro, Registro | null]>([
  ['a client', 'clientes', CONHECIDO, 'update', { nome: 'A' }, { id: 120, server_id: 120, nome: 'A' }],
  ['a new client', 'clientes', NOVO, 'update', { nome: 'A' }, { id_local: true, nome: 'A' }],
  ['a client of an older app', 'clientes', ANTIGO, 'delete', {}, { id: 9, server_id: 9 }],
  ['a refused client', 'clientes', RECUSADO, 'update', { nome: 'A' }, ESPERA],

  ['an order for a client', 'os', 1, 'create', { cliente_id: CONHECIDO }, { cliente_id: 120 }],
  ['for a new client', 'os', 1, 'create', { cliente_id: NOVO }, { cliente_id: NOVO, cliente_local_id: NOVO }],
  ['for a refused client', 'os', 1, 'create', { cliente_id: RECUSADO }, ESPERA],
  ['for nobody', 'os', 1, 'create', { cliente_id: null }, { cliente_id: null }],
  ['a line of an order', 'os_checklist', 8, 'create', { os_id: 7 }, { os_id: 70 }],
  ['a line of a new order', 'os_checklist', OS, 'create', { os_id: OS }, ESPERA],
  ['a change of a new line', 'os_checklist', 8, 'update', { item: 'A' }, { id_filho_local: 8, item: 'A' }],

  [
    'a quote’s item with its parts',
    'orcamento_itens',
    -1,
    'create',
    { id_orcamento: NOVO, pacote_id: NOVO, composicao: [{ id_item_catalogo: NOVO }, { id_item_catalogo: CONHECIDO }] },
    {
      id_orcamento: 120, // where the row is now
      pacote_id: null,
      pacote_local_id: NOVO,
      composicao: [
        { id_item_catalogo: null, catalogo_local_id: NOVO },
        { id_item_catalogo: 120, catalogo_server_id: 120 },
      ],
    },
  ],
  ['a change of a new item', 'orcamento_itens', -2, 'update', { id: -2, ordem: 2 }, ESPERA],
  ['a line of a new kit', 'kit_itens', -9, 'create', { kit_id: NOVO }, { kit_id: null, kit_local_id: NOVO }],
  ['a receipt for a new quote', 'recibos', -9, 'create', { id_orcamento: NOVO }, { orcamento_local_id: NOVO }],
  ['an appointment for a new quote', 'agenda_compromissos', -9, 'create', { orcamento_id: NOVO }, ESPERA],
  [
    'a contact about a quote',
    'pipeline_interacoes',
    -9,
    'create',
    { orcamento_id: CONHECIDO, orcamento_server_id: CONHECIDO },
    { orcamento_id: 120, orcamento_server_id: 120 },
  ],
  ['a new quote’s settings', 'orcamento_config', NOVO, 'update', { orcamento_id: NOVO }, { orcamento_id: NOVO }],

  ['a visit’s origin', 'agenda_visitas', -9, 'create', { origem_os_local_id: 7 }, { origem_id: 70 }],
  [
    'a return visit',
    'agenda_visitas',
    -9,
    'create',
    { retorno_de_visita_id: CONHECIDO },
    { retorno_de_visita_id: 120 },
  ],
  ['a change of a new visit', 'agenda_visitas', NOVO, 'update', { status: 'ok' }, ESPERA],
  ['a receipt', 'recibos', 5, 'update', { numero: 'REC-PROV-1' }, { id: 5, numero: 'REC-0009/2026' }],
  [
    'the values before an edit',
    'os',
    7,
    'update',
    { cliente_id: CONHECIDO, _os_base: { cliente_id: CONHECIDO, titulo: 'A' } },
    { id: 70, cliente_id: 120, _os_base: { cliente_id: 120, titulo: 'A' } },
  ],
])(
  '%s goes out with the service’s ids or a marker, or waits',
  async (_o_que, entidade, id, operacao, dados, enviado) => {
    const entrada = { id: 999, entidade, entidade_id: id, operacao, payload: JSON.stringify(dados) };
    expect(await resolverPayload({ tx: bd, esperando: new Set() }, entrada)).toEqual(enviado);
  },
);
