import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { clienteComToken, vigiarConta } from '@/core/session/conta';
import { useAppStore } from '@/core/session/estado';
import { getToken } from '@/core/session/login';
import { emitirSyncConcluido } from '@/core/sync/eventos';
import { umaVez } from '@/core/umaVez';
import { prepararDiagnosticoEnvio } from './diagnostico/fila';
import type { RespostaPendente } from './tipos';
import { exigir } from './validacao';

/**
 * The oldest first. Those that failed before get the places that are left, by lot: twenty that can never go must not hold
 * up the others.
 */
const PROXIMAS = `SELECT * FROM (
    SELECT r.*, os.server_id AS os_servidor FROM atendimento_pendentes r JOIN os ON os.id = r.os_local_id
    WHERE r.recebido = 0 AND coalesce(os._deleted, 0) = 0
    ORDER BY r.erro IS NOT NULL, CASE WHEN r.erro IS NULL THEN r.criado_em ELSE random() END LIMIT 20
  ) ORDER BY criado_em`;

/** Sends the triages and diagnoses that wait, and notes on each how it went. It stops silently for another account. */
export const enviarTriagensPendentes = umaVez(async () => {
  const { mesma } = vigiarConta();
  if (useAppStore.getState().simulandoEmpresa || !mesma()) return;
  const token = await getToken();
  if (!token || !mesma()) return;
  const cliente = clienteComToken(token);
  const bd = await getDb();
  const anotar = (uuid: string, recebido: number, nota: string) =>
    bd.runAsync('UPDATE atendimento_pendentes SET recebido = ?, erro = ? WHERE uuid = ?', [recebido, nota, uuid]);

  const respostas = await bd.getAllAsync<RespostaPendente & { os_servidor: number | null }>(PROXIMAS);
  for (const { uuid, os_local_id, os_servidor, payload } of respostas) {
    if (!mesma()) return;
    if (!os_servidor) continue; // it waits for its order
    try {
      const corpo = await prepararDiagnosticoEnvio(bd, os_local_id, JSON.parse(payload), os_servidor);
      if (!mesma()) return;
      const { data } = await cliente.post<{ ok?: boolean } | null>(`/os/${os_servidor}/preparacao/respostas`, corpo);
      if (!mesma()) return;
      exigir(data?.ok === true, 'Sem confirmação.');
      await anotar(uuid, 1, 'Recebida; aguardando atualização.');
    } catch (erro) {
      if (!mesma()) return;
      await anotar(uuid, 0, String(getErrorMessage(erro) || 'Salva no aparelho; envio pendente.').slice(0, 250));
    }
  }
  if (mesma()) emitirSyncConcluido();
});

/** For a screen that has just saved an answer and does not wait: what fails goes with the next push. */
export const comecarEnvio = () => void enviarTriagensPendentes().catch(() => undefined);
