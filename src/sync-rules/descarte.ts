import type { Banco } from '../core/db/banco';
import { configGet, configSet } from '../core/db/config';
import { atualizar } from '../core/db/linhas';
import { pedirTudo, soltar } from '../core/sync/falhas';
import { ehRegistro, type Registro } from '../core/sync/ganchos';
import { confirmarRegistroEnviado, trocarIdLocal } from '../core/sync/identidade';
import { lerPayload } from '../core/sync/referencias';
import { PRIMEIRO_ID_DAQUI, REGRAS, sqlNovoId, temColuna } from '../core/sync/regras';
import { camposPosteriores } from './conflitos';

type Entrada = { entidade: string; entidade_id: number; operacao: string; payload: string };

/** Gives the record the values back that it had before the edit, except where a later edit changed them again. */
async function desfazerEdicao(tx: Banco, id: number, { entidade, entidade_id }: Entrada, dados: Registro) {
  const base = dados._os_base ?? dados._base;
  if (!ehRegistro(base)) return;
  const posteriores = await camposPosteriores(tx, id);
  const { refs = {} } = REGRAS[entidade] ?? {};
  const anteriores = Object.entries(base).filter(
    // After a conflict, a reference may hold the service's id.
    ([campo]) => temColuna(entidade, campo) && !posteriores.has(campo) && !(campo in refs),
  );
  if (anteriores.length > 0) await atualizar(tx, entidade, entidade_id, Object.fromEntries(anteriores));
}

/**
 * The service will never know this record, so its id must not look like one that the service gave: a later change would
 * reach another record.
 */
async function guardarSoAqui(tx: Banco, { entidade, entidade_id: id }: Entrada) {
  if (!temColuna(entidade, 'server_id') || id < 0 || id >= PRIMEIRO_ID_DAQUI) return;
  const novo = await tx.getFirstAsync<{ id: number }>(`SELECT ${sqlNovoId(entidade)} AS id`);
  if (novo) await trocarIdLocal(tx, entidade, id, novo.id);
}

const MAXIMO_A_RECONCILIAR = 200;

/** A quote whose change was discarded comes whole with the next pull. */
async function reconciliarOrcamento(tx: Banco, { entidade, entidade_id }: Entrada, dados: Registro) {
  const numero = Number(entidade === 'orcamentos' ? entidade_id : (dados.orcamento_id ?? dados.id_orcamento));
  const coluna = entidade === 'orcamentos' ? 'id' : 'server_id';
  const orcamento = await tx.getFirstAsync<{ id: number; server_id: number | null }>(
    `SELECT id, server_id FROM orcamentos WHERE id = $numero OR ${coluna} = $numero ORDER BY ${coluna} = $numero DESC LIMIT 1`,
    { $numero: numero },
  );
  if (!orcamento?.server_id) return;
  const naFila = "SELECT 1 FROM sync_queue WHERE entidade = 'orcamentos' AND entidade_id = ? LIMIT 1";
  if (await tx.getFirstAsync(naFila, [orcamento.id])) return;
  await atualizar(tx, 'orcamentos', orcamento.id, { _dirty: 0, _deleted: 0 });
  const pedidos = new Set((await configGet(tx, 'orc_reconciliar'))?.split(',').filter(Boolean));
  pedidos.add(String(orcamento.server_id));
  await configSet(tx, 'orc_reconciliar', [...pedidos].slice(0, MAXIMO_A_RECONCILIAR).join(','));
}

/** Gives up a change that was not sent: the record becomes again what the service has. One made here stays here. */
export async function descartarFalhaPermanente(bd: Banco, id: number): Promise<void> {
  await bd.transacao(async (tx) => {
    const entrada = await tx.getFirstAsync<Entrada>(
      'SELECT entidade, entidade_id, operacao, payload FROM sync_queue WHERE id = ?',
      [id],
    );
    if (!entrada) return;
    const dados = lerPayload(entrada.payload);
    if (entrada.operacao === 'update') {
      await desfazerEdicao(tx, id, entrada, dados);
      await pedirTudo(tx);
    }
    await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
    await soltar(tx, id);
    await confirmarRegistroEnviado(tx, entrada.entidade, entrada.entidade_id);
    if (entrada.operacao === 'create') await guardarSoAqui(tx, entrada);
    if (entrada.entidade.startsWith('orcamento')) await reconciliarOrcamento(tx, entrada, dados);
  });
}
