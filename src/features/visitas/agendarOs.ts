import { ehDiaCivil } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { comoHora, horaMin, horaValida, ULTIMO_MINUTO } from '@/core/horas';
import { type OsDaOperacao, SQL_OS_ABERTA } from '@/negocio/operacao/leituraDoDia';
import { enderecoExecucaoOs } from '@/negocio/ordens/regras';
import { aQualquerHora, type EscolhaDeChegada, promessaParaSalvar } from '@/negocio/visitas/promessa';
import { auxiliaresDaVisita, tituloDaOs, type Visita, visitasDaOs } from '@/negocio/visitas/visita';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';
import { copiarHorarioNaOs } from './horarioDaOs';

/** When the work is planned to end. */
function conferirHorario(data: string, hora: string, duracao: number): string {
  if (!/^\d{4}-\d\d-\d\d$/.test(data) || !/^\d\d:\d\d$/.test(hora) || duracao < 15 || duracao > 720)
    throw new Error('Informe data, hora e duração válidas');
  if (!ehDiaCivil(data) || !Number.isInteger(duracao)) throw new Error('Data ou duração inválida');
  const fim = horaMin(hora) + duracao;
  if (!horaValida(hora) || fim > ULTIMO_MINUTO) throw new Error('O atendimento precisa terminar no mesmo dia');
  return comoHora(fim);
}

async function colegasDaOs(bd: Banco, osId: number, responsavel: number | null) {
  const tecnicos = await bd.getAllAsync<{ id: number }>(
    `SELECT id FROM tecnicos WHERE id > 0 AND id IS NOT ? AND coalesce(_deleted, 0) = 0
       AND usuario_id IN (SELECT usuario_id FROM os_tecnicos WHERE os_id = ?)`,
    [responsavel, osId],
  );
  return tecnicos.map(({ id }) => id);
}

/** The visit after which somebody has yet to come back: the next one settles that. */
const visitaInacabada = (bd: Banco, osId: number) =>
  bd.getFirstAsync<{ id: number }>(
    `SELECT agenda_visita_id AS id FROM os_pendencias WHERE os_id = ? AND agenda_visita_id <> 0 AND ${SQL_PENDENCIA_ABERTA}`,
    [osId],
  );

async function janelaPadrao(bd: Banco) {
  const config = await bd.getFirstAsync<{ minutos: number | null }>(
    'SELECT janela_chegada_padrao_min AS minutos FROM agenda_config WHERE id = 1',
  );
  return Number(config?.minutos ?? 0);
}

/** "Any time" that a client was promised stays, unless an hour was chosen now. A visit without any promise takes it anyway. */
function aoManter(atual: Visita | undefined, comHora = false): EscolhaDeChegada {
  if (!atual) return 'padrao';
  return aQualquerHora(atual) && (comHora || !atual.dia_inteiro) ? 'exato' : 'manter';
}

/**
 * Moves the order's open visit, or books one, and gives its local id. A visit that is on the way or under way stays.
 * With `force` it holds despite a conflict. `auxiliares` null and `equipeId` undefined keep what the visit has.
 */
export async function agendarOsLocal(
  bd: Banco,
  osId: number,
  data: string,
  hora: string,
  duracao: number,
  tecnicoId: number | null,
  tecnicoNome: string | null,
  force = false,
  novaVisita = false,
  auxiliares: readonly number[] | null = null,
  retornoDeVisitaId: number | null = null,
  promessa: { escolha: EscolhaDeChegada; fim?: string; comHora?: boolean } = { escolha: 'manter', fim: '' },
  equipeId?: number | null,
): Promise<number> {
  const janela_fim = conferirHorario(data, hora, duracao);
  return bd.transacao(async (tx) => {
    const os = await tx.getFirstAsync<OsDaOperacao>(`SELECT * FROM os WHERE id = ? AND ${SQL_OS_ABERTA}`, [osId]);
    if (!os) throw new Error('OS indisponível para agendamento');
    const visitas = novaVisita ? [] : await visitasDaOs(tx, osId);
    const atual = visitas.find(({ status }) => status === 'agendado' || status === 'confirmado');
    // The service first learns of a visit made here as an open one, and would move that one in place of booking this.
    const agendamento_os = !novaVisita && visitas.every(({ server_id }) => server_id);
    const juntos = auxiliares ?? (atual ? auxiliaresDaVisita(atual) : await colegasDaOs(tx, osId, tecnicoId));
    const escolha = promessa.escolha === 'manter' ? aoManter(atual, promessa.comHora) : promessa.escolha;

    const voltaDe = retornoDeVisitaId ?? (atual ? null : (await visitaInacabada(tx, osId))?.id);
    const origem = {
      origem_tipo: 'os',
      origem_id: nomeNaFila(os),
      ...(voltaDe && { retorno_de_visita_id: voltaDe }),
      ...(!os.server_id && { origem_os_local_id: osId }),
      titulo: tituloDaOs(os),
      cliente_nome: os.cliente_nome,
      local: enderecoExecucaoOs(os) || null,
      latitude: os.latitude,
      longitude: os.longitude,
    };
    const horario = {
      data,
      janela_fim,
      duracao_prevista_min: duracao,
      tecnico_id: tecnicoId,
      ...promessaParaSalvar(escolha, hora, promessa.fim, await janelaPadrao(tx), atual),
    };
    const equipe = equipeId !== undefined && { equipe_id: equipeId };
    const colunas = { ...horario, ...equipe, auxiliares_json: juntos, _dirty: 1 };
    // Also of a visit that is booked already, the service learns the whole appointment, and gives it to the order.
    const envio = { ...origem, ...horario, auxiliares: juntos, force, ...equipe };

    const id = atual?.id ?? (await inserir(tx, 'agenda_visitas', { ...origem, ...colunas, status: 'agendado' }));
    if (atual) {
      await atualizar(tx, 'agenda_visitas', id, colunas);
      await enqueueSync(tx, 'agenda_visitas', id, 'update', { ...envio, id: nomeNaFila(atual) });
    } else await enqueueSync(tx, 'agenda_visitas', id, 'create', { ...envio, agendamento_os });

    const naOs = {
      data_prevista: `${data}T${hora}:00`,
      hora_prevista: hora,
      duracao_prevista_min: duracao,
      tecnico_id: tecnicoId,
      tecnico_nome: tecnicoNome,
    };
    await copiarHorarioNaOs(tx, osId, naOs, atual?.id);
    return id;
  });
}
