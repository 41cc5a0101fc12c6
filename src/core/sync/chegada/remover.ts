import type { Banco } from '@/core/db/banco';
import { temColuna } from '@/core/db/esquema';
import { citar, ehRegistro } from '@/core/db/linhas';
import { FOTO_DA_OS_PENDENTE } from '@/core/sync/espera/pendentes';
import { ganchos } from '@/core/sync/ganchos';
import { REGISTROS } from '@/registros/todos';
import type { Recebimento } from './aplicar';
import { paiDe } from './gravacao';

/** Ids from a list of the answer, or from one column of its records. */
function idsDe(lista: unknown, coluna?: string): number[] {
  if (!Array.isArray(lista)) return [];
  return lista.map((item) => Number(coluna && ehRegistro(item) ? item[coluna] : item)).filter((id) => id > 0);
}

const json = (ids: Iterable<unknown> = []) => JSON.stringify([...ids]);
const em = (parametro: string) => `IN (SELECT value FROM json_each(${parametro}))`;
const naFila = (tabela: string) => `IN (SELECT entidade_id FROM sync_queue WHERE entidade = '${tabela}')`;

/** The rows of these records of the service. Earlier versions of the app stored some by the service's id alone. */
export const linhasDe = (tabela: string, ids: string) =>
  `(server_id ${em(ids)} OR server_id IS NULL AND id ${em(ids)} AND _dirty = 0 AND id NOT ${naFila(tabela)})`;

/** The service knows the row, but not among these. Without the first part, an empty list would stand for all rows. */
const sumida = (id: string, presentes: string) => `${id} > 0 AND ${id} NOT ${em(presentes)}`;

/** The row has no unsent change, and the answer knows its newest state. */
function parada(tabela: string): string {
  const semMarca = temColuna(tabela, '_dirty') ? 'coalesce(_dirty, 0) = 0 AND ' : '';
  return `${semMarca}id NOT ${naFila(tabela)} AND id NOT ${em('$confirmados')}`;
}

/** Parts of a quote that no change carries any more: given up here, or known to the service without its telling so. */
const soltas = (tabela: string) =>
  `server_id IS NULL AND _dirty = 0 AND id NOT ${naFila(tabela)}${tabela === 'orcamento_fotos' ? ' AND enviada = 1' : ''}`;

/**
 * The parts of a record come complete: those that the section lacks are gone, unless they were edited here.
 * A parent counts as sent when one of its parts is in the section or when it is in `paisDaResposta`; with `pouparEditados`,
 * one with unsent changes keeps its parts.
 */
export async function _removerFilhosOrfaos(
  { bd, resposta, confirmados }: Recebimento,
  tabela: string,
  paisDaResposta?: unknown,
  pouparEditados = REGISTROS[tabela]?.identidade?.doPai === true,
): Promise<void> {
  const secao = resposta[tabela];
  const [coluna, alvo] = paiDe(tabela) ?? [];
  if (!Array.isArray(secao) || !coluna || !alvo) return;
  const enviados = new Set([...idsDe(paisDaResposta, 'id'), ...idsDe(secao, coluna)]);
  if (enviados.size === 0) return;
  const sobras = [sumida('server_id', '$presentes'), ...(alvo === 'orcamentos' ? [soltas(tabela)] : [])];
  await bd.runAsync(
    `DELETE FROM ${citar(tabela)}
     WHERE ${citar(coluna)} IN (SELECT id FROM ${citar(alvo)} WHERE ${linhasDe(alvo, '$paisDaResposta')}
         ${pouparEditados ? `AND _dirty = 0 AND id NOT ${em('$paisConfirmados')}` : ''})
       AND coalesce(_dirty, 0) = 0 AND id NOT ${em('$confirmados')} AND (${sobras.join(' OR ')})`,
    {
      $paisDaResposta: json(enviados),
      $presentes: json(idsDe(secao, 'id')),
      $confirmados: json(confirmados.get(tabela)),
      ...(pouparEditados && { $paisConfirmados: json(confirmados.get(alvo)) }),
    },
  );
}

/** The section is all there is: rows that it lacks are gone. */
export async function _removerSumidosDoServidor(recebimento: Recebimento, tabela: string): Promise<void> {
  const { bd, resposta, confirmados } = recebimento;
  if (!Array.isArray(resposta[tabela])) return;
  const id = temColuna(tabela, 'server_id') ? 'server_id' : 'id';
  await bd.runAsync(`DELETE FROM ${citar(tabela)} WHERE ${sumida(id, '$presentes')} AND ${parada(tabela)}`, {
    $presentes: json(idsDe(resposta[tabela], 'id')),
    $confirmados: json(confirmados.get(tabela)),
  });
}

/** Marks what the service has deleted. Returns the ids of the rows. */
export async function marcarExcluidos(
  { bd, confirmados }: Recebimento,
  tabela: string,
  excluidos: unknown,
  alemDisso = '',
): Promise<number[]> {
  const ids = idsDe(excluidos);
  if (ids.length === 0) return [];
  const linhas = await bd.getAllAsync<{ id: number }>(
    `UPDATE ${citar(tabela)} SET _deleted = 1 ${alemDisso}
     WHERE ${linhasDe(tabela, '$ids')} AND _deleted = 0 AND ${parada(tabela)} RETURNING id`,
    { $ids: json(ids), $confirmados: json(confirmados.get(tabela)) },
  );
  return linhas.map(({ id }) => id);
}

type Familia = { tabela: string; idServidor: string; filhos: readonly (readonly [tabela: string, coluna: string])[] };

