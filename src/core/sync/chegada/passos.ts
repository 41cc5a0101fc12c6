import { agoraISO } from '@/core/datas';
import { temColuna } from '@/core/db/esquema';
import { scheduleAutoPush } from '@/core/db/fila';
import { atualizar, citar, ehRegistro, inserir, type Registro, recortar } from '@/core/db/linhas';
import { lerLista } from '@/core/json';
import { resolveMediaUrl, SERVER_URL } from '@/core/session/api';
import { lerTextosDoServico, renovarTextosDoServico } from '@/core/sync/envio/mensagens';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { type ContextoFotos, ganchos, type MapaIds } from '@/core/sync/ganchos';
import { DESCARTADO, SEM_NOME, VISITA_MOVIDA } from '@/core/sync/nomes/anotacoes';
import { receberFichas, soltarFichas } from '@/core/sync/nomes/fichasSemResposta';
import { nomear } from '@/core/sync/nomes/identidade';
import { reconhecerIguais } from '@/core/sync/nomes/iguaisSemResposta';
import { CHAVETAS_DA_AGENDA } from '@/registros/agenda';
import { SQL_VISITAS_POR_COMECAR } from '@/registros/status/agenda';
import { REGISTROS, TABELAS_POR_MODULO } from '@/registros/todos';
import { _upsertComServerId, REGISTROS_POR_COMANDO, type Recebimento, substituirLinhas } from './aplicar';
import { paiDe } from './gravacao';
import { esconderProjetos, esvaziarLixeira, naLixeira } from './lixeiraDeProjetos';
import {
  _removerFilhosOrfaos,
  _removerSumidosDoServidor,
  limparSobraFilhosOs,
  linhasDe,
  marcarExcluidos,
  removerForaDoAlcance,
  removerFotosSemOs,
  removerOsExcluidas,
} from './remover';
import { tagsCliente } from './tagsCliente';

export type Contexto = Recebimento & {
  fotos: ContextoFotos;
  /** Where the answer's service orders and quotes are on this phone. */
  mapaOs: MapaIds;
  mapaOrcamentos: MapaIds;
  /** The user regained a module, whose older records this answer lacks. */
  faltamAntigos: boolean;
};

type Passo = (c: Contexto) => Promise<unknown>;

const lista = (valor: unknown): readonly unknown[] => (Array.isArray(valor) ? valor : []);
const registros = (valor: unknown): Registro[] => lista(valor).filter(ehRegistro);
const json = (valor: unknown) => JSON.stringify(valor);

/** Stores these sections as they come. */
const secoes =
  (...tabelas: string[]): Passo =>
  async (c) => {
    for (const tabela of tabelas) await _upsertComServerId(c, tabela);
  };

/** Stores these sections, of which the service sends all rows. */
const secoesInteiras =
  (...tabelas: string[]): Passo =>
  async (c) => {
    for (const tabela of tabelas) {
      await _upsertComServerId(c, tabela);
      await _removerSumidosDoServidor(c, tabela);
    }
  };

/** Stores the parts of records, and removes those that a record no longer has. */
const partes =
  (tabelas: readonly string[], pais?: (resposta: Registro) => unknown, pouparEditados?: boolean): Passo =>
  async (c) => {
    const enviados = pais?.(c.resposta);
    for (const tabela of tabelas) {
      if (lista(enviados).length === 0 && lista(c.resposta[tabela]).length === 0) continue;
      // In a first pull nothing can be left over, and looking for it would read all that has just come.
      const tinhaLinhas = await c.bd.getFirstAsync(`SELECT 1 FROM ${citar(tabela)} LIMIT 1`);
      await _upsertComServerId(c, tabela);
      if (tinhaLinhas) await _removerFilhosOrfaos(c, tabela, enviados, pouparEditados);
    }
  };

const orcamentosEnviados = ({ orcamentos }: Registro) => orcamentos;

/**
 * The records of a section that the service says it sent whole: an order without a checklist then has none. A service
 * that does not say so takes parts away only by sending the others.
 */
