import { agoraISO, ehDiaCivil } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { sqlNovoId } from '@/core/db/ids';
import { atualizar, inserir } from '@/core/db/linhas';
import { osDaVisita } from '@/negocio/visitas/ordemDaVisita';
import {
  fechada,
  MOTIVOS_NAO_REALIZADA,
  RESULTADOS_VISITA,
  type ResultadoVisita,
  type Visita,
} from '@/negocio/visitas/visita';
import { osEncerrada } from '@/registros/status/ordens';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';

const lerVisita = (bd: Banco, id: number) =>
  bd.getFirstAsync<Visita>('SELECT * FROM agenda_visitas WHERE id = ? AND coalesce(_deleted, 0) = 0', [id]);

/** Mirrors what the service works out by itself, so it is not queued. */
const recalcularRetorno = (bd: Banco, osId: number) =>
  bd.runAsync(
    `UPDATE os SET retorno_necessario = EXISTS
       (SELECT 1 FROM os_pendencias WHERE os_id = os.id AND ${SQL_PENDENCIA_ABERTA})
     WHERE id = ?`,
    [osId],
  );

const MOTIVO_DA_PENDENCIA = {
  parcial: 'retorno',
  cliente_ausente: 'cliente',
  impedimento: 'outro',
  retorno: 'retorno',
};

type Desfecho = Omit<ResultadoVisita, 'ocorrido_em'>;

function conferirResultado({ resultado, registro_id, proxima_acao, responsavel_nome, retorno_data }: Desfecho) {
  if (!Object.hasOwn(RESULTADOS_VISITA, resultado)) throw new Error('Resultado inválido');
  if (!registro_id) throw new Error('Identificador do registro ausente');
  if (resultado !== 'realizado' && !(proxima_acao?.trim() && responsavel_nome?.trim()))
    throw new Error('Informe a próxima ação e o responsável');
  if (retorno_data && !ehDiaCivil(retorno_data)) throw new Error('Data desejada inválida');
}

/** The service opens and settles these pendencies itself, from the result: here they only stand in until it has. */
async function anteciparPendencias(tx: Banco, visita: Visita, osId: number, desfecho: Desfecho) {
  if (desfecho.resultado !== 'realizado') {
    const novo = await tx.getFirstAsync<{ id: number }>(
      `SELECT ${sqlNovoId('os_pendencias', { porTempo: true })} AS id`,
    );
    await inserir(tx, 'os_pendencias', {
      id: novo?.id,
      os_id: osId,
      descricao: desfecho.proxima_acao ?? '',
      motivo: MOTIVO_DA_PENDENCIA[desfecho.resultado],
      status: 'aberta',
      responsavel_nome: desfecho.responsavel_nome ?? '',
      retorno_data: desfecho.retorno_data || null,
      agenda_visita_id: nomeNaFila(visita),
      _dirty: 1,
    });
  } else if (visita.retorno_de_visita_id) {
    await tx.runAsync(
      "UPDATE os_pendencias SET status = 'resolvida', _dirty = 1 WHERE os_id = ? AND agenda_visita_id = ?",
      [osId, visita.retorno_de_visita_id],
    );
    await recalcularRetorno(tx, osId);
  }
}

/** Closes a visit with how it ended. A visit takes one result. */
export async function registrarResultadoLocal(bd: Banco, { id }: { id: number }, desfecho: Desfecho): Promise<void> {
  conferirResultado(desfecho);
  await bd.transacao(async (tx) => {
    const visita = await lerVisita(tx, id);
    if (!visita || visita.resultado_visita_json) throw new Error('Visita não encontrada ou já encerrada');
    const ocorrido_em = agoraISO();
    const resultado_visita_json = JSON.stringify({ ...desfecho, ocorrido_em });
    await atualizar(tx, 'agenda_visitas', id, {
      resultado_visita_json,
      check_out_em: ocorrido_em,
      ...(MOTIVOS_NAO_REALIZADA.includes(desfecho.resultado)
        ? { status: 'cancelado', motivo_codigo: desfecho.resultado }
        : { status: 'concluido' }),
      _dirty: 1,
    });
    const osId = await osDaVisita(tx, id);
    if (osId !== null) await anteciparPendencias(tx, visita, osId, desfecho);
    await enqueueSync(tx, 'agenda_visitas', id, 'update', { id: nomeNaFila(visita), resultado_visita_json });
  });
}

/** Whether the visit's order is closed: what the visit leaves to do then waits in no list. */
export async function osJaEncerrada(bd: Banco, visitaId: number) {
  const osId = await osDaVisita(bd, visitaId);
  const os = await bd.getFirstAsync<{ status: string | null }>('SELECT status FROM os WHERE id = ?', [osId]);
  return osEncerrada(os?.status);
}

const CANAIS = ['telefone', 'whatsapp', 'presencial', 'outro'] as const;

export type ConfirmacaoCliente = { canal: (typeof CANAIS)[number]; observacao: string };

/** The client said yes. Said again, it changes nothing. */
export async function confirmarClienteLocal(
  bd: Banco,
  { id }: { id: number },
  canal: ConfirmacaoCliente['canal'],
  observacao = '',
): Promise<void> {
  if (!CANAIS.includes(canal)) throw new Error('Canal de confirmação inválido');
  await bd.transacao(async (tx) => {
    const visita = await lerVisita(tx, id);
    if (!visita || fechada(visita)) throw new Error('Uma visita encerrada não pode ser confirmada');
    if (visita.confirmado_cliente_em) return;
    const confirmacao_cliente_json = JSON.stringify({ canal, observacao });
    await atualizar(tx, 'agenda_visitas', id, {
      confirmado_cliente_em: agoraISO(),
      confirmacao_cliente_json,
      status: visita.status === 'agendado' ? 'confirmado' : visita.status,
      _dirty: 1,
    });
    await enqueueSync(tx, 'agenda_visitas', id, 'update', { id: nomeNaFila(visita), confirmacao_cliente_json });
  });
}

/** Settles a pendency that a visit's result opened; the service knows it by that visit. */
export async function resolverPendenciaVisitaLocal(
  bd: Banco,
  pendencia: { id: number; agenda_visita_id: number | null },
  osLocalId: number,
): Promise<void> {
  if (!pendencia.agenda_visita_id) throw new Error('Pendência sem vínculo de visita');
  await bd.transacao(async (tx) => {
    await atualizar(tx, 'os_pendencias', pendencia.id, { status: 'resolvida', resolvida_em: agoraISO(), _dirty: 1 });
    await enqueueSync(tx, 'os_pendencias', pendencia.id, 'update', {
      agenda_visita_id: pendencia.agenda_visita_id,
      status: 'resolvida',
    });
    await recalcularRetorno(tx, osLocalId);
  });
}
