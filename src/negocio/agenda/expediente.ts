import { meioDia } from '@/core/datas';
import { horaMin, type Intervalo, seCruzam } from '@/core/horas';
import type { AgendaConfig } from './configuracao';
import { feriadoEm } from './feriados';

// When the company and its people work.

/** A technician's own hours and days; what is empty is the company's. */
export type Jornada = { jornada_inicio?: string | null; jornada_fim?: string | null; dias_semana?: string | null };

export const jornadaDe = (config: AgendaConfig, tecnico?: Jornada | null): Intervalo => [
  horaMin(tecnico?.jornada_inicio || config.jornada_inicio),
  horaMin(tecnico?.jornada_fim || config.jornada_fim),
];

export const minutosDeAlmoco = ({ almoco_inicio, almoco_fim }: AgendaConfig) =>
  almoco_inicio && almoco_fim ? Math.max(0, horaMin(almoco_fim) - horaMin(almoco_inicio)) : 0;

export const caiNoAlmoco = ({ almoco_inicio, almoco_fim }: AgendaConfig, trabalho: Intervalo) =>
  horaMin(almoco_inicio) > 0 && seCruzam(trabalho, [horaMin(almoco_inicio), horaMin(almoco_fim)]);

export const tetoDoDia = (config: AgendaConfig) => config.jornada_min || 600;
export const duracaoPadrao = (config: AgendaConfig) => config.duracao_padrao_min || 60;

/** The day's holiday, where the company minds them. */
export const feriadoDoDia = (config: AgendaConfig, dia: string) => (config.feriados_nacionais ? feriadoEm(dia) : null);

/** The working minutes of a civil day, for the company or for one technician. */
export function minutosDoDia(config: AgendaConfig, dia: string, tecnico?: Jornada | null): number {
  const dias = (tecnico?.dias_semana || config.dias_semana).split(',');
  if (!dias.includes(String(meioDia(dia).getDay()))) return 0;
  if (!config.trabalha_feriado && feriadoDoDia(config, dia)) return 0;
  const [inicio, fim] = jornadaDe(config, tecnico);
  return Math.max(0, Math.min(fim - inicio - minutosDeAlmoco(config), tetoDoDia(config)));
}