const inteiros = (secao: string, chave: string) => (resposta: Registro) => {
  const ids = new Set(lista(resposta[chave]));
  return registros(resposta[secao]).filter(({ id }) => ids.has(id));
};

/** What was deleted and made anew since the request left still stands in this answer as it was. */
const reconhecerClausulas: Passo = async ({ bd, resposta, confirmados }) => {
  if (!confirmados.get('orcamento_clausulas')?.size)
    await reconhecerIguais(bd, 'orcamento_clausulas', registros(resposta.orcamento_clausulas));
};

/** A part that the service has never named will get no name any more once its quote is deleted: its changes cannot go. */
const desistirDePartesSemNome: Passo = ({ bd }) =>
  bd.runAsync(
    `UPDATE OR REPLACE app_config SET chave = replace(chave, $semNome, $descartado)
     WHERE chave GLOB $semNome || 'orcamento_*' AND json_valid(valor)
       AND valor ->> 'orcamento_id' IN (SELECT server_id FROM orcamentos WHERE _deleted = 1 AND _dirty = 0)`,
    { $semNome: SEM_NOME, $descartado: DESCARTADO },
  );

const osInteiras = inteiros('os', 'os_completas_ids');

const esconderValores: Passo = async ({ bd, resposta }) => {
  if (resposta.pode_ver_valores === false)
    await bd.runAsync(
      `UPDATE catalogo SET preco = NULL, custo = NULL, markup_percent = NULL, preco_promocional = NULL
       WHERE coalesce(preco, custo, markup_percent, preco_promocional) IS NOT NULL`,
    );
};

const fotosDaOs: Passo = async ({ bd, resposta, mapaOs, fotos }) => {
  const { os_fotos, os_fotos_completas_os_ids } = resposta;
  const soltas = await ganchos.aplicarFotosOsPull(
    bd,
    os_fotos,
    os_fotos_completas_os_ids,
    mapaOs,
    resolveMediaUrl,
    fotos,
  );
  for (const uri of soltas) await ganchos.limparCopiaFoto(uri).catch(() => undefined);
};

/** A pendency recorded with a visit's result travelled inside the visit: here the service names it. */
const reconhecerPendenciasDasVisitas: Passo = async ({ bd, resposta }) => {
  const comVisita = registros(resposta.os_pendencias).filter(({ agenda_visita_id }) => agenda_visita_id);
  for (const { id, agenda_visita_id } of comVisita)
    await bd.runAsync(
      `UPDATE os_pendencias SET server_id = $id
       WHERE id = (SELECT min(id) FROM os_pendencias WHERE server_id IS NULL AND agenda_visita_id = $visita
           AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'os_pendencias' AND operacao = 'create'))
         AND NOT EXISTS (SELECT 1 FROM os_pendencias WHERE server_id = $id)`,
      { $id: Number(id), $visita: Number(agenda_visita_id) },
    );
};

/** A visit's pendency stands in no longer where the service has sent its own, or kept a result that opens none. */
const esquecerPendenciasProvisorias: Passo = async ({ bd }) => {
  const resultado = "CASE WHEN json_valid(resultado_visita_json) THEN resultado_visita_json ->> 'resultado' END";
  await bd.runAsync(
    `DELETE FROM os_pendencias WHERE server_id IS NULL AND coalesce(_dirty, 0) = 0 AND agenda_visita_id > 0
       AND agenda_visita_id IN (SELECT agenda_visita_id FROM os_pendencias WHERE server_id IS NOT NULL UNION
         SELECT server_id FROM agenda_visitas
         WHERE coalesce(_dirty, 0) = 0 AND coalesce(${resultado}, 'realizado') = 'realizado')`,
  );
};

/**
 * An order follows a visit that is moved, but not one that a colleague had closed or deleted by then: the service has not
 * changed the order in that case, and tells of it neither now nor later. A visit under way may have been closed, too,
 * before its arrival was sent.
 */
