import { somarDias } from '@/core/datas';
import { comoHora, horaMin, MINUTOS_DO_DIA } from '@/core/horas';
import { DIA_INTEIRO } from '@/negocio/agenda/reserva';
import { fmt } from '@/ui/textos/formatos';

/** The execution's booking as its sheet holds it. */
export type Agendamento = {
  data: string;
  inicio: string;
  /** In hours. */
  duracao: number;
  status: string;
  descricao: string;
  anotacoes: string;
  /** How long before the start this phone reminds; empty for not at all. */
  lembrete: string;
};

export const AGENDAMENTO_NOVO: Agendamento = {
  data: '',
  inicio: '09:00',
  duracao: 1,
  status: 'nao_confirmado',
  descricao: '',
  anotacoes: '',
  lembrete: '',
};

export const DURACOES = [
  [1, '1h'],
  [1.5, '1h30'],
  [2, '2h'],
  [3, '3h'],
  [4, '4h'],
  [DIA_INTEIRO, 'Dia inteiro'],
] as const;

export const textoDaDuracao = (horas: number) => (horas >= DIA_INTEIRO ? 'dia inteiro' : `${horas}h`);

export const horaDoFim = ({ inicio, duracao }: Agendamento) =>
  comoHora((horaMin(inicio) + Math.round(duracao * 60)) % MINUTOS_DO_DIA);

export const horaDe = (inicio: string) => Math.floor(horaMin(inicio) / 60);

export function deriveAgPeriodo(inicio: string, duracao: number) {
  if (duracao >= DIA_INTEIRO) return 'dia_inteiro';
  if (horaDe(inicio) < 12) return 'manha';
  return horaDe(inicio) < 18 ? 'tarde' : 'noite';
}

const ANTECEDENCIAS: Readonly<Record<string, number>> = { '15min': 15, '30min': 30, '1h': 60 };

export const calcAgNotifParams = (inicio: string, lembrete: string, dia: string) => ({
  dia: lembrete === '1dia' ? somarDias(dia, -1) : dia,
  hora: comoHora(Math.max(0, horaMin(inicio) - (ANTECEDENCIAS[lembrete] ?? 0))),
});

const LEMBRETES: Readonly<Record<string, string>> = {
  no_horario: 'no horário',
  '30min': '30 min antes',
  '1h': '1 hora antes',
  '1dia': '1 dia antes',
};

export function mensagemDoAgendamento({ data, inicio, duracao, lembrete }: Agendamento, lembra: boolean) {
  const quando = `${fmt.date(data)} às ${inicio} (${textoDaDuracao(duracao)})`;
  if (lembra) return `${quando}\n⏰ Lembrete: ${LEMBRETES[lembrete] ?? lembrete}`;
  return lembrete ? `${quando}\n Horário do lembrete já passou — não agendado.` : quando;
}

export type Vizinho = { id: number; inicio: string | null; duracao: number; descricao: string | null; numero: string };

const FIM_DO_EXPEDIENTE = 21;

export function horasOcupadas(vizinhos: readonly Pick<Vizinho, 'inicio' | 'duracao'>[]): Set<number> {
  const horas = new Set<number>();
  for (const { inicio, duracao } of vizinhos) {
    if (!inicio) continue;
    const fim = Math.min(FIM_DO_EXPEDIENTE, horaDe(inicio) + Math.ceil(duracao));
    for (let hora = horaDe(inicio); hora < fim; hora++) horas.add(hora);
  }
  return horas;
}
