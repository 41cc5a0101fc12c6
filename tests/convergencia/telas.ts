/*
 * Acts out what a user does in the app by writing to the phone's local database and sync queue,
 * with no screen involved. An action takes a `Cena`, uses `a` to pick the row it touches and `b`
 * to vary what happens to it, and does nothing when a row it needs is not there. It then either
 * writes the row and its queue entry in one transaction or hands the change to the app's own
 * functions. New texts come from `digitar`, and replaced or deleted ones go to `esquecer`, so the
 * caller can keep account of the texts still in use. Nothing here draws random choices, so the
 * same scene on the same data touches the same rows.
 */
import type { Banco } from '../../src/core/db/banco';
import { soAlterados } from '../../src/core/db/diferencas';
import { enqueueSync, novaSyncChave } from '../../src/core/db/fila';
import { atualizar, inserir, type Registro, recortar } from '../../src/core/db/linhas';
import { arquivarCliente, criarCliente, salvarCliente } from '../../src/features/clientes/clientes';
import { movimentarCatalogoLocal, salvarSpecsCatalogo } from '../../src/sync-rules/catalogo';
import { salvarClausulasNaFila } from '../../src/sync-rules/clausulasOrcamento';
import { cancelarVersaoPendente, enfileirarEdicao, enfileirarExclusao } from '../../src/sync-rules/criacoes';
import { salvarEdicaoOs } from '../../src/sync-rules/edicaoOs';
import { type ItemDoOrcamento, payloadDoItem, salvarItensComMerge } from '../../src/sync-rules/itensOrcamento';
import { alterarReciboLocal } from '../../src/sync-rules/recibos';

/** Somebody at a phone. `a` and `b` choose what they touch and what they do to it. */
export type Cena = {
  bd: Banco;
  /**
   * Taken modulo the number of listed rows, so it must be a non-negative integer; a negative one
   * could index outside the list. One action uses the same `a` for each table it looks in, and it
   * also ends up in provisional numbers such as `OS-7`.
   */
  a: number;
  /**
   * Reduced by a different modulus in each action to choose a column, a branch, a quantity or an
   * hour. Changing one of those moduli changes what an already recorded scene does.
   */
  b: number;
  /** A text that nobody has typed before; `dono` is the text of the record that it belongs to. */
  digitar(dono?: unknown): string;
  /** The user gives up these texts, where they are his own. */
  esquecer(...textos: unknown[]): void;
};

/**
 * `server_id` is null while the record exists only on this phone; payloads then fall back to the
 * local `id`.
 */
type Linha = Record<string, unknown> & { id: number; server_id: number | null };

/**
 * The coalesce makes a row with NULL in `_deleted` count as alive; a plain `_deleted = 0` would
 * drop it from the list.
 */
const vivo = 'coalesce(_deleted, 0) = 0';

/** One of the rows that the screen lists, if any. */
async function escolher({ bd, a }: Cena, tabela: string, onde = vivo): Promise<Linha | undefined> {
  // Sorts by the server's id where there is one, so the choice does not hang on the order in which
  // rows reached this phone. The local id stands in for unsent rows and settles ties.
  const linhas = await bd.getAllAsync<Linha>(
    `SELECT * FROM ${tabela} WHERE ${onde} ORDER BY coalesce(server_id, id), id`,
  );
  // With 3 rows, `a` = 7 gives index 1. With none, the remainder is NaN and the result undefined,
  // which callers must handle.
  return linhas[a % linhas.length];
}

/** Inserts a row and queues it; `enviado` is what the change calls otherwise. */
async function criar({ bd }: Cena, tabela: string, registro: Registro, enviado: Registro = {}) {
  // Both writes use the same transaction, so a dirty row is not left without its queue entry, nor
  // an entry without its row.
  await bd.transacao(async (tx) => {
    const id = await inserir(tx, tabela, { ...registro, _dirty: 1 });
    // Keys in `enviado` win over the stored ones. A note on an order with local id 4 and server id
    // 90 is stored with `os_id` 4 but queued with 90.
    await enqueueSync(tx, tabela, id, 'create', { ...registro, ...enviado });
  });
}