const conferirVisitasMovidas: Passo = ({ bd, confirmados, mapaOs }) =>
  bd.transacao(async (tx) => {
    const conferidas = await tx.getAllAsync<{ chave: string; os: number; segue: number }>(
      `SELECT chave, CAST(valor AS INTEGER) AS os, v.id IS NOT NULL AND coalesce(v._deleted, 0) = 0
           AND v.status IN ${SQL_VISITAS_POR_COMECAR} AS segue
       FROM app_config LEFT JOIN agenda_visitas v ON v.id = CAST(substr(chave, length($movida) + 1) AS INTEGER)
       WHERE chave GLOB $movida || '*' AND coalesce(v._dirty, 0) = 0
         AND coalesce(v.id, 0) NOT IN (SELECT value FROM json_each($confirmadas))`,
      { $movida: VISITA_MOVIDA, $confirmadas: json([...(confirmados.get('agenda_visitas') ?? [])]) },
    );
    const recebidas = new Set(mapaOs.values());
    if (conferidas.some(({ os, segue }) => !segue && !recebidas.has(os))) await pedirTudo(tx);
    await tx.runAsync('DELETE FROM app_config WHERE chave IN (SELECT value FROM json_each(?))', [
      json(conferidas.map(({ chave }) => chave)),
    ]);
  });

/**
 * A warranty registered here takes the name of the service's copy, where the answer to its creation did not tell it; its
 * items give way to those of the service.
 */
const reconhecerGarantias: Passo = ({ bd }) =>
  bd.transacao(async (tx) => {
    const pares = await tx.getAllAsync<{ daqui: number; copia: number }>(
      `SELECT g.id AS daqui, max(c.id) AS copia FROM garantias g JOIN garantias c USING (id_orcamento)
       WHERE g.id < 0 AND g._dirty = 0 AND c.id > 0 GROUP BY g.id`,
    );
    for (const { daqui, copia } of pares) await nomear(tx, 'garantias', daqui, copia);
    await tx.runAsync(
      `DELETE FROM garantia_itens WHERE id < 0
         AND garantia_id IN (SELECT garantia_id FROM garantia_itens WHERE id > 0)`,
    );
  });

type AcessoGuardado = { permissoes: string; escopos: string; proprietario: number; ver_valores: number };

/** What newly came into the user's reach has not changed, so this answer lacks it. */
function podeMais(antes: AcessoGuardado | null, resposta: Registro): boolean {
  if (antes?.proprietario !== 0) return false;
  const tinha = lerLista(antes.permissoes);
  return (
    resposta.sou_proprietario === true ||
    lista(resposta.minhas_permissoes).some((permissao) => !tinha.includes(permissao)) ||
    (resposta.pode_ver_valores === true && antes.ver_valores === 0) ||
    json(resposta.meus_escopos ?? {}) !== antes.escopos
  );
}

/** What the user may do, in one row. */
const gravarAcesso: Passo = async (c) => {
  const { bd, resposta } = c;
  if (!Array.isArray(resposta.minhas_permissoes)) return;
  c.faltamAntigos = podeMais(await bd.getFirstAsync('SELECT * FROM meu_acesso WHERE id = 1'), resposta);
  const acesso = {
    permissoes: json(resposta.minhas_permissoes),
    escopos: json(resposta.meus_escopos ?? {}),
    proprietario: resposta.sou_proprietario === true,
    ver_valores: resposta.pode_ver_valores === true,
    ver_deslocamento_equipe: resposta.ver_deslocamento_equipe === true,
    desconto_aplicar: resposta.pode_aplicar_desconto !== false,
    desconto_maximo_pct: typeof resposta.desconto_maximo_pct === 'number' ? resposta.desconto_maximo_pct : null,
    atualizado_em: agoraISO(),
  };
  await bd.transacao(async (tx) => {
    await tx.runAsync('INSERT OR IGNORE INTO meu_acesso (id) VALUES (1)');
    await atualizar(tx, 'meu_acesso', 1, acesso);
    // At once: the next pull would no longer see that the rights grew, should this one not reach its end.
    if (c.faltamAntigos) await pedirTudo(tx);
  });
};

