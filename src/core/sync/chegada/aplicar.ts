import type { Banco } from '@/core/db/banco';
import { temColuna } from '@/core/db/esquema';
import { sqlNovoId } from '@/core/db/ids';
import { citar, ehRegistro, type Registro } from '@/core/db/linhas';
import type { MapaIds } from '@/core/sync/ganchos';
import { nomear } from '@/core/sync/nomes/identidade';
import { reconhecerSemNome } from '@/core/sync/nomes/semNome';
import { REGISTROS } from '@/registros/todos';
import { agruparPorChaves, comLinhas, gravar, type Linha, paiDe, sqlDeAlteracao, sqlDeInsercao } from './gravacao';

/** What the steps of one pull share. */
export interface Recebimento {
  bd: Banco;
  resposta: Registro;
  /** Rows confirmed since the request left, by table: the answer does not know their change yet. */
  confirmados: ReadonlyMap<string, ReadonlySet<number>>;
  /** Quotes (service ids) of which something could not be stored. */
  orcamentosComFalha: Set<number>;
  /** Records were left for the next pull. */
  adiados: boolean;
}

/** Small enough to keep the screen responsive; larger steps are not faster. */
export const REGISTROS_POR_COMANDO = 500;

const json = (ids: Iterable<unknown> = []) => JSON.stringify([...ids]);

type Id = number | string;
const ehId = (valor: unknown): valor is Id => (typeof valor === 'number' || typeof valor === 'string') && valor !== 0;

const seDizApagado = ({ _deleted }: Registro) => Number(_deleted) === 1;

/** Finds the rows of these records, and chooses ids for the records that have none. */
async function escolherIds(tx: Banco, tabela: string, ids: readonly Id[], naFila: ReadonlySet<Id>) {
  const t = citar(tabela);
  const pedidos = '(SELECT value FROM json_each($ids))';
  const presentes = await tx.getAllAsync<{ id: Id; server_id: Id | null; _dirty: number }>(
    temColuna(tabela, 'server_id')
      ? `SELECT id, server_id, _dirty FROM ${t} WHERE server_id IN ${pedidos} OR id IN ${pedidos}`
      : `SELECT id, id AS server_id, 0 AS _dirty FROM ${t} WHERE id IN ${pedidos}`,
    { $ids: json(ids) },
  );
  const conhecidos = new Map<Id, Id>();
  for (const { id, server_id } of presentes) if (server_id !== null) conhecidos.set(server_id, id);
  const ocupados = new Map(presentes.map((linha) => [linha.id, linha]));
  const novos = new Map<Id, Id>();
  // Service orders and their parts refuse negative ids.
  const crescente = tabela === 'os' || REGISTROS[tabela]?.identidade?.refs?.os_id !== undefined;
  let proximo: number | undefined;
  for (const id of ids) {
    if (conhecidos.has(id) || novos.has(id)) continue;
    const ocupante = ocupados.get(id);
    if (!ocupante && !naFila.has(id)) novos.set(id, id);
    else if (ocupante?.server_id === null && !ocupante._dirty && !naFila.has(id)) conhecidos.set(id, id);
    else {
      const livre = await tx.getFirstAsync<{ id: number }>(`SELECT ${sqlNovoId(tabela, { crescente })} AS id`);
      proximo = proximo === undefined ? (livre?.id ?? -1) : proximo + (crescente ? 1 : -1);
      novos.set(id, proximo);
    }
  }
  return { conhecidos, novos };
}

/**
 * The row that already holds what no two rows may share with this record: it is the same record. One with unsent changes
 * stays as it is; `espera` tells whether those are on their way.
 */
async function acharIgual(tx: Banco, tabela: string, colunas: readonly string[], linha: Linha) {
  const { unicas } = REGISTROS[tabela]?.identidade ?? {};
  if (!unicas?.every((coluna) => colunas.includes(coluna))) return undefined;
  const t = citar(tabela);
  const iguais = unicas.map((coluna) => `${t}.${citar(coluna)} = n.${citar(coluna)}`);
  const naFila = `SELECT entidade_id FROM sync_queue WHERE entidade = '${tabela}'`;
  const achada = await tx.getFirstAsync<{ id: number; livre: number; espera: number }>(
    `${comLinhas(tabela, colunas)} SELECT ${t}.id, _dirty = 0 AND ${t}.id NOT IN (${naFila}) AS livre,
       ${t}.id IN (${naFila} AND coalesce(falha_permanente, 0) = 0) AS espera
     FROM ${t}, n WHERE ${iguais.join(' AND ')}`,
    { $linhas: JSON.stringify([linha]), $paisConfirmados: '[]' },
  );
  return achada ?? undefined;
}

function parametrosDe({ confirmados }: Recebimento, tabela: string) {
  const [, tabelaDoPai = ''] = paiDe(tabela) ?? [];
  return { $confirmados: json(confirmados.get(tabela)), $paisConfirmados: json(confirmados.get(tabelaDoPai)) };
}

