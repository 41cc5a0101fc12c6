// The one booking of a quote's execution, stored at once.
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { enfileirarEdicao, enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { dias, nosDias } from '@/negocio/agenda/ocupacao';
import { DIA_INTEIRO, minutosDaReserva } from '@/negocio/agenda/reserva';
import { Recusa } from '../estado/orcamento';
import type { Orcamento } from '../formulario';
import { type Agendamento, calcAgNotifParams, deriveAgPeriodo, horaDoFim, type Vizinho } from './regras';

const TABELA = 'orcamento_agendamentos';

export const JA_VIROU_OS = 'Já virou OS. Para mudar data ou técnico, reagende pela ordem de serviço.';

type Textos = 'status' | 'data_execucao' | 'hora_inicio' | 'hora_fim' | 'descricao' | 'anotacoes' | 'lembrete';
type Linha = { id: number } & Record<Textos | 'notif_id', string | null> &
  Record<'duracao_horas' | 'dia_inteiro' | '_deleted', number | null>;

const linhaDe = (bd: Banco, orcamentoId: number) =>
  bd.getFirstAsync<Linha>(`SELECT * FROM ${TABELA} WHERE orcamento_id = ?`, [orcamentoId]);

const LEMBRETES_ANTIGOS: Readonly<Record<string, string>> = { '24h': '1dia', '10min': '30min' };

export type Reserva = Agendamento & { notif_id: string | null };

export async function lerReserva(bd: Banco, orcamentoId: number): Promise<Reserva | null> {
  const linha = await linhaDe(bd, orcamentoId);
  if (!linha || linha._deleted) return null;
  const lembrete = linha.lembrete ?? '';
  return {
    data: linha.data_execucao?.slice(0, 10) ?? '',
    inicio: linha.hora_inicio?.slice(0, 5) ?? '09:00',
    duracao: minutosDaReserva(linha) / 60,
    status: linha.status ?? 'nao_confirmado',
    descricao: linha.descricao ?? '',
    anotacoes: linha.anotacoes ?? '',
    lembrete: lembrete.startsWith('hora:') ? 'no_horario' : (LEMBRETES_ANTIGOS[lembrete] ?? lembrete),
    notif_id: linha.notif_id,
  };
}

const ATIVAS = `FROM ${TABELA} a JOIN orcamentos o ON o.id = a.orcamento_id
  WHERE coalesce(o._deleted, 0) = 0 AND coalesce(a._deleted, 0) = 0 AND a.data_execucao IS NOT NULL
    AND coalesce(a.status, '') NOT IN ('concluido', 'cancelado')`;

export const lerDiasOcupados = async (bd: Banco) =>
  (await bd.getAllAsync<{ dia: string }>(`SELECT DISTINCT substr(a.data_execucao, 1, 10) AS dia ${ATIVAS}`)).map(
    ({ dia }) => dia,
  );

/** The other quotes' bookings of that day. */
export async function lerVizinhos(bd: Banco, orcamentoId: number, dia: string): Promise<Vizinho[]> {
  const linhas = await bd.getAllAsync<Linha & { numero: string }>(
    `SELECT a.*, o.numero ${ATIVAS} AND ${nosDias('a.data_execucao')} AND o.id <> $id ORDER BY a.hora_inicio`,
    { ...dias(dia), $id: orcamentoId },
  );
  return linhas.map((linha) => ({
    ...linha,
    inicio: linha.hora_inicio?.slice(0, 5) ?? null,
    duracao: minutosDaReserva(linha) / 60,
  }));
}

/** A removed booking whose removal has not left yet lives again; any other makes room for a new one. */
async function reaproveitar(tx: Banco, linha: Linha | null): Promise<Linha | null> {
  if (!linha?._deleted) return linha;
  const { changes } = await tx.runAsync(
    `DELETE FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'delete' AND coalesce(enviado, 0) = 0`,
    [TABELA, linha.id],
  );
  if (changes > 0) return { ...linha, status: null };
  await tx.runAsync(`DELETE FROM ${TABELA} WHERE id = ?`, [linha.id]);
  return null;
}

const colunasDe = (agendamento: Agendamento) => ({
  data_execucao: agendamento.data,
  dia_inteiro: agendamento.duracao >= DIA_INTEIRO,
  hora_inicio: agendamento.inicio,
  hora_fim: horaDoFim(agendamento),
  descricao: agendamento.descricao || null,
  anotacoes: agendamento.anotacoes || null,
});

/** Stores the booking: of one that the form opened with (`aoAbrir`), what its user changed. */
export async function saveAgendamento(
  tx: Banco,
  orcamento: Orcamento,
  agendamento: Agendamento,
  aoAbrir?: Agendamento | null,
) {
  const { data, inicio, duracao, lembrete } = agendamento;
  if (!data) throw new Recusa('Informe a data de execução');
  if (!inicio) throw new Recusa('Informe a hora de início');
  const atual = await reaproveitar(tx, await linhaDe(tx, orcamento.id));
  if (atual?.status === 'convertido') throw new Recusa('Agendamento', JA_VIROU_OS);
  const status = atual?.status === 'agendado' || atual?.status === 'concluido' ? atual.status : 'nao_confirmado';
  const enviado = { status, ...colunasDe(agendamento) };
  const doHorario = { periodo: deriveAgPeriodo(inicio, duracao), duracao_horas: duracao };
  const soAqui = {
    lembrete: lembrete ? `hora:${calcAgNotifParams(inicio, lembrete, data).hora}` : null,
    notif_id: null,
    _deleted: 0,
  };
  if (atual) {
    const mudados = soMudados(TABELA, enviado, aoAbrir ? { status: atual.status, ...colunasDe(aoAbrir) } : {});
    await atualizar(tx, TABELA, atual.id, { ...mudados, ...('data_execucao' in mudados && doHorario), ...soAqui });
    if (Object.keys(mudados).length === 0) return;
    await atualizar(tx, TABELA, atual.id, { _dirty: 1 });
    return enfileirarEdicao(tx, TABELA, atual.id, mudados);
  }
  const linha = { ...enviado, ...doHorario, ...soAqui, _dirty: 1 };
  const id = await inserir(tx, TABELA, { ...linha, orcamento_id: orcamento.id });
  await enqueueSync(tx, TABELA, id, 'create', { orcamento_id: nomeNaFila(orcamento), ...enviado });
}

export const guardarLembrete = (tx: Banco, { id }: Orcamento, notifId: string) =>
  tx.runAsync(`UPDATE ${TABELA} SET notif_id = ? WHERE orcamento_id = ?`, [notifId, id]);

export async function deleteAgendamento(tx: Banco, orcamento: Orcamento) {
  const linha = await linhaDe(tx, orcamento.id);
  if (!linha || linha._deleted) return;
  await enfileirarExclusao(tx, TABELA, linha.id);
  await atualizar(tx, TABELA, linha.id, { _deleted: 1, notif_id: null });
  await confirmarRegistroEnviado(tx, TABELA, linha.id);
}