/** Rows of modules that the user may no longer use leave the phone; unsent changes stay, with all that belongs to them. */
const removerModulosPerdidos: Passo = async ({ bd, resposta }) => {
  const { minhas_permissoes: permissoes, sou_proprietario } = resposta;
  if (!Array.isArray(permissoes) || sou_proprietario === true) return;
  for (const [modulo, tabelas] of Object.entries(TABELAS_POR_MODULO)) {
    if (permissoes.includes(modulo)) continue;
    for (const tabela of tabelas) {
      const [coluna, alvo = ''] = paiDe(tabela) ?? [];
      const condicoes = [
        ...(temColuna(tabela, '_dirty') ? ['coalesce(_dirty, 0) = 0'] : []),
        ...(coluna && tabelas.includes(alvo) ? [`${citar(coluna)} NOT IN (SELECT id FROM ${citar(alvo)})`] : []),
        ...Object.keys(REGISTROS)
          .filter((parte) => paiDe(parte)?.[1] === tabela && temColuna(parte, '_dirty'))
          .map((parte) => `id NOT IN (SELECT ${paiDe(parte)?.[0]} FROM ${parte} WHERE _dirty = 1)`),
      ];
      // Anybody may ask for a purchase. A request that this answer brings again keeps its row: its page may be open.
      if (tabela === 'pedidos_compra')
        condicoes.push(
          `coalesce(server_id, id) NOT IN (${registros(resposta[tabela]).map(({ id }) => Number(id) || 0)})`,
        );
      await bd.runAsync(`DELETE FROM ${citar(tabela)} WHERE ${condicoes.join(' AND ') || 'true'}`);
    }
  }
};

/** Notifications read here stay read. News (negative ids) come unread, but for those that were there before this phone. */
const notificacoes: Passo = async (c) => {
  const { bd, resposta } = c;
  if (registros(resposta.notificacoes).length === 0) return;
  const lidas = await bd.getAllAsync<{ id: number }>('SELECT id FROM notificacoes WHERE lida = 1 AND id > 0');
  const jaLida = new Set<unknown>(lidas.map(({ id }) => id));
  const doServico = registros(resposta.notificacoes).filter(({ id }) => Number(id) > 0);
  await _upsertComServerId(c, 'notificacoes', doServico, (nova) => (jaLida.has(nova.id) ? { ...nova, lida: 1 } : nova));

  const novidades = registros(resposta.notificacoes).filter(({ id }) => Number(id) < 0);
  await bd.runAsync(
    `INSERT OR IGNORE INTO notificacoes (id, tipo, titulo, corpo, lida, criado_em)
     SELECT value ->> 'id', value ->> 'tipo', value ->> 'titulo', value ->> 'corpo',
       NOT EXISTS (SELECT 1 FROM notificacoes WHERE id < 0), value ->> 'criado_em'
     FROM json_each(?)`,
    [json(novidades)],
  );
};

const _aplicarExclusoesAgenda: Passo = async (c) => {
  const { bd, resposta } = c;
  const compromissos = await marcarExcluidos(c, 'agenda_compromissos', resposta.agenda_compromissos_excluidos_ids);
  const lembretes = await bd.getAllAsync<{ notif_id: string }>(
    'SELECT notif_id FROM agenda_compromissos WHERE notif_id IS NOT NULL AND id IN (SELECT value FROM json_each(?))',
    [json(compromissos)],
  );
  for (const { notif_id } of lembretes) await ganchos.cancelarNotif(notif_id).catch(() => undefined);
  await marcarExcluidos(c, 'agenda_visitas', resposta.agenda_visitas_excluidas_ids);
  await marcarExcluidos(c, 'orcamento_agendamentos', resposta.orcamento_agendamentos_excluidos_ids);
};

