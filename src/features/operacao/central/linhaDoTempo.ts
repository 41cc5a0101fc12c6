import { lerMinutos } from '@/core/horas';
import { participa } from '@/negocio/operacao/dia';
import { fechada } from '@/negocio/visitas/visita';
import { type Central, type LinhaDeEquipe, nomeAtendimento } from './central';

export const HORAS_DA_REGUA = ['7h', '9h', '11h', '13h', '15h', '17h', '19h'];

/** Where a minute of the day lies on the track from 07:00 to 19:00, in per cent. */
export const pos = (minuto: number) => Math.min(100, Math.max(0, ((minuto - 420) / 720) * 100));

/** Today's timed visits in which somebody of the row takes part. */
export const blocosDe = (central: Pick<Central, 'doDia' | 'titulos'>, { membros }: Pick<LinhaDeEquipe, 'membros'>) =>
  central.doDia.flatMap((visita) => {
    const inicio = lerMinutos(visita.janela_inicio);
    if (visita.dia_inteiro || inicio === undefined || !membros.some(({ id }) => participa(visita, id))) return [];
    const fim = Math.max(inicio + 20, lerMinutos(visita.janela_fim) ?? inicio + (visita.duracao_prevista_min || 60));
    return {
      id: visita.id,
      esquerda: pos(inicio),
      largura: Math.max(3, pos(fim) - pos(inicio)),
      rotulo: visita.cliente_nome || nomeAtendimento(central, visita),
      feito: fechada(visita),
    };
  });
