import type { ConflitoHorario } from '@/negocio/agenda/conflito';
import { confirmar } from '@/ui/folhas/confirmar';

/** Whether the booking goes on, and whether the user insisted on it. Null when he gave it up. */
export async function perguntarConflito(conflito: ConflitoHorario | null): Promise<{ force: boolean } | null> {
  if (!conflito) return { force: false };
  const insiste = await confirmar('Conflito de horário', conflito.motivo, { sim: 'Agendar mesmo assim' });
  return insiste ? { force: true } : null;
}