const COMO_VEIO = [
  'jornada_inicio',
  'jornada_fim',
  'almoco_inicio',
  'almoco_fim',
  'dias_semana',
  'jornada_min',
  'duracao_padrao_min',
  'hora_dia_inteiro',
  'modo_equipe',
  'lembrete_padrao',
  'vista_padrao',
  'hora_min',
  'hora_max',
];
const configDaAgenda: Passo = async ({ bd, resposta, confirmados }) => {
  const { agenda_config: config } = resposta;
  if (!ehRegistro(config) || confirmados.get('agenda_config')?.has(1)) return;
  await bd.transacao(async (tx) => {
    const { changes } = await tx.runAsync('DELETE FROM agenda_config WHERE id = 1 AND coalesce(_dirty, 0) = 0');
    await renovarTextosDoServico(tx, config);
    if (changes === 0 && (await tx.getFirstAsync('SELECT 1 FROM agenda_config WHERE id = 1'))) {
      // What waits here may be no text: the next one that is changed goes together with the service's.
      if (!(await lerTextosDoServico(tx))) await atualizar(tx, 'agenda_config', 1, { mensagens: config.mensagens });
      return;
    }
    await inserir(tx, 'agenda_config', {
      id: 1,
      ...recortar(config, COMO_VEIO),
      ...Object.fromEntries(
        [...CHAVETAS_DA_AGENDA, 'operacao_nova'].map((coluna) => [coluna, Boolean(config[coluna])]),
      ),
      primeiro_dia_semana: config.primeiro_dia_semana ?? 0,
      janela_chegada_padrao_min: config.janela_chegada_padrao_min ?? 0,
      mensagens: config.mensagens,
      atualizado_em: agoraISO(),
    });
  });
};

/** Each quote's settings are one value, under the quote's id. They come only once, so they do not wait for the quote. */
const _upsertOrcamentoConfig: Passo = async ({ bd, resposta, confirmados }) => {
  const configs = registros(resposta.orcamento_config);
  for (let inicio = 0; inicio < configs.length; inicio += REGISTROS_POR_COMANDO)
    await bd.runAsync(
      `INSERT INTO orcamento_config (orcamento_id, valor, _dirty)
       SELECT o.id, json_remove(value, '$.orcamento_id'), 0
       FROM json_each($configs) JOIN orcamentos o ON o.server_id = value ->> 'orcamento_id'
       WHERE o.id NOT IN (SELECT value FROM json_each($confirmados))
       ON CONFLICT (orcamento_id) DO UPDATE SET valor = excluded.valor WHERE coalesce(orcamento_config._dirty, 0) = 0`,
      {
        $configs: json(configs.slice(inicio, inicio + REGISTROS_POR_COMANDO)),
        $confirmados: json([...(confirmados.get('orcamento_config') ?? [])]),
      },
    );
};

const bancoDeFotos: Passo = (c) =>
  _upsertComServerId(
    c,
    'banco_fotos',
    registros(c.resposta.banco_fotos).filter(({ path }) => path),
    ({ id, nome, path, criado_em }) => ({
      id,
      nome: nome ?? '',
      path,
      uri: `${SERVER_URL}/storage/${path}`,
      ...(criado_em ? { criado_em } : {}),
    }),
  );

const LANCAMENTO = ['id', 'tipo', 'categoria', 'descricao', 'valor', 'data', 'forma_pagamento', 'observacoes'];

const _upsertLancamentos: Passo = async (c) => {
  const todos = registros(c.resposta.lancamentos);
  const vivos = todos.filter(({ deleted_at }) => !deleted_at);
  await reconhecerIguais(c.bd, 'lancamentos', vivos);
  await _upsertComServerId(c, 'lancamentos', vivos, (registro) => recortar(registro, LANCAMENTO));
  const apagados = todos.filter(({ deleted_at }) => deleted_at);
  await marcarExcluidos(
    c,
    'lancamentos',
    apagados.map(({ id }) => id),
  );
};