/** Types over a text. */
async function editar(c: Cena, tabela: string, linha: Linha | undefined, campo: string) {
  if (!linha) return;
  // Keeps the owner when the text is retyped: "x de y" yields "y", and a text without " de "
  // yields undefined.
  const [, dono] = String(linha[campo] ?? '').split(' de ');
  c.esquecer(linha[campo]);
  const texto = { [campo]: c.digitar(dono) };
  await c.bd.transacao(async (tx) => {
    await atualizar(tx, tabela, linha.id, { ...texto, _dirty: 1 });
    // Only the retyped column is queued; `_dirty` is local bookkeeping and stays out of the
    // payload.
    await enfileirarEdicao(tx, tabela, linha.id, texto);
  });
}

/** Deletes a record, which stays as a mark until the service knows. */
async function excluir(c: Cena, tabela: string) {
  const linha = await escolher(c, tabela);
  if (!linha) return;
  // Passes all column values, numbers and nulls included, so `esquecer` has to cope with values
  // that are not typed texts.
  c.esquecer(...Object.values(linha));
  await c.bd.transacao(async (tx) => {
    await atualizar(tx, tabela, linha.id, { _deleted: 1, _dirty: 1 });
    // `numero` is undefined for tables that lack the column, such as the catalogue.
    await enqueueSync(tx, tabela, linha.id, 'delete', { id: linha.server_id ?? linha.id, numero: linha.numero });
  });
}

/** Takes a part out of its record at once. */
async function removerParte({ bd, esquecer }: Cena, tabela: string, linha: Linha | undefined) {
  if (!linha) return;
  esquecer(...Object.values(linha));
  await bd.transacao(async (tx) => {
    // Queued while the row still exists: the call receives only the table and local id, so
    // anything else about the row can be looked up only before the DELETE.
    await enfileirarExclusao(tx, tabela, linha.id);
    await tx.runAsync(`DELETE FROM ${tabela} WHERE id = ?`, [linha.id]);
  });
}

/**
 * Each entry holds the table, the column that carries the typed text, and fixed values for the
 * other columns of a new row. Editing uses only the first two.
 */
const PARTES_DA_OS: readonly (readonly [tabela: string, campo: string, mais: Registro])[] = [
  ['os_notas', 'texto', { autor_nome: 'Ana' }],
  ['os_checklist', 'item', { concluido: 0, ordem: 0 }],
  ['os_itens', 'descricao', { tipo: 'servico', quantidade: 1, unidade: 'un', preco_unitario: 10, total: 10, ordem: 0 }],
  ['os_equipamentos', 'modelo', { tipo: 'outro' }],
  ['os_pendencias', 'descricao', { motivo: 'outro', status: 'aberta' }],
];
/**
 * `b` = 7 gives index 2, `os_itens`. The cast drops the undefined that indexing may add to the
 * type; a non-negative integer `b` stays in range.
 */
const parteDaOs = ({ b }: Cena) => PARTES_DA_OS[b % PARTES_DA_OS.length] as (typeof PARTES_DA_OS)[number];

/** Changes the lines of a quote. Those of one that the service doesn't know yet travel inside it. */
async function mudarItens(c: Cena, mudar: (itens: ItemDoOrcamento[], orcamento: Linha) => Promise<unknown>) {
  const orcamento = await escolher(c, 'orcamentos');
  if (!orcamento) return;
  const linhas = await c.bd.getAllAsync<ItemDoOrcamento & Linha>(
    `SELECT * FROM orcamento_itens WHERE orcamento_id = ? AND ${vivo} ORDER BY ordem, id`,
    [orcamento.id],
  );
  // Copies the rows so that `mudar` can push, splice and edit in place while `linhas` keeps what
  // was read. `db_id` marks lines that already have a row; a newly pushed line has none.
  const itens: ItemDoOrcamento[] = linhas.map((linha) => ({ ...linha, db_id: linha.id }));
  await mudar(itens, orcamento);
  // The save below runs even if `mudar` left the list as it was. A quote known to the service has
  // its lines merged one by one; any other is rewritten whole.
  if (orcamento.server_id) {
    await salvarItensComMerge(
      c.bd,
      orcamento.id,
      itens,
      linhas.map(({ id }) => id),
    );
    return;
  }
  // Deletes and reinserts the lines, so they get new local ids and an `ordem` counted from 0. The
  // payload must carry these new ids as `local_id`, which is why each insert happens while its
  // entry is being built.
  await c.bd.transacao(async (tx) => {
    await tx.runAsync('DELETE FROM orcamento_itens WHERE orcamento_id = ?', [orcamento.id]);
    const enviados: Registro[] = [];
    for (const [ordem, item] of itens.entries()) {
      const colunas = ['tipo', 'descricao', 'unidade', 'quantidade', 'preco_unit', 'total', 'catalogo_id', 'pacote_id'];
      const linha = { ...recortar(item, colunas), orcamento_id: orcamento.id, ordem, _dirty: 1 };
      enviados.push({ ...payloadDoItem(linha), local_id: await inserir(tx, 'orcamento_itens', linha) });
    }
    await atualizar(tx, 'orcamentos', orcamento.id, { _dirty: 1 });
    // The quote has no server id on this path, so the local one is sent, together with the full
    // list of lines.
    await enqueueSync(tx, 'orcamentos', orcamento.id, 'update', { id: orcamento.id, itens: enviados });
  });
}