/** A quote that could not be stored whole is asked for again. */
function aoRecusar({ orcamentosComFalha }: Recebimento, tabela: string, colunas: readonly string[]) {
  const [colunaDoPai = ''] = paiDe(tabela) ?? [];
  return async ([, id, ...valores]: Linha, erro: unknown) => {
    console.warn(`[sync] Falha ao upsert em ${tabela}:`, String(erro));
    const orcamento = Number(tabela === 'orcamentos' ? id : valores[colunas.indexOf(colunaDoPai)]);
    if (tabela.startsWith('orcamento') && orcamento > 0) orcamentosComFalha.add(orcamento);
  };
}

/** Of a deletion, also the service's id of what it deletes: the row knows it best, but may be gone. */
const naFilaDe = (tabela: string) => `
  SELECT entidade_id AS id, CASE WHEN operacao = 'delete' AND coalesce(falha_permanente, 0) = 0 AND json_valid(payload)
    THEN coalesce(${temColuna(tabela, 'server_id') ? `(SELECT server_id FROM ${citar(tabela)} WHERE id = entidade_id), ` : ''}
      payload ->> 'server_id', payload ->> 'id') END AS apagado
  FROM sync_queue WHERE entidade = ?`;

/**
 * The parents (service ids) of parts whose creation went out without an answer. A new part of theirs may be that same
 * one: stored now, it would show twice, and count twice in a total.
 */
async function paisSemResposta(tx: Banco, tabela: string): Promise<ReadonlySet<unknown>> {
  const [coluna, alvo] = paiDe(tabela) ?? [];
  if (!coluna || !alvo || !temColuna(alvo, 'server_id')) return new Set();
  const pais = await tx.getAllAsync<{ server_id: number }>(
    `SELECT p.server_id FROM sync_queue f JOIN ${citar(tabela)} t ON t.id = f.entidade_id
       JOIN ${citar(alvo)} p ON p.id = t.${citar(coluna)}
     WHERE f.entidade = ? AND f.operacao = 'create' AND f.sem_resposta = 1 AND coalesce(f.falha_permanente, 0) = 0`,
    [tabela],
  );
  return new Set(pais.map(({ server_id }) => server_id));
}

/**
 * Stores a section of the answer: each record in its row, or in a new one. Rows with unsent changes stay as they are.
 * Returns where each record went.
 */
export async function _upsertComServerId(
  recebimento: Recebimento,
  tabela: string,
  secao: unknown = recebimento.resposta[tabela],
  preparar = (registro: Registro): Registro => registro,
): Promise<MapaIds> {
  const mapa = new Map<number, number>();
  if (!Array.isArray(secao) || secao.length === 0) return mapa;
  const { bd } = recebimento;
  const { porUltimo = [] } = REGISTROS[tabela]?.identidade ?? {};
  const [colunaDoPai = ''] = paiDe(tabela) ?? [];
  await reconhecerSemNome(bd, tabela, secao, recebimento.confirmados.get(tabela));

  async function gravarIguais(
    tx: Banco,
    { colunas, registros }: ReturnType<typeof agruparPorChaves>[number],
    { conhecidos, novos }: Awaited<ReturnType<typeof escolherIds>>,
    existem: boolean,
  ) {
    const parametros = parametrosDe(recebimento, tabela); // here, as a push confirms rows between two transactions
    const linhas = (locais: ReadonlyMap<unknown, Id>, quais = colunas): Linha[] =>
      registros
        .filter(({ id }) => locais.has(id))
        .map((registro) => [locais.get(registro.id), registro.id, ...quais.map((coluna) => registro[coluna])]);
    const recusada = aoRecusar(recebimento, tabela, colunas);
    const alteracao = { tx, sql: sqlDeAlteracao(tabela, colunas, existem), parametros, recusada };
    await gravar(alteracao, linhas(conhecidos));
    const ultimas = colunas.filter((coluna) => porUltimo.includes(coluna));
    if (ultimas.length > 0)
      await gravar({ ...alteracao, sql: sqlDeAlteracao(tabela, ultimas, existem) }, linhas(conhecidos, ultimas));

    const recusadaNova = async (linha: Linha, erro: unknown) => {
      const [, id, ...valores] = linha;
      const igual = await acharIgual(tx, tabela, colunas, linha);
      if (igual?.livre) await gravar(alteracao, [[await nomear(tx, tabela, igual.id, Number(id)), id, ...valores]]);
      else if (igual?.espera)
        recebimento.adiados = true; // its user may still withdraw it
      else await recusada(linha, erro);
    };
    await gravar({ ...alteracao, sql: sqlDeInsercao(tabela, colunas), recusada: recusadaNova }, linhas(novos));
  }

  for (let inicio = 0; inicio < secao.length; inicio += REGISTROS_POR_COMANDO) {
    const registros = secao
      .slice(inicio, inicio + REGISTROS_POR_COMANDO)
      .filter((registro): registro is Registro => ehRegistro(registro) && ehId(registro.id))
      .map(preparar);
    await bd.transacao(async (tx) => {
      const fila = await tx.getAllAsync<{ id: Id; apagado: Id | null }>(naFilaDe(tabela), [tabela]);
      const naFila = new Set(fila.map(({ id }) => id));
      const ids = await escolherIds(tx, tabela, registros.map(({ id }) => id).filter(ehId), naFila);
      // What the user deletes here does not come back while the service has yet to hear of it.
      for (const { apagado } of fila) if (apagado) ids.novos.delete(apagado);
      if (fila.length > 0) {
        const incertos = await paisSemResposta(tx, tabela);
        for (const { id, [colunaDoPai]: pai } of registros)
          if (incertos.has(pai) && ehId(id) && ids.novos.delete(id)) recebimento.adiados = true;
      }
      // A record that says it is deleted neither gets a row nor brings one back.
      const apagados = registros.filter(seDizApagado);
      for (const { id } of apagados) if (ehId(id)) ids.novos.delete(id);
      const vivos = registros.filter((registro) => !seDizApagado(registro));
      for (const grupo of agruparPorChaves(tabela, vivos)) await gravarIguais(tx, grupo, ids, true);
      for (const grupo of agruparPorChaves(tabela, apagados)) await gravarIguais(tx, grupo, ids, false);
      for (const [id, local] of [...ids.conhecidos, ...ids.novos]) mapa.set(Number(id), Number(local));
    });
  }
  return mapa;
}

