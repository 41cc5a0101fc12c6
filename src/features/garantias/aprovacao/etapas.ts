import { diaCivilISO } from '@/core/datas';
import { fmt } from '@/ui/textos/formatos';

export const ETAPAS = [
  { key: 'os', label: 'Gerar Ordem de Serviço', descricao: 'Cria uma OS vinculada a este orçamento' },
  { key: 'concluido', label: 'Marcar como Concluído', descricao: 'Marca o serviço como concluído diretamente' },
  { key: 'arquivar', label: 'Arquivar (sem execução imediata)', descricao: 'Aprovado mas sem execução agendada agora' },
] as const;

export const PRIORIDADES = { normal: 'Normal', alta: 'Alta', urgente: 'Urgente' };

/** What happens with the job next. */
export type ProximaEtapa = {
  etapa: (typeof ETAPAS)[number]['key'];
  prioridade: string;
  /** Civil days, or empty. */
  data_prevista: string;
  data_conclusao: string;
  /** About the order to open, or about the work that is done. */
  descricao: string;
};

export const novaEtapa = (): ProximaEtapa => ({
  etapa: 'os',
  prioridade: 'normal',
  data_prevista: '',
  data_conclusao: diaCivilISO(),
  descricao: '',
});

/** The warranty's notes: those of work that is already done tell when that was. */
export function observacoesCom(observacoes: string, { etapa, data_conclusao, descricao }: ProximaEtapa): string {
  if (etapa !== 'concluido') return observacoes;
  const quando = data_conclusao ? `Serviço concluído em ${fmt.date(data_conclusao)}.` : 'Serviço concluído.';
  return [observacoes.trim(), `${quando} ${descricao}`.trim()].filter(Boolean).join('\n');
}