const HORARIO = [['data', 'hora', 'duracao_min', 'tecnico_id', 'tecnico_nome', 'tipo', 'presencial']];

/** What people do on their phones, with or without signal. */
export const TELAS = {
  async novoCliente({ bd, a, digitar }: Cena) {
    await criarCliente(bd, { nome: digitar(), tipo: 'pf', celular: `31 9${a}`, celular_whatsapp: 1 });
  },
  async editarCliente(c: Cena) {
    const antes = await escolher(c, 'clientes');
    if (!antes) return;
    const campo = ['email', 'celular', 'endereco', 'observacoes'][c.b % 4] as string;
    c.esquecer(antes[campo]);
    // The form holds all its columns, with only the chosen one changed; `antes` stays as read and
    // goes along, so old and new can be compared.
    const formulario = recortar({ ...antes, [campo]: c.digitar() }, [
      ...['email', 'telefone', 'celular', 'celular_whatsapp', 'whatsapp_numero', 'observacoes'],
      ...['cep', 'endereco', 'numero', 'complemento', 'bairro', 'cidade', 'estado'],
    ]);
    await salvarCliente(c.bd, antes.id, { antes, cliente: formulario, enviado: formulario });
  },
  async excluirCliente(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    if (!cliente) return;
    c.esquecer(...Object.values(cliente));
    await arquivarCliente(c.bd, cliente.id);
  },

  novoItem: (c: Cena) =>
    criar(c, 'catalogo', { descricao: c.digitar(), tipo: 'produto', preco: 10, estoque_atual: 5, ativo: 1 }),
  async editarItem(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (!item) return;
    const campo = ['marca', 'detalhes'][c.b % 2] as string;
    c.esquecer(item[campo]);
    const novos = { [campo]: c.digitar() };
    await c.bd.transacao(async (tx) => {
      await atualizar(tx, 'catalogo', item.id, { ...novos, _dirty: 1 });
      // When `soAlterados` returns nothing, an entry with an empty payload is still queued.
      await enqueueSync(tx, 'catalogo', item.id, 'update', soAlterados(novos, item) ?? {});
    });
  },
  async movimentarEstoque(c: Cena) {
    const item = await escolher(c, 'catalogo');
    // Moves 1 to 3 units: `b` = 5 is an entry of 3, `b` = 4 an exit of 2.
    if (item) await movimentarCatalogoLocal(c.bd, item.id, c.b % 2 ? 'entrada' : 'saida', 1 + (c.b % 3), null);
  },
  async especificarItem(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (!item) return;
    const specs = await c.bd.getAllAsync<{ id: number; chave: string; valor: string }>(
      `SELECT id, chave, valor FROM catalogo_specs WHERE catalogo_id = ? AND ${vivo} ORDER BY id`,
      [item.id],
    );
    // Odd `b` takes out the spec at index `b` % 3, if there is one; even `b` takes out none.
    // Together with the next choice, `b` = 1 only removes, `b` = 2 only adds, `b` = 3 swaps, and
    // `b` = 8 saves the list unchanged.
    const [trocada] = specs.splice(c.b % 3, c.b % 2);
    c.esquecer(trocada?.valor);
    const novas = c.b % 7 === 1 ? [] : [{ chave: 'Cor', valor: c.digitar(item.descricao) }];
    await salvarSpecsCatalogo(c.bd, item.id, [...specs, ...novas], 1);
  },
  excluirItem: (c: Cena) => excluir(c, 'catalogo'),

  async novoOrcamento(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const observacoes = c.digitar(cliente?.nome);
    const orcamento = { observacoes, numero: `RASCUNHO-${c.a}`, status: 'rascunho', cliente_id: cliente?.id ?? null };
    await criar(c, 'orcamentos', orcamento);
  },
  editarOrcamento: async (c: Cena) => editar(c, 'orcamentos', await escolher(c, 'orcamentos'), 'anotacoes'),
  excluirOrcamento: (c: Cena) => excluir(c, 'orcamentos'),
  novoItemDoOrcamento: (c: Cena) =>
    mudarItens(c, async (itens, { id, observacoes }) => {
      // The version must belong to this very quote, hence the filter on its id; the product may be
      // any live one. Either may be missing, and the link is then null.
      const [produto, versao] = [
        await escolher(c, 'catalogo'),
        await escolher(c, 'orcamento_pacotes', `orcamento_id = ${id}`),
      ];
      const ligacao = { catalogo_id: produto?.id ?? null, pacote_id: c.b % 2 ? (versao?.id ?? null) : null };
      const linha = { tipo: 'servico', unidade: 'un', quantidade: 1, preco_unit: 10, total: 10, ...ligacao };
      itens.push({ ...linha, descricao: c.digitar(observacoes) });
    }),
  editarItemDoOrcamento: (c: Cena) =>
    mudarItens(c, async (itens, { observacoes }) => {
      // On a quote without lines the index is NaN and `item` undefined, so no text is typed.
      const item = itens[c.b % itens.length];
      if (!item) return;
      c.esquecer(item.descricao);
      item.descricao = c.digitar(observacoes);
    }),
  // `|| 1` keeps the index at 0 for an empty list; splice then returns nothing and `esquecer`
  // receives undefined.
  removerItemDoOrcamento: (c: Cena) =>
    mudarItens(c, async (itens) => c.esquecer(itens.splice(c.b % (itens.length || 1), 1)[0]?.descricao)),
  async novaVersao(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    const versao = { orcamento_id: orcamento?.id, ordem: 1, recomendado: 0 };
    if (orcamento) await criar(c, 'orcamento_pacotes', { ...versao, nome: c.digitar(orcamento.observacoes) });
  },
  async excluirVersao(c: Cena) {
    // The condition `true` lists all rows: versions are deleted outright below, not marked.
    const versao = await escolher(c, 'orcamento_pacotes', 'true');
    if (!versao) return;
    await c.bd.transacao(async (bd) => {
      // Only a version without a server id has a pending creation to cancel, and this comes before
      // its row is deleted.
      if (!versao.server_id) await cancelarVersaoPendente(bd, versao.id);
      // Passes the open transaction as `bd`, so the removal belongs to the same unit of work as
      // the steps around it.
      await removerParte({ ...c, bd }, 'orcamento_pacotes', versao);
      // The lines outlive their version: they stay in the quote with the link cleared instead of
      // pointing at a deleted row.
      await bd.runAsync('UPDATE orcamento_itens SET pacote_id = NULL WHERE pacote_id = ?', [versao.id]);
    });
  },
  async novaCondicao(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    const condicao = { orcamento_id: orcamento?.id, ordem: 0 };
    if (orcamento)
      await criar(c, 'orcamento_condicoes_pagamento', { ...condicao, titulo: c.digitar(orcamento.observacoes) });
  },
  async escreverClausulas(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (!orcamento) return;
    const anteriores = await c.bd.getAllAsync<{ titulo: string }>(
      'SELECT titulo FROM orcamento_clausulas WHERE orcamento_id = ?',
      [orcamento.id],
    );
    c.esquecer(...anteriores.map(({ titulo }) => titulo));
    // Replaces the clauses with 0 to 2 new ones; `b` = 3 hands over an empty list. `digitar` runs
    // once per clause, so each title is a text of its own.
    const clausulas = Array.from({ length: c.b % 3 }, () => ({ titulo: c.digitar(orcamento.observacoes), texto: 'A' }));
    await salvarClausulasNaFila(c.bd, orcamento.id, clausulas);
  },

  async novaOs(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const os = { numero: `OS-${c.a}`, status: 'aberta', cliente_id: cliente?.id ?? null, valor: 0 };
    await criar(c, 'os', { ...os, titulo: c.digitar(cliente?.nome) });
  },
  async editarOs(c: Cena) {
    const os = await escolher(c, 'os');
    if (!os) return;
    const campo = ['descricao', 'notas_tecnico'][c.b % 2] as string;
    const texto = c.digitar();
    try {
      await salvarEdicaoOs(c.bd, os.id, os, { [campo]: texto });
      // The old text is given up only after the save has succeeded. If the edit is refused, the
      // old text still stands and the new one is forgotten instead.
      c.esquecer(os[campo]);
    } catch (erro) {
      // While an earlier edit awaits a decision, the screen keeps the text and says so.
      if (!/aguardando revisão/.test(String(erro))) throw erro;
      c.esquecer(texto);
    }
  },
  excluirOs: (c: Cena) => excluir(c, 'os'),
  /** Moves the order's open visit, or books one. */
  async agendarOs(c: Cena) {
    const os = await escolher(c, 'os');
    if (!os) return;
    // Books a one-hour window starting between 10:00 and 15:00; `b` = 4 gives 14:00 to 15:00. Both
    // hours must use the same remainder to agree with the 60 minutes.
    const horario = {
      ...{ data: '2030-05-03', janela_inicio: `${10 + (c.b % 6)}:00`, janela_fim: `${11 + (c.b % 6)}:00` },
      ...{ duracao_prevista_min: 60, tecnico_id: 1 + (c.a % 2), dia_inteiro: 0 },
    };
    // An order without a server id is referred to by its local id, and the extra
    // `origem_os_local_id` tells the two kinds of id apart. Otherwise the spread of `false` adds
    // nothing.
    const origem = {
      ...{ origem_tipo: 'os', origem_id: os.server_id ?? os.id, titulo: os.titulo },
      ...(!os.server_id && { origem_os_local_id: os.id }),
    };
    await c.bd.transacao(async (tx) => {
      const aberta = await tx.getFirstAsync<Linha>(
        `SELECT * FROM agenda_visitas WHERE origem_tipo = 'os' AND origem_id = ? AND status IN ('agendado', 'confirmado')
           AND ${vivo} ORDER BY data, janela_inicio`,
        [origem.origem_id],
      );
      // Reuses the earliest open visit, so booking again moves it instead of adding a second one.
      if (aberta) {
        await atualizar(tx, 'agenda_visitas', aberta.id, { ...horario, _dirty: 1 });
        const id = aberta.server_id ?? aberta.id;
        await enqueueSync(tx, 'agenda_visitas', aberta.id, 'update', { ...origem, ...horario, id });
      } else {
        const id = await inserir(tx, 'agenda_visitas', { ...origem, ...horario, status: 'agendado', _dirty: 1 });
        // `agendamento_os` goes only into the payload; the local row does not get it.
        await enqueueSync(tx, 'agenda_visitas', id, 'create', { ...origem, ...horario, agendamento_os: true });
      }
      const data_prevista = `${horario.data}T${horario.janela_inicio}:00`;
      // Mirrors the visit's time on the order, for example 2030-05-03T14:00:00. This sets no
      // `_dirty` and queues nothing for the order; the queued change is the visit's.
      await atualizar(tx, 'os', os.id, { data_prevista, hora_prevista: horario.janela_inicio });
    });
  },
  async novaParteDaOs(c: Cena) {
    const os = await escolher(c, 'os');
    const [tabela, campo, mais] = parteDaOs(c);
    const parte = { ...mais, os_id: os?.id };
    if (os) await criar(c, tabela, { ...parte, [campo]: c.digitar(os.titulo) }, { os_id: os.server_id ?? os.id });
  },
  async editarParteDaOs(c: Cena) {
    const [tabela, campo] = parteDaOs(c);
    await editar(c, tabela, await escolher(c, tabela, 'true'), campo);
  },
  async removerParteDaOs(c: Cena) {
    const [tabela] = parteDaOs(c);
    await removerParte(c, tabela, await escolher(c, tabela, 'true'));
  },

  async novoCompromisso(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const horario = { data: '2030-05-02', hora: `${10 + (c.b % 4)}:00`, duracao_min: 60, tecnico_id: 1 + (c.a % 2) };
    const compromisso = { ...horario, tipo: 'reuniao', status: 'pendente', cliente_id: cliente?.id ?? null };
    await criar(c, 'agenda_compromissos', { ...compromisso, titulo: c.digitar(cliente?.nome) });
  },
  async editarCompromisso(c: Cena) {
    const antes = await escolher(c, 'agenda_compromissos');
    if (!antes) return;
    const formulario: Record<string, unknown> = recortar(antes, [
      'data',
      'hora',
      'duracao_min',
      'tecnico_id',
      'tipo',
      'local',
    ]);
    // New appointments start between 10:00 and 13:00 and moved ones between 14:00 and 18:00, so a
    // first move always changes the hour. `b` = 3 gives 17:00.
    if (c.b % 3 === 0) formulario.hora = `${14 + (c.b % 5)}:00`;
    else {
      c.esquecer(antes.local);
      formulario.local = c.digitar();
    }
    const mudancas = soAlterados(formulario, antes, HORARIO);
    // Moving to the hour it already has leaves no difference, and then neither the row nor the
    // queue is touched.
    if (!mudancas) return;
    await c.bd.transacao(async (tx) => {
      await atualizar(tx, 'agenda_compromissos', antes.id, { ...formulario, _dirty: 1 });
      const id = antes.server_id ?? antes.id;
      await enqueueSync(tx, 'agenda_compromissos', antes.id, 'update', { id, ...mudancas });
    });
  },
  excluirCompromisso: (c: Cena) => excluir(c, 'agenda_compromissos'),

  async novoRecibo(c: Cena) {
    const [cliente, os] = [await escolher(c, 'clientes'), await escolher(c, 'os')];
    const orcamento = await escolher(c, 'orcamentos');
    const recibo = {
      ...{ numero: `REC-PROV-${c.a}`, cliente_id: cliente?.id ?? null, cliente_nome: 'Cliente', valor: 30 },
      ...{ status_recibo: 'recebido', id_os: os?.id ?? null, referencia: c.digitar(cliente?.nome) },
    };
    // The two amounts add up to the receipt's `valor` of 30; keep them in step.
    const pagamentos = [
      { forma: 'PIX', valor: 10, parcelas: 1 },
      { forma: 'Boleto', valor: 20, parcelas: 2 },
    ];
    // The row stores the quote's local id, but the payload names it by server id, or by
    // `orcamento_local_id` while it has none.
    const ligacao = orcamento?.server_id
      ? { id_orcamento: orcamento.server_id }
      : { orcamento_local_id: orcamento?.id ?? null };
    await c.bd.transacao(async (tx) => {
      const id = await inserir(tx, 'recibos', { ...recibo, id_orcamento: orcamento?.id ?? null, _dirty: 1 });
      // The table's columns are named differently from the payload's fields, so `forma` and
      // `parcelas` are renamed for the insert and queued as they are.
      for (const { forma: forma_pagamento, valor, parcelas: num_parcelas } of pagamentos)
        await inserir(tx, 'recibo_pagamentos', { recibo_id: id, forma_pagamento, valor, num_parcelas });
      const sync_chave = novaSyncChave('recibo');
      await enqueueSync(tx, 'recibos', id, 'create', { sync_chave, ...recibo, ...ligacao, pagamentos });
    });
  },
  async mudarRecibo(c: Cena) {
    const recibo = await escolher(c, 'recibos');
    const status_recibo = ['recebido', 'a_receber', 'em_atraso'][c.b % 3];
    if (recibo) await alterarReciboLocal(c.bd, recibo.id, { status_recibo });
  },
  async excluirRecibo(c: Cena) {
    const recibo = await escolher(c, 'recibos');
    if (!recibo) return;
    // `referencia` is the one text that `novoRecibo` types, so it is the only one to give up.
    c.esquecer(recibo.referencia);
    await alterarReciboLocal(c.bd, recibo.id, { _deleted: 1 });
  },
} satisfies Record<string, (cena: Cena) => Promise<unknown>>;

/**
 * Derived from the keys, so an action added to or removed from `TELAS` changes this type as well.
 */
export type Tela = keyof typeof TELAS;
