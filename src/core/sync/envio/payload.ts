import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { ehIdDaqui, PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { citar, ehRegistro, type Registro } from '@/core/db/linhas';
import { chaveDeDescartado, chaveDeSemNome } from '@/core/sync/nomes/anotacoes';
import { CHAVES, chavesDe, comIdentidade, lerPayload, type Nome } from '@/core/sync/nomes/referencias';
import { REGISTROS } from '@/registros/todos';
import { resolverMensagens } from './mensagens';

type Selecao = {
  tx: Banco;
  /** Records (`table:id`) whose creation waits, so that the service does not learn of them yet. */
  esperando: Set<string>;
  /** Nothing else is sent along: a creation on its way has not arrived. */
  sozinha?: boolean;
};

/** A change that can never be sent, with the reason for the user. */
export class ErroDaAlteracao extends Error {}

export const SO_NESTE_APARELHO = 'Esta alteração pertence a um registro que foi descartado e só existe neste aparelho.';

/**
 * The items of a new quote travel inside its changes, as the whole list, and get their names with the answer. An empty
 * list has one line without an item.
 */
export const ITENS_EMBUTIDOS = `
  SELECT f.id AS alteracao, f.entidade_id AS orcamento, j.value ->> 'local_id' AS item
  FROM sync_queue f LEFT JOIN json_each(f.payload, '$.itens') j
  WHERE f.entidade = 'orcamentos' AND CASE WHEN json_valid(f.payload) THEN json_type(f.payload, '$.itens') END = 'array'`;

export const viajaNoOrcamento = async (tx: Banco, item: number) =>
  (await tx.getFirstAsync(`${ITENS_EMBUTIDOS} AND item = ? LIMIT 1`, [item])) !== null;

/** Arriving later, such a list would undo the change of one item. */
const ATRAS_DA_LISTA = `SELECT 1 FROM (${ITENS_EMBUTIDOS})
  WHERE alteracao < $alteracao AND (item = $id OR orcamento = (SELECT orcamento_id FROM orcamento_itens WHERE id = $id))
  LIMIT 1`;

/** A pendency that a visit's result opens is not there before that result has arrived. */
const ATRAS_DO_RESULTADO = `SELECT 1 FROM sync_queue f JOIN agenda_visitas v ON v.id = f.entidade_id
  WHERE f.entidade = 'agenda_visitas' AND f.id < $alteracao AND $id IN (v.id, v.server_id)
    AND instr(f.payload, '"resultado_visita_json"') LIMIT 1`;

/** Behind a change of the order about which its user has yet to decide, its later ones (`f`) stand still. */
const PARADA = `EXISTS (SELECT 1 FROM sync_queue
  WHERE entidade = f.entidade AND entidade_id = f.entidade_id AND id <= f.id AND falha_permanente = 1)`;

/** The order's change from which this one follows (`_segue`), while it is in the queue: the service has to take it first. */
export const mudancaDeOrigem = async (tx: Banco, { _segue: origem }: Registro) =>
  origem
    ? tx.getFirstAsync<{ parada: number }>(`SELECT ${PARADA} AS parada FROM sync_queue f WHERE id = ?`, [
        Number(origem),
      ])
    : null;

/** An order sends one change at a time. A booking that overtakes them alters it, too, and would pass for a colleague's. */
const ATRAS_DA_OS = `SELECT 1 FROM agenda_visitas v
  JOIN os ON os.id = v.origem_os_local_id OR os.server_id = v.origem_id
  JOIN sync_queue f ON f.entidade = 'os' AND f.entidade_id = os.id AND f.id < $alteracao
  WHERE v.id = $id AND v.origem_tipo = 'os' AND NOT ${PARADA}
    AND EXISTS (SELECT 1 FROM sync_queue WHERE entidade = 'os' AND entidade_id = os.id AND id < f.id) LIMIT 1`;

/** Whether a change has to wait for something else than its references. */
async function vemDepois(tx: Banco, { id, entidade, entidade_id }: Entrada, dados: Registro): Promise<boolean> {
  if (await mudancaDeOrigem(tx, dados)) return true;
  const ha = async (sql: string, $id: number) => (await tx.getFirstAsync(sql, { $alteracao: id, $id })) !== null;
  if (entidade === 'orcamento_itens') return ha(ATRAS_DA_LISTA, entidade_id);
  if (entidade === 'agenda_visitas') return 'data' in dados && ha(ATRAS_DA_OS, entidade_id);
  const visita = entidade === 'os_pendencias' && Number(dados.agenda_visita_id);
  return visita ? ha(ATRAS_DO_RESULTADO, visita) : false;
}

/** Undefined when this phone has neither the row nor its creation. */
export async function nomeDe(
  { tx, esperando, sozinha }: Selecao,
  tabela: string,
  id: number,
): Promise<Nome | 'só aqui' | undefined> {
  const comNome = temColuna(tabela, 'server_id');
  if (!comNome && id > 0) return id;
  const linha = await tx.getFirstAsync<Record<'existe' | 'nome' | 'apagada' | 'recusada', number | null>>(
    `SELECT count(*) AS existe, ${comNome ? 'max(server_id)' : 'NULL'} AS nome,
       ${temColuna(tabela, '_deleted') ? 'max(_deleted)' : 0} AS apagada,
       (SELECT max(coalesce(falha_permanente, 0)) FROM sync_queue
          WHERE entidade = $tabela AND entidade_id = $id AND operacao = 'create') AS recusada
     FROM ${citar(tabela)} WHERE id = $id`,
    { $tabela: tabela, $id: id },
  );
  if (linha?.nome) return linha.nome;
  if (linha?.recusada === 1 || esperando.has(`${tabela}:${id}`)) return 'parado';
  // The service knows this phone's ids also of the records that it has confirmed without naming them.
  if (linha?.recusada === 0 || (await configGet(tx, chaveDeSemNome(tabela, id))))
    return sozinha ? 'parado' : 'a caminho';
  if (await configGet(tx, chaveDeDescartado(tabela, id))) return 'só aqui';
  if (!linha?.existe) return undefined;
  // Earlier versions of the app stored pulled rows by the service's id alone.
  if (!ehIdDaqui(id)) return id;
  // Deleted before its creation left, it will never have a name; any other may get one from a pull.
  return linha.apagada ? 'só aqui' : 'parado';
}

/** The same for a change that is nothing without the record. */
async function nomeExigido(selecao: Selecao, tabela: string, id: number): Promise<Nome | undefined> {
  const nome = await nomeDe(selecao, tabela, id);
  if (nome === 'só aqui') throw new ErroDaAlteracao(SO_NESTE_APARELHO);
  return nome;
}

/** The rows that this one points at now, by table: an item may have been exchanged since its change was queued. */
async function referenciasAtuais(
  { tx }: Selecao,
  entidade: string,
  id: unknown,
): Promise<Readonly<Record<string, number>>> {
  const { atuais = [], refs = {} } = REGISTROS[entidade]?.identidade ?? {};
  if (atuais.length === 0 || !id) return {};
  const linha = await tx.getFirstAsync<Record<string, number | null>>(
    `SELECT ${atuais.map(citar)} FROM ${citar(entidade)} WHERE id = ?`,
    [Number(id)],
  );
  return Object.fromEntries(atuais.flatMap((coluna) => (linha?.[coluna] ? [[refs[coluna], linha[coluna]]] : [])));
}

/** The change with the service's ids in place of this phone's, or null while it has to wait for one. */
async function comReferencias(
  selecao: Selecao,
  entidade: string,
  id: unknown,
  dados: Registro,
): Promise<Registro | null> {
  const atuais = await referenciasAtuais(selecao, entidade, id);
  const saida: Record<string, unknown> = { ...dados };
  for (const chave of chavesDe(dados)) {
    const { tabela = '', marcador, marcadorEm, vazia, copia } = CHAVES[chave] ?? {};
    const local = Number(atuais[tabela] ?? ((marcador && dados[marcador]) || dados[chave]));
    const nome = local ? await nomeExigido(selecao, tabela, local) : undefined;
    const semMarcador = !marcador || marcadorEm?.test(entidade) === false;
    if (nome === 'parado' || (nome === 'a caminho' && semMarcador)) return null;
    if (typeof nome === 'number') {
      if (marcador) delete saida[marcador];
      saida[chave] = nome;
      if (copia) saida[copia] = nome;
    } else if (nome === 'a caminho' && marcador) {
      saida[marcador] = local;
      if (vazia) saida[chave] = null;
    } else if (local < 0 && !marcador) saida[chave] = null; // the record is gone
  }
  return saida;
}

/** The values that an edit started from, with the ids that the service knows. */
async function baseComReferencias(selecao: Selecao, base: Registro, oficial: boolean): Promise<Registro> {
  const saida: Record<string, unknown> = { ...base };
  for (const chave of chavesDe(base)) {
    if (oficial && chave === 'cliente_id') continue;
    const nome = await nomeDe(selecao, CHAVES[chave]?.tabela ?? '', Number(base[chave]));
    if (typeof nome === 'number') saida[chave] = nome;
  }
  return saida;
}

/**
 * A receipt goes by its number too, which the service may have changed since. Where its quote was changed, the edit tells
 * which one it has now, or that it has none; null while that quote has no name yet.
 */
async function resolverReciboSync(selecao: Selecao, id: number, dados: Registro): Promise<Registro | null> {
  const recibo = await selecao.tx.getFirstAsync<{ numero: string; id_orcamento: number | null }>(
    'SELECT numero, id_orcamento FROM recibos WHERE id = ?',
    [id],
  );
  if (!recibo) throw new ErroDaAlteracao('Recibo local não encontrado; operação preservada.');
  if (!('id_orcamento' in dados)) return { id, ...dados, numero: recibo.numero };
  const { id_orcamento: _enfileirado, ...demais } = dados;
  const nome = recibo.id_orcamento ? await nomeDe(selecao, 'orcamentos', recibo.id_orcamento) : null;
  if (nome === 'parado' || nome === 'a caminho') return null;
  const ligacao = nome !== undefined && { id_orcamento: nome === 'só aqui' ? null : nome };
  return { id, ...demais, numero: recibo.numero, ...ligacao };
}

/** Lists of records inside a change, with the table that keeps them here. */
const LISTAS: Readonly<Record<string, string>> = { itens: 'orcamento_itens', composicao: '' };

/** Records inside a change name others too: a quote's items, an item's parts. */
async function comListas(selecao: Selecao, dados: Registro): Promise<Registro | null> {
  const saida: Record<string, unknown> = { ...dados };
  for (const [chave, tabela] of Object.entries(LISTAS)) {
    const lista = dados[chave];
    if (!Array.isArray(lista)) continue;
    const itens: unknown[] = [];
    for (const item of lista) {
      const nomeado = ehRegistro(item) && (await comReferencias(selecao, tabela, item.local_id, item));
      const completo = nomeado && (await comListas(selecao, nomeado));
      if (!completo) return null;
      itens.push(
        chave === 'composicao' && completo.catalogo_local_id ? { ...completo, id_item_catalogo: null } : completo,
      );
    }
    saida[chave] = itens;
  }
  return saida;
}

export type Entrada = {
  id: number;
  entidade: string;
  entidade_id: number;
  operacao: 'create' | 'update' | 'delete';
  payload: string;
};

/** The deletion of a record that only this phone had: the service has nothing to learn. */
export const soApagaAqui = async (tx: Banco, { entidade, entidade_id, operacao }: Entrada) =>
  operacao === 'delete' && (await configGet(tx, chaveDeDescartado(entidade, entidade_id))) !== null;

/** A change of a record that exists names it as the service does. Null for a receipt whose quote has no name yet. */
async function comNomeDoRegistro(selecao: Selecao, entrada: Entrada, dados: Registro): Promise<Registro | null> {
  const { entidade, entidade_id: id, operacao } = entrada;
  const identidade = REGISTROS[entidade]?.identidade;
  if (operacao === 'create' || !identidade || !temColuna(entidade, 'id')) return dados;
  const { chaves = ['id'], porChave } = identidade;
  if (porChave && dados[porChave] && !dados.id) return dados;
  const completos = entidade === 'recibos' ? await resolverReciboSync(selecao, id, dados) : dados;
  if (!completos) return null;
  const nomeado = chaves.some((chave) => completos[chave]);
  // A pull may have taken the row away. Below the ids made here, it had the service's own.
  const doServico = !nomeado && id > 0 && id < PRIMEIRO_ID_DAQUI ? id : undefined;
  const nome = (await nomeExigido(selecao, entidade, id)) ?? doServico;
  return nome === undefined ? completos : comIdentidade(entidade, completos, id, nome);
}

/**
 * What the service receives for a queued change: its ids in place of this phone's, or markers for records that it is
 * about to learn of. Null while the change has to wait.
 */
export async function resolverPayload(selecao: Selecao, entrada: Entrada): Promise<Registro | null> {
  const { entidade, entidade_id: id } = entrada;
  const guardados = lerPayload(entrada.payload);
  if (await vemDepois(selecao.tx, entrada, guardados)) return null;
  const nomeados = await comNomeDoRegistro(selecao, entrada, guardados);
  const referidos = nomeados && (await comReferencias(selecao, entidade, id, nomeados));
  const completos = referidos && (await comListas(selecao, referidos));
  const dados = completos && resolverMensagens(completos);
  if (!dados) return null;

  const { _segue, _andamento, _base, _os_base, _os_base_cliente_oficial, orcamento_local_id, ...resto } = dados;
  const saida: Record<string, unknown> = resto;
  // A quote's own changes carry its local id in the key itself, a receipt only under the marker.
  if (entidade === 'recibos' && orcamento_local_id !== undefined) {
    delete saida.id_orcamento;
    saida.orcamento_local_id = orcamento_local_id;
  }
  // Nobody compares what follows from another change: it has been decided there.
  if (ehRegistro(_base) && !_segue) saida._base = await baseComReferencias(selecao, _base, false);
  if (ehRegistro(_os_base))
    saida._os_base = await baseComReferencias(selecao, _os_base, Boolean(_os_base_cliente_oficial));
  return saida;
}

/**
 * A new record as a request of its own sends it, outside the queue: with the service's ids. Null where the service does
 * not know something that the record names.
 */
export const paraPedido = (tx: Banco, entidade: string, dados: Registro) =>
  resolverPayload(
    { tx, esperando: new Set(), sozinha: true },
    { id: 0, entidade, entidade_id: 0, operacao: 'create', payload: JSON.stringify(dados) },
  ).catch((erro: unknown) => {
    if (erro instanceof ErroDaAlteracao) return null;
    throw erro;
  });