const filhos = (coluna: string, ...tabelas: string[]) => tabelas.map((tabela) => [tabela, coluna] as const);

/** Records that are removed together with their parts. */
export const TABELAS_COM_FILHOS: Readonly<Record<'os' | 'orcamentos' | 'recibos' | 'contratos', Familia>> = {
  os: {
    tabela: 'os',
    idServidor: 'server_id',
    filhos: filhos(
      'os_id',
      'os_itens',
      'os_tecnicos',
      'os_checklist',
      'os_apontamentos',
      'os_equipamentos',
      'os_notas',
      'os_pendencias',
    ),
  },
  orcamentos: {
    tabela: 'orcamentos',
    idServidor: 'server_id',
    filhos: filhos(
      'orcamento_id',
      'orcamento_itens',
      'orcamento_pacotes',
      'orcamento_condicoes_pagamento',
      'orcamento_fotos',
      'orcamento_clausulas',
    ),
  },
  recibos: { tabela: 'recibos', idServidor: 'server_id', filhos: filhos('recibo_id', 'recibo_pagamentos') },
  contratos: { tabela: 'contratos', idServidor: 'id', filhos: filhos('contrato_id', 'contrato_visitas') },
};

/** Removes rows with their parts, all or none. */
async function removerComFilhos(bd: Banco, { tabela, filhos }: Familia, ids: readonly number[]): Promise<void> {
  if (ids.length === 0) return;
  const quais = { $ids: json(ids) };
  await bd.transacao(async (tx) => {
    for (const [filho, coluna] of filhos)
      await tx.runAsync(`DELETE FROM ${citar(filho)} WHERE ${citar(coluna)} ${em('$ids')}`, quais);
    await tx.runAsync(`DELETE FROM ${citar(tabela)} WHERE id ${em('$ids')}`, quais);
  });
}

/** Removes one record from this phone with its parts, unsent changes included. */
export const removerLocalComFilhos = (bd: Banco, chave: keyof typeof TABELAS_COM_FILHOS, idLocal: number) =>
  removerComFilhos(bd, TABELAS_COM_FILHOS[chave], [idLocal]);

/** Service orders that the service has deleted go with their parts, whatever was still to be sent. */
export async function removerOsExcluidas({ bd, resposta }: Recebimento): Promise<void> {
  const excluidas = idsDe(resposta.os_excluidas_ids);
  if (excluidas.length === 0) return;
  const linhas = await bd.getAllAsync<{ id: number }>(`SELECT id FROM os WHERE ${linhasDe('os', '$ids')}`, {
    $ids: json(excluidas),
  });
  await removerComFilhos(
    bd,
    TABELAS_COM_FILHOS.os,
    linhas.map(({ id }) => id),
  );
}

/** What still has to reach the service keeps its order on this phone, also once it is out of the user's reach. */
const OS_COM_TRABALHO = `
  SELECT os_id FROM os_fotos WHERE ${FOTO_DA_OS_PENDENTE}
  UNION SELECT os_local_id FROM atendimento_pendentes WHERE recebido = 0`;

/** Removes the records that the user may no longer see; those with unsent changes stay. */
export async function removerForaDoAlcance({ bd, resposta, confirmados }: Recebimento): Promise<void> {
  const idsVigentes = ehRegistro(resposta.ids_vigentes) ? resposta.ids_vigentes : {};
  for (const [chave, familia] of Object.entries(TABELAS_COM_FILHOS)) {
    if (!Array.isArray(idsVigentes[chave])) continue;
    const { tabela, idServidor, filhos } = familia;
    const comTrabalho = filhos.map(([filho, coluna]) => `SELECT ${coluna} FROM ${filho} WHERE _dirty = 1`);
    if (chave === 'os') comTrabalho.push(OS_COM_TRABALHO);
    const linhas = await bd.getAllAsync<{ id: number }>(
      `SELECT id FROM ${tabela} WHERE ${sumida(idServidor, '$idsVigentes')} AND ${parada(tabela)}
         AND id NOT IN (${comTrabalho.join(' UNION ')})`,
      { $idsVigentes: json(idsDe(idsVigentes[chave])), $confirmados: json(confirmados.get(tabela)) },
    );
    await removerComFilhos(
      bd,
      familia,
      linhas.map(({ id }) => id),
    );
  }
}

/** Photos whose order is no longer on this phone go, and so do their files. */
export async function removerFotosSemOs(bd: Banco): Promise<void> {
  const fotos = await bd.getAllAsync<{ uri: string | null }>(
    'DELETE FROM os_fotos WHERE os_id NOT IN (SELECT id FROM os) RETURNING uri',
  );
  for (const { uri } of fotos) if (uri) await ganchos.limparCopiaFoto(uri).catch(() => undefined);
}

const TABELAS_SOBRA_OS = ['os_itens', 'os_equipamentos', 'os_notas', 'os_checklist'];

/**
 * Removes what older versions of the app left behind in the parts of service orders: a second row for the same record,
 * and clean rows that the service never named.
 */
export async function limparSobraFilhosOs(bd: Banco): Promise<void> {
  for (const tabela of TABELAS_SOBRA_OS) {
    const sobra = `_dirty = 0 AND id NOT ${naFila(tabela)}`;
    await bd.runAsync(
      `DELETE FROM ${tabela} WHERE ${sobra} AND (server_id IS NULL OR id NOT IN (
         SELECT coalesce(max(id) FILTER (WHERE id = server_id), min(id)) FROM ${tabela}
         WHERE server_id IS NOT NULL GROUP BY server_id))`,
    );
  }
}
