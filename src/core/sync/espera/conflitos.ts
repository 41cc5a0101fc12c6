import type { Banco } from '@/core/db/banco';
import { configApagar, configSet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { atualizar, citar, ehRegistro, type Registro } from '@/core/db/linhas';
import { lerCompleto } from '@/core/json';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { lerPayload } from '@/core/sync/nomes/referencias';
import { fechaAtendimento } from '@/registros/status/ordens';
import { REGISTROS } from '@/registros/todos';
import { descartarFalhaPermanente } from './descartar';
import { pedirTudo } from './falhas';

/** A field that two people changed: the value that the edit started from, the user's own, and the service's now. */
export type CampoEmConflito = { nome: string; base: unknown; local: unknown; atual: unknown };

export type ConflitoDeEdicao = {
  codigo: 'os_conflito' | 'edicao_conflito';
  entidade: string;
  message: string;
  campos: Readonly<Record<string, CampoEmConflito>>;
};

export type Escolha = 'local' | 'servidor';

/** The conflict that the reason of a refused change describes, if any. */
export function lerConflitoOs(motivo: string | null): ConflitoDeEdicao | null {
  const conflito = lerCompleto<ConflitoDeEdicao>(motivo, 'codigo', 'campos');
  const conhecido = conflito && ['os_conflito', 'edicao_conflito'].includes(conflito.codigo);
  return conhecido && ehRegistro(conflito.campos) ? conflito : null;
}

const COPIA_DE_OS = 'os_edicao_backup:';
const COPIA = 'edicao_backup:';

/** An edit as it was before the user chose between its values and the service's. */
export type CopiaDeEdicao = { id: number; entidade: string; payload: Registro; conflito: ConflitoDeEdicao };

/** The last kept copies, newest first. */
export async function copiasDeEdicao(bd: Banco): Promise<CopiaDeEdicao[]> {
  const linhas = await bd.getAllAsync<{ chave: string; valor: string }>(
    'SELECT chave, valor FROM app_config WHERE chave GLOB ? OR chave GLOB ? ORDER BY rowid DESC LIMIT 20',
    [`${COPIA_DE_OS}*`, `${COPIA}*`],
  );
  // Earlier versions of the app did not say that an order's copy is an order's.
  return linhas.flatMap(({ chave, valor }) => {
    const copia = lerCompleto<Omit<CopiaDeEdicao, 'id'>>(valor);
    return copia ? [{ ...copia, entidade: copia.entidade ?? 'os', id: Number(chave.split(':')[1]) }] : [];
  });
}

/** The fields that later changes of the same record carry: their values on this phone are newer. */
async function camposPosteriores(tx: Banco, id: number): Promise<ReadonlySet<string>> {
  const linhas = await tx.getAllAsync<{ key: string }>(
    `SELECT DISTINCT j.key FROM sync_queue esta
     JOIN sync_queue outra ON outra.entidade = esta.entidade AND outra.entidade_id = esta.entidade_id AND outra.id > esta.id
     JOIN json_each(CASE WHEN json_valid(outra.payload) THEN outra.payload ELSE '{}' END) j
     WHERE esta.id = ?`,
    [id],
  );
  return new Set(linhas.map(({ key }) => key));
}

/** This phone's id for a record that the service names; undefined when the record is not here. */
async function idDaqui(tx: Banco, alvo: string, idNoServico: unknown): Promise<unknown> {
  if (!idNoServico || !temColuna(alvo, 'server_id')) return idNoServico;
  const linha = await tx.getFirstAsync<{ id: number }>(`SELECT id FROM ${citar(alvo)} WHERE server_id = ? LIMIT 1`, [
    Number(idNoServico),
  ]);
  return linha?.id;
}

/** Keys that say which record a change is about, and not what changes. So do those that begin with an underscore. */
const IDENTIDADE = ['id', 'server_id', 'id_local', 'endereco_id'];

/**
 * Settles a refused edit field by field: it waits again with what the user keeps, on the ground of the service's present
 * values, or leaves the queue when nothing of it remains. A copy of the edit is kept.
 */
export async function prepararResolucaoEdicao(
  bd: Banco,
  id: number,
  conflito: ConflitoDeEdicao,
  escolhas: Readonly<Record<string, Escolha>>,
): Promise<void> {
  await bd.transacao(async (tx) => {
    const entrada = await tx.getFirstAsync<{ entidade: string; entidade_id: number; payload: string }>(
      `SELECT entidade, entidade_id, payload FROM sync_queue
       WHERE id = ? AND operacao = 'update' AND falha_permanente = 1 AND erro_msg = ?`,
      [id, JSON.stringify(conflito)],
    );
    if (!entrada) throw new Error('A alteração mudou. Abra a comparação novamente.');
    const { entidade, entidade_id: registro } = entrada;
    const daOs = entidade === 'os';
    const chaveDaBase = daOs ? '_os_base' : '_base';
    const payload = lerPayload(entrada.payload);
    if (!ehRegistro(payload[chaveDaBase])) throw new Error('Edição sem base de comparação.');
    await configSet(tx, `${daOs ? COPIA_DE_OS : COPIA}${id}`, JSON.stringify({ entidade, payload, conflito }));

    const edicao: Record<string, unknown> = { ...payload };
    const base: Record<string, unknown> = { ...payload[chaveDaBase] };
    const linha: Record<string, unknown> = {};
    const posteriores = await camposPosteriores(tx, id);
    for (const [campo, { atual }] of Object.entries(conflito.campos)) {
      const escolha = escolhas[campo];
      if (!escolha || (daOs && !REGISTROS.os?.campos?.[campo])) throw new Error('Escolha uma versão para cada campo.');
      const alvo = REGISTROS[entidade]?.identidade?.refs?.[campo];
      const valor = alvo ? await idDaqui(tx, alvo, atual) : atual;
      if (escolha === 'local') {
        // The service's id itself: the push does not translate it again.
        const oficial = daOs && campo === 'cliente_id';
        base[campo] = oficial ? atual : (valor ?? atual);
        if (oficial) edicao._os_base_cliente_oficial = true;
        continue;
      }
      delete edicao[campo];
      delete base[campo];
      if (posteriores.has(campo) || !temColuna(entidade, campo)) continue;
      if (valor === undefined)
        throw new Error('Atualize os cadastros de clientes antes de usar este vínculo do servidor.');
      linha[campo] = valor;
    }

    if (Object.keys(linha).length > 0) await atualizar(tx, entidade, registro, linha);
    if (Object.keys(edicao).some((chave) => !chave.startsWith('_') && !IDENTIDADE.includes(chave)))
      await tx.runAsync(
        'UPDATE sync_queue SET payload = ?, falha_permanente = 0, tentativas = 0, erro_msg = NULL WHERE id = ?',
        [JSON.stringify({ ...edicao, [chaveDaBase]: base }), id],
      );
    else {
      await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
      // While the edit waited, pulls passed over the record.
      await pedirTudo(tx);
    }
    await confirmarRegistroEnviado(tx, entidade, registro);
  });
}

/**
 * Nobody is asked about work that he began or paused (`_andamento`) while a colleague moved its order on, too: its signature
 * and payment would wait for the answer. An order that was closed meanwhile stays closed; over any other state the newest
 * one holds.
 */
export async function decidirAndamento(tx: Banco, id: number, payload: string, motivo: string): Promise<void> {
  const conflito = lerPayload(payload)._andamento ? lerConflitoOs(motivo) : null;
  const { status, ...outros } = conflito?.campos ?? {};
  if (!conflito || !status) return;
  // Only the pull tells that it is closed: who goes on in a screen that does not show it yet must not open it again.
  if (fechaAtendimento(String(status.atual)) && !fechaAtendimento(String(status.base)))
    return descartarFalhaPermanente(tx, id);
  if (Object.keys(outros).length > 0) return;
  await prepararResolucaoEdicao(tx, id, conflito, { status: 'local' });
  await configApagar(tx, COPIA_DE_OS + id); // he chose nothing, and typed nothing
}
