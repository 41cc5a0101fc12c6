import { COLUNAS } from '@/core/db/esquema';

/** How records of one table keep their identity between this phone and the service. What is not said is the same for all. */
export interface Regra {
  /**
   * Columns that hold local ids, with the table whose rows they name. In a record from the service they hold the
   * service's ids. The first one is the parent: a record without it on this phone is not stored.
   */
  refs?: Readonly<Record<string, string>>;
  /** References that may well be empty or name nothing on this phone: none of them is a parent. */
  semPai?: true;
  /** Rows made here count upwards, as people expect of lists, but far above the service's ids; else downwards from -1. */
  crescente?: true;
  /** Key under which a queued change names a row that the service does not know yet. Without one, the change waits. */
  marcador?: string;
  /** Keys under which a queued change names a row that the service knows; `id` unless said. */
  chaves?: readonly string[];
  /** A queued change that carries this key and no id names its record by it. */
  porChave?: string;
  /** Its name in the `id_map` of a push's answer, where that differs from the table's. */
  nomeNoMapa?: string;
  /** Columns by which a pull recognises a row made here that the service confirmed without naming it. */
  identifica?: readonly string[];
  /** References that a queued change takes from the row as it is when the change leaves. */
  atuais?: readonly string[];
  /** Columns that only this phone fills. */
  locais?: readonly string[];
  /** Columns of which no two rows hold the same values. */
  unicas?: readonly string[];
  /** Its rows belong to what people edit as one: while the parent has unsent changes, they stay as they are. */
  doPai?: true;
  /** Columns that a trigger changes when others change: they are written last. */
  porUltimo?: readonly string[];
  /** What else follows when the service names a row (`$local`, `$servico`). */
  aoNomear?: readonly string[];
  /** What else follows when the service confirms a change of a row (`$local`). */
  aoConfirmar?: readonly string[];
}

const filhoDaOs = (regra: Regra = {}): Regra => ({
  crescente: true,
  ...regra,
  refs: { os_id: 'os', ...regra.refs },
  atuais: ['os_id'],
});

const filhoDoOrcamento = (regra: Regra = {}): Regra => ({
  // The service reads a negative id as this phone's own; rows that count upwards wait for their names.
  ...(!regra.crescente && { marcador: 'id' }),
  doPai: true,
  ...regra,
  refs: { orcamento_id: 'orcamentos', ...regra.refs },
  atuais: ['orcamento_id', ...(regra.atuais ?? [])],
});

const doCliente: Regra = { refs: { cliente_id: 'clientes' }, semPai: true };

export const temColuna = (tabela: string, coluna: string) => COLUNAS.get(tabela)?.has(coluna) === true;

/** From here on count the rows made here in tables whose ids count upwards. The service's ids never get this far. */
export const PRIMEIRO_ID_DAQUI = 1_000_000_000_000;

/** Followed by a category's former id, the setting with its final one. */
export const CATEGORIA_NOMEADA = 'categoria_nomeada:';

export const ehIdDaqui = (id: number) => id < 0 || id >= PRIMEIRO_ID_DAQUI;