/**
 * Replaces the lines of each parent as a whole, as they have no life of their own: all of them, or none where one cannot
 * be stored. A parent counts as sent when the section holds a line of it or when it is in `pais`.
 */
export async function substituirLinhas(recebimento: Recebimento, tabela: string, pais: unknown = []): Promise<void> {
  const { bd, resposta } = recebimento;
  const secao = resposta[tabela];
  const [coluna, alvo] = paiDe(tabela) ?? [];
  if (!Array.isArray(secao) || !Array.isArray(pais) || !coluna || !alvo) return;
  const porPai = new Map<number, Registro[]>();
  // A line that cannot be read may be any parent's: then the section does not say who has none.
  if (secao.every((linha) => ehRegistro(linha) && linha[coluna]))
    for (const pai of pais) if (ehRegistro(pai)) porPai.set(Number(pai.id), []);
  for (const linha of secao) {
    if (!ehRegistro(linha) || !linha[coluna]) continue;
    const irmas = porPai.get(Number(linha[coluna]));
    if (irmas) irmas.push(linha);
    else porPai.set(Number(linha[coluna]), [linha]);
  }

  const substituir = async (ids: readonly number[]): Promise<void> => {
    const recusados = new Set<number>();
    const linhas = ids.flatMap((id) => porPai.get(id) ?? []);
    try {
      await bd.transacao(async (tx) => {
        const parametros = parametrosDe(recebimento, tabela);
        await tx.runAsync(
          `DELETE FROM ${citar(tabela)} WHERE ${citar(coluna)} IN (
             SELECT id FROM ${citar(alvo)} WHERE server_id IN (SELECT value FROM json_each($pais))
               AND _dirty = 0 AND id NOT IN (SELECT value FROM json_each($paisConfirmados)))`,
          { $pais: json(ids), $paisConfirmados: parametros.$paisConfirmados },
        );
        for (const { colunas, registros } of agruparPorChaves(tabela, linhas)) {
          const avisar = aoRecusar(recebimento, tabela, colunas);
          const recusada = (linha: Linha, erro: unknown) => {
            recusados.add(Number(linha[2 + colunas.indexOf(coluna)]));
            return avisar(linha, erro);
          };
          await gravar(
            { tx, sql: sqlDeInsercao(tabela, colunas), parametros, recusada },
            // Nothing names these rows, so any free id does: older apps numbered them on their own.
            registros.map((registro) => [null, registro.id, ...colunas.map((nome) => registro[nome])]),
          );
        }
        if (recusados.size > 0) throw new Error('A line was refused.');
      });
    } catch (erro) {
      if (recusados.size === 0) throw erro;
      await substituir(ids.filter((id) => !recusados.has(id)));
    }
  };

  let ids: number[] = [];
  let linhas = 0;
  for (const [id, suas] of porPai) {
    ids.push(id);
    linhas += suas.length;
    if (Math.max(ids.length, linhas) < REGISTROS_POR_COMANDO) continue;
    await substituir(ids);
    [ids, linhas] = [[], 0];
  }
  if (ids.length > 0) await substituir(ids);
}
