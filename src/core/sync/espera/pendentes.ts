import { getDb } from '@/core/db/conexao';
import { COLUNAS } from '@/core/db/esquema';
import { haPreferenciaAEnviar } from '@/core/session/preferencias';
import { NESTE_APARELHO } from '@/core/sync/envio/enviarLinhas';

const FILA = 'SELECT count(*) AS n FROM sync_queue WHERE coalesce(falha_permanente, 0) = 0';

/** SQL: whether a service order's photo, its caption or its deletion waits to be sent. */
export const FOTO_DA_OS_PENDENTE = `(coalesce(_deleted, 0) = 0 AND coalesce(enviada, 0) = 0 OR _dirty = 1
  OR _deleted = 1 AND exclusao_confirmada = 0)`;

const FOTOS_DA_OS = `SELECT count(*) AS n FROM os_fotos WHERE ${FOTO_DA_OS_PENDENTE}`;
const RESPOSTAS = 'SELECT count(*) AS n FROM atendimento_pendentes WHERE recebido = 0';
const FOTOS_DOS_ORCAMENTOS = `SELECT count(*) AS n FROM orcamento_fotos
  WHERE coalesce(enviada, 0) = 0 AND banco_local_id IS NULL AND ${NESTE_APARELHO}`;

/** The number of changes that wait to be sent, as people see it. */
export async function getPendingCount(): Promise<number> {
  const bd = await getDb();
  const contagens = [FILA, FOTOS_DA_OS, RESPOSTAS, FOTOS_DOS_ORCAMENTOS];
  const total = await bd.getFirstAsync<{ n: number }>(`SELECT sum(n) AS n FROM (${contagens.join(' UNION ALL ')})`);
  return total?.n ?? 0;
}

/**
 * Whether anything made on this phone is missing at the service: what waits, what it refused, what the user holds back,
 * rows that never reached the queue, and what is kept outside the database. Ask this before anything is wiped.
 */
export async function haAlgoNaoEnviado(): Promise<boolean> {
  const bd = await getDb();
  const editadas = [...COLUNAS].flatMap(([tabela, colunas]) =>
    colunas.has('_dirty') ? [`EXISTS (SELECT 1 FROM ${tabela} WHERE _dirty = 1)`] : [],
  );
  const linha = await bd.getFirstAsync<{ ha: number }>(
    `SELECT EXISTS (SELECT 1 FROM sync_queue) OR EXISTS (SELECT 1 FROM catalogo_fotos_pendentes)
       OR (${[FOTOS_DA_OS, RESPOSTAS, FOTOS_DOS_ORCAMENTOS].join(') OR (')}) OR ${editadas.join(' OR ')} AS ha`,
  );
  return linha?.ha !== 0 || haPreferenciaAEnviar();
}

type FalhaPermanente = {
  id: number;
  entidade: string;
  operacao: string;
  erro_msg: string | null;
  criado_em: string | null;
};

/** The changes that the service refused or that the user holds back, newest first. */
export async function getFalhasPermanentes(): Promise<FalhaPermanente[]> {
  const bd = await getDb();
  return bd.getAllAsync<FalhaPermanente>(
    'SELECT id, entidade, operacao, erro_msg, criado_em FROM sync_queue WHERE falha_permanente = 1 ORDER BY id DESC',
  );
}