/** To synchronise another table, add its line. */
export const REGRAS: Readonly<Record<string, Regra>> = {
  clientes: { chaves: ['id', 'server_id'], marcador: 'id_local' },

  catalogo: { chaves: ['id', 'server_id'], marcador: 'id_local' },
  catalogo_movimentacoes: { refs: { catalogo_id: 'catalogo' }, crescente: true },
  catalogo_specs: {
    refs: { catalogo_id: 'catalogo' },
    crescente: true,
    chaves: ['server_id'],
    marcador: 'spec_local_id',
  },
  catalogo_item_categoria: {
    refs: { catalogo_id: 'catalogo', categoria_id: 'catalogo_categorias' },
    crescente: true,
    chaves: ['server_id'],
    marcador: 'vinculo_local_id',
    identifica: ['catalogo_id', 'categoria_id'],
  },
  catalogo_categorias: {
    refs: { id_pai: 'catalogo_categorias' },
    semPai: true,
    unicas: ['nome'],
    identifica: ['nome'],
    // The row moves to the service's id, while an open form still knows it by the one that it had.
    aoNomear: [
      `INSERT OR REPLACE INTO app_config (chave, valor)
       VALUES ('${CATEGORIA_NOMEADA}' || CAST($local AS INTEGER), CAST($servico AS INTEGER))`,
    ],
  },
  catalogo_fotos_pendentes: { refs: { catalogo_id: 'catalogo' } },
  padroes_catalogo_material: { refs: { catalogo_id: 'catalogo' }, semPai: true },
  fornecedores: { crescente: true },
  kits: { crescente: true, nomeNoMapa: 'kit' },
  kit_itens: {
    nomeNoMapa: 'kit_item',
    refs: { kit_id: 'kits', catalogo_id: 'catalogo' },
    crescente: true,
    atuais: ['catalogo_id'],
  },

  os: {
    ...doCliente,
    crescente: true,
    aoNomear: [
      `UPDATE agenda_visitas SET origem_id = $servico, origem_os_local_id = NULL
       WHERE origem_tipo = 'os' AND origem_os_local_id = $local`,
    ],
  },
  os_tecnicos: filhoDaOs({ refs: { usuario_id: 'usuarios' }, nomeNoMapa: 'os_tecnico' }),
  os_itens: filhoDaOs({ refs: { catalogo_id: 'catalogo' } }),
  os_pendencias: filhoDaOs({ marcador: 'id_filho_local', porChave: 'agenda_visita_id' }),
  os_checklist: filhoDaOs({ marcador: 'id_filho_local' }),
  os_apontamentos: filhoDaOs({ nomeNoMapa: 'os_apontamento' }),
  os_equipamentos: filhoDaOs({ marcador: 'id_filho_local', nomeNoMapa: 'os_equipamento' }),
  os_notas: filhoDaOs({ marcador: 'id_filho_local', nomeNoMapa: 'os_nota' }),
  os_fotos: filhoDaOs(),
  os_deslocamento_pontos: { refs: { apontamento_id: 'os_apontamentos' }, crescente: true },
  atendimento_cache: { refs: { os_local_id: 'os' } },
  atendimento_pendentes: { refs: { os_local_id: 'os' } },

  orcamentos: {
    nomeNoMapa: 'orcamento',
    refs: {
      cliente_id: 'clientes',
      conta_bancaria_id: 'contas_bancarias',
      pacote_aprovado_id: 'orcamento_pacotes',
      garantia_id: 'garantias',
      projeto_2d_local_pendente: 'projetos_2d',
    },
    semPai: true,
    marcador: 'id',
    locais: ['projeto_2d_local_pendente'],
  },
  orcamento_pacotes: filhoDoOrcamento({ nomeNoMapa: 'orcamento_pacote' }),
  orcamento_itens: filhoDoOrcamento({
    nomeNoMapa: 'orcamento_item',
    refs: { pacote_id: 'orcamento_pacotes', catalogo_id: 'catalogo' },
    atuais: ['catalogo_id'],
  }),
  orcamento_item_composicao: filhoDoOrcamento({
    refs: { id_orcamento_item: 'orcamento_itens', id_item_catalogo: 'catalogo' },
  }),
  orcamento_condicoes_pagamento: filhoDoOrcamento({
    crescente: true,
    nomeNoMapa: 'orcamento_condicao_pagamento',
    identifica: ['orcamento_id', 'titulo'],
  }),
  orcamento_clausulas: filhoDoOrcamento({ nomeNoMapa: 'orcamento_clausula' }),
  orcamento_fotos: filhoDoOrcamento({
    crescente: true,
    refs: { banco_local_id: 'banco_fotos' },
    locais: ['banco_local_id', 'uri_local'],
  }),
  // The service tells of a booking only once: it must not wait for its quote's unsent changes.
  orcamento_agendamentos: filhoDoOrcamento({
    doPai: undefined,
    crescente: true,
    locais: ['notif_id'],
    unicas: ['orcamento_id'],
  }),
  orcamento_config: { refs: { orcamento_id: 'orcamentos' }, doPai: true },
  banco_fotos: { crescente: true, locais: ['uri_local'] },
  empresa_clausulas: { nomeNoMapa: 'empresa_clausula' },
  condicoes_pagamento_favoritas: { crescente: true, nomeNoMapa: 'condicao_favorita' },
  pipeline_interacoes: {
    refs: { orcamento_id: 'orcamentos' },
    crescente: true,
    identifica: ['orcamento_id', 'tipo', 'descricao'],
  },

  agenda_visitas: {
    refs: { cliente_id: 'clientes', origem_os_local_id: 'os' },
    semPai: true,
    // Pendencies and return visits name a visit by the service's id as soon as it has one.
    aoNomear: [
      'UPDATE os_pendencias SET agenda_visita_id = $servico WHERE agenda_visita_id = $local',
      'UPDATE agenda_visitas SET retorno_de_visita_id = $servico WHERE retorno_de_visita_id = $local',
    ],
    // A visit's result takes its pendencies along.
    aoConfirmar: [
      `UPDATE os_pendencias SET _dirty = 0
       WHERE agenda_visita_id IN (SELECT coalesce(server_id, id) FROM agenda_visitas WHERE id = $local
           UNION SELECT retorno_de_visita_id FROM agenda_visitas WHERE id = $local)
         AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'os_pendencias')`,
    ],
    locais: ['notif_local_id', 'origem_os_local_id'],
    porUltimo: ['status', 'confirmado_cliente_em', 'confirmacao_cliente_json'],
  },
  agenda_compromissos: {
    refs: { cliente_id: 'clientes', orcamento_id: 'orcamentos', os_id: 'os' },
    semPai: true,
    crescente: true,
    locais: ['notif_id'],
  },
  agenda_dias_nao_uteis: { identifica: ['data', 'tecnico_id'] },
  equipe_membros: { crescente: true },
  equipe_disponibilidade: { refs: { membro_id: 'equipe_membros' }, crescente: true, unicas: ['membro_id', 'data'] },

  recibos: {
    refs: { cliente_id: 'clientes', id_orcamento: 'orcamentos', id_os: 'os' },
    semPai: true,
    crescente: true,
    chaves: ['server_id'],
    marcador: 'id',
    locais: ['informacoes_adicionais'],
  },
  recibo_pagamentos: { refs: { recibo_id: 'recibos' }, crescente: true, doPai: true },
  contratos: doCliente,
  contrato_visitas: { refs: { contrato_id: 'contratos' } },
  lancamentos: { crescente: true, locais: ['criado_em', 'empresa_id'] },
  comissoes: { refs: { id_os: 'os', id_orcamento: 'orcamentos' }, semPai: true },
  // Choosing the default account changes all of them, in one queued change.
  contas_bancarias: {
    identifica: ['apelido', 'conta'],
    aoConfirmar: [
      `UPDATE contas_bancarias SET _dirty = 0
       WHERE $local AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'contas_bancarias')`,
    ],
  },
  pedidos_compra: { refs: { id_os: 'os', id_orcamento: 'orcamentos' }, semPai: true },
  pedido_compra_itens: {
    refs: { id_pedido: 'pedidos_compra', id_item_catalogo: 'catalogo' },
    crescente: true,
    doPai: true,
  },
  pipeline_cards: doCliente,

  usuarios: { identifica: ['email'] },
  garantias: {
    refs: { cliente_id: 'clientes', id_orcamento: 'orcamentos', id_os: 'os' },
    semPai: true,
    // The service names its items itself. Where a pull has brought them already, those made here are copies.
    aoNomear: [
      `DELETE FROM garantia_itens WHERE garantia_id = $local AND $local <> $servico
         AND EXISTS (SELECT 1 FROM garantia_itens WHERE garantia_id = $servico)`,
    ],
  },
  garantia_itens: { refs: { garantia_id: 'garantias', orcamento_item_id: 'orcamento_itens' } },
  projetos_2d: { refs: { id_cliente: 'clientes' }, semPai: true, locais: ['snapshot_uri'] },
  projeto_equip_fotos: { refs: { projeto_id: 'projetos_2d' } },
  equipamentos_instalados: {
    refs: { id_cliente: 'clientes', projeto_local: 'projetos_2d' },
    semPai: true,
    locais: ['projeto_local'],
  },
  site_banners: { crescente: true, nomeNoMapa: 'site_banner', chaves: ['server_id'] },
};

