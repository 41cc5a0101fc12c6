import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import type { ParadaRota } from '../paradas';

export const OUTRO_DIA = 'Este atendimento está agendado para outro dia. Reagende antes de iniciar a viagem.';

const RECUSAS = new Map<unknown, string>([
  ['agendamento_outro_dia', OUTRO_DIA],
  ['atendimento_encerrado', 'Este atendimento já foi encerrado. Atualize a agenda.'],
  [
    'limite_diario_atendimento',
    'Este atendimento já foi replanejado várias vezes hoje. Você pode usar outro navegador para continuar.',
  ],
]);

/** Tells the service where the guidance leads. Gives whether the earlier route may go on; fails with a sentence. */
export async function registrarDestino(parada: ParadaRota, retomar: boolean): Promise<boolean> {
  const { os_id, visita_id, lat, lng, data } = parada;
  const destino = { os_id: os_id ?? null, ...(Number(visita_id) > 0 && { visita_id }), lat, lng, data, retomar };
  // The reason of a refusal may also come in an answer that says it went well.
  const recusa = await api
    .post<{ erro?: string }>('/navegacao/destino', destino)
    .then(({ data: corpo, status }) => (corpo?.erro ? { corpo, status } : null), lerRecusa);
  if (!recusa) return retomar;
  if (retomar && recusa.corpo?.erro === 'sessao_indisponivel') return registrarDestino(parada, false);
  throw new Error(
    RECUSAS.get(recusa.corpo?.erro) ??
      (recusa.status === 403
        ? 'Você não tem permissão para navegar até este atendimento.'
        : 'Não foi possível iniciar a navegação. Confira a conexão e tente novamente.'),
  );
}

/** A lost estimate is followed by the next one. */
export const informarPrevisao = (osId: number, segundos: number) =>
  void api.post(`/os/${osId}/eta`, { segundos: Math.round(segundos) }).catch(() => undefined);

/** The message for the client, as the service words it. */
export const buscarMensagem = async (osId: number, tipo: 'a_caminho' | 'atraso', eta?: string) =>
  (await api.get<{ whatsapp?: string | null; texto?: string }>(`/os/${osId}/mensagem`, { params: { tipo, eta } })).data;