/** A drawing that is newer here than in the answer stays. */
const _upsertProjetos2d: Passo = async (c) => {
  const { bd, resposta } = c;
  const recebidos = registros(resposta.projetos_2d);
  if (recebidos.length > 0) {
    const linhas = await bd.getAllAsync<{ server_id: number; revisao: number | null }>(
      'SELECT server_id, revisao FROM projetos_2d WHERE server_id IS NOT NULL',
    );
    const aqui = new Map<unknown, number>(linhas.map(({ server_id, revisao }) => [server_id, revisao ?? 0]));
    const atuais = recebidos.filter(({ id, revisao }) => !revisao || Number(revisao) >= (aqui.get(id) ?? 0));
    // Restored: what waited here for it can go.
    const voltam = `SELECT 1 FROM projetos_2d WHERE ${naLixeira()} AND server_id IN (SELECT value FROM json_each(?))`;
    if (await bd.getFirstAsync(voltam, [json(atuais.map(({ id }) => id))])) scheduleAutoPush();
    await _upsertComServerId(c, 'projetos_2d', atuais, (projeto) => ({
      ...projeto,
      id_cliente_remoto: projeto.id_cliente ?? null,
    }));
    await bd.runAsync(
      'UPDATE projetos_2d SET id_cliente = NULL WHERE _dirty = 0 AND id_cliente NOT IN (SELECT id FROM clientes)',
    );
  }
  const excluidos = `${linhasDe('projetos_2d', '$ids')} AND coalesce(_dirty, 0) = 0 AND _deleted = 0`;
  await esconderProjetos(bd, excluidos, { $ids: json(lista(resposta.projetos_2d_excluidos)) });
  await esvaziarLixeira(bd);
  await soltarFichas(bd);
};

/**
 * Purchase orders that wait to be sent took nothing from this answer. A step that a colleague was quicker with changes
 * nothing at the service, which would not tell of the order again.
 */
const adiarPedidosDeCompra: Passo = async (c) => {
  const esperam = await c.bd.getFirstAsync(
    `SELECT 1 FROM sync_queue f JOIN pedidos_compra p ON p.id = f.entidade_id
     WHERE f.entidade = 'pedidos_compra' AND coalesce(f.falha_permanente, 0) = 0
       AND p.server_id IN (SELECT value FROM json_each(?)) LIMIT 1`,
    [json(registros(c.resposta.pedidos_compra).map(({ id }) => id))],
  );
  if (esperam) c.adiados = true;
};

/** The account that was the default until another one was chosen here waits with that one, and took nothing either. */
const adiarContas: Passo = async (c) => {
  const esperam = await c.bd.getFirstAsync(
    `SELECT 1 FROM contas_bancarias c, sync_queue f WHERE c._dirty = 1 AND c.id IN (SELECT value FROM json_each(?))
       AND f.entidade = 'contas_bancarias' AND f.entidade_id <> c.id AND coalesce(f.falha_permanente, 0) = 0 LIMIT 1`,
    [json(registros(c.resposta.contas_bancarias).map(({ id }) => id))],
  );
  if (esperam) c.adiados = true;
};