export const prefixoDeDescartado = (tabela: string) => `descartado:${tabela}:`;

/** The setting that tells of a record made here whose creation was given up. It outlasts the row. */
export const chaveDeDescartado = (tabela: string, id: number) => `${prefixoDeDescartado(tabela)}${id}`;

export const prefixoDeSemNome = (tabela: string) => `sem_nome:${tabela}:`;

/** The setting that tells of a record made here that the service has, but has not named. It outlasts the row. */
export const chaveDeSemNome = (tabela: string, id: number) => `${prefixoDeSemNome(tabela)}${id}`;

/** The setting with the last id that a row made here was given. */
export const chaveDoUltimoId = (tabela: string) => `ultimo_id:${tabela}`;

/**
 * SQL for the id of a new row of this table. It never meets an id of the service, and was never given before: queued
 * changes and the service remember a record by it after its row is gone.
 */
export function sqlNovoId(tabela: string, crescente = REGRAS[tabela]?.crescente === true): string {
  const [extremo, passo, limite] = crescente ? ['max', '+ 1', PRIMEIRO_ID_DAQUI - 1] : ['min', '- 1', 0];
  const naFila = `SELECT ${extremo}(entidade_id) FROM sync_queue WHERE entidade = '${tabela}'`;
  const ultimo = `SELECT CAST(valor AS INTEGER) FROM app_config WHERE chave = '${chaveDoUltimoId(tabela)}'`;
  const usados = [`${extremo}(id)`, `(${naFila})`, `(${ultimo})`];
  if (crescente) usados.push(`(SELECT seq FROM sqlite_sequence WHERE name = '${tabela}')`);
  return `(SELECT ${extremo}(${limite}, ${usados.map((id) => `coalesce(${id}, 0)`)}) ${passo} FROM "${tabela}")`;
}