/** The order in which an answer is stored: what others point at comes first. */
export const PASSOS: readonly Passo[] = [
  (c) => _upsertComServerId(c, 'clientes', undefined, (cliente) => ({ ...cliente, tags: tagsCliente(cliente.tags) })),
  (c) => marcarExcluidos(c, 'clientes', c.resposta.clientes_excluidos),
  esconderValores,
  secoes('catalogo'),
  (c) => marcarExcluidos(c, 'catalogo', c.resposta.catalogo_excluidos, ', ativo = 0'),
  async ({ resposta: { taxas_cartao } }) => {
    if (Array.isArray(taxas_cartao) && taxas_cartao.length > 0) await ganchos.syncSaveAdminTaxas(taxas_cartao);
  },

  async (c) => {
    c.mapaOs = await _upsertComServerId(c, 'os');
  },
  removerOsExcluidas,
  ({ bd, resposta, mapaOs }) => ganchos.aplicarAtendimentoPull(bd, resposta, mapaOs),
  fotosDaOs,

  async (c) => {
    c.mapaOrcamentos = await _upsertComServerId(c, 'orcamentos');
  },
  partes(['orcamento_pacotes', 'orcamento_itens'], orcamentosEnviados),
  (c) => substituirLinhas(c, 'orcamento_item_composicao', c.resposta.orcamentos),
  reconhecerClausulas,
  partes(['orcamento_condicoes_pagamento', 'orcamento_fotos', 'orcamento_clausulas'], orcamentosEnviados),
  async (c) => {
    if (lista(c.resposta.clausulas_biblioteca).length > 0) await secoesInteiras('clausulas_biblioteca')(c);
  },
  secoes('condicoes_pagamento'),
  (c) => marcarExcluidos(c, 'orcamentos', c.resposta.orcamentos_excluidos_ids),
  desistirDePartesSemNome,
  // Nobody will take these photos any more.
  ({ bd }) =>
    bd.runAsync(
      `DELETE FROM orcamento_fotos WHERE coalesce(enviada, 0) = 0
         AND orcamento_id IN (SELECT id FROM orcamentos WHERE _deleted = 1 AND _dirty = 0)`,
    ),

  secoes('catalogo_movimentacoes', 'catalogo_categorias'),
  partes(['catalogo_specs', 'catalogo_item_categoria'], inteiros('catalogo', 'catalogo_completos_ids'), true),
  secoes('catalogo_relacionados', 'orcamento_alteracoes', 'orcamento_visitas'),
  secoes('kits'),
  partes(['kit_itens'], inteiros('kits', 'kits_completos_ids')),
  (c) => _removerSumidosDoServidor(c, 'kits'),
  ({ bd }) => bd.runAsync('DELETE FROM kit_itens WHERE kit_id NOT IN (SELECT id FROM kits)'),
  secoes('condicoes_pagamento_favoritas', 'fornecedores', 'contratos', 'contrato_visitas', 'recibos'),
  (c) => substituirLinhas(c, 'recibo_pagamentos'),

  partes(['os_tecnicos', 'os_itens'], osInteiras),
  secoes('parceiros', 'usuarios', 'cargos'),
  ({ bd, resposta }) => ganchos.gravarPdfLayoutDoSync(bd, resposta.pdf_layout),
  gravarAcesso,
  removerModulosPerdidos,
  notificacoes,
  secoes('pipeline_colunas', 'pipeline_cards'),
  secoesInteiras('empresa_clausulas'),
  secoes('garantias', 'garantia_itens', 'forum_topicos', 'forum_respostas', 'padroes_catalogo_material'),
  reconhecerGarantias,
  reconhecerPendenciasDasVisitas,
  partes(['os_pendencias', 'os_checklist', 'os_apontamentos', 'os_equipamentos', 'os_notas'], osInteiras),
  ({ bd }) => limparSobraFilhosOs(bd),

  secoes('agenda_compromissos', 'agenda_visitas'),
  _aplicarExclusoesAgenda,
  esquecerPendenciasProvisorias,
  conferirVisitasMovidas,
  ({ bd, resposta }) => ganchos.vincularVisitaLocalDosTrechos(bd, resposta.os_apontamentos),
  secoes('agenda_dias_nao_uteis'),
  async ({ bd, confirmados, resposta: { rota_config } }) => {
    if (ehRegistro(rota_config) && !confirmados.get('rota_config')?.has(1))
      await ganchos.aplicarRotaConfigPull(bd, rota_config);
  },
  ({ bd, resposta }) => ganchos.aplicarOrdemPull(bd, lista(resposta.rota_ordem_dia)),
  configDaAgenda,
  secoes('equipe_membros', 'equipe_disponibilidade', 'orcamento_agendamentos', 'contas_bancarias'),
  adiarContas,
  _upsertOrcamentoConfig,
  bancoDeFotos,
  _upsertLancamentos,
  (c) => _removerSumidosDoServidor(c, 'catalogo_categorias'),
  ({ bd, resposta }) => receberFichas(bd, registros(resposta.equipamentos_instalados)),
  secoes('pipeline_interacoes', 'site_banners', 'catalogo_marcas', 'equipamentos_instalados'),
  _upsertProjetos2d,
  secoes('pedidos_compra'),
  adiarPedidosDeCompra,
  (c) => substituirLinhas(c, 'pedido_compra_itens'),
  secoes('tecnicos'),
  secoesInteiras('equipes'),
  secoes('comissoes'),
  removerForaDoAlcance,
  ({ bd }) => removerFotosSemOs(bd),
];
