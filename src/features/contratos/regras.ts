import { diaCivilISO, diasEntre, paraDiaCivil } from '@/core/datas';
import type { contratos } from '@/registros/contratos';
import type { LinhaDe } from '@/registros/declaracao';

type Texto = string | null;

export type Contrato = LinhaDe<typeof contratos.contratos>;

export type VisitaDoContrato = LinhaDe<typeof contratos.contrato_visitas>;

export const CORES = { verde: '#16a34a', ambar: '#b45309', vermelho: '#dc2626', ardosia: '#64748b', ciano: '#0891b2' };

export const SITUACOES = [
  { key: 'ativo', label: 'Ativo', cor: CORES.verde },
  { key: 'rascunho', label: 'Rascunho', cor: CORES.ardosia },
  { key: 'encerrado', label: 'Encerrado', cor: CORES.ardosia },
  { key: 'cancelado', label: 'Cancelado', cor: CORES.vermelho },
] as const;

export const situacaoDe = ({ status }: Contrato) => SITUACOES.find(({ key }) => key === status) ?? SITUACOES[1];

export const tipoDe = ({ tipo }: Contrato) =>
  tipo === 'venda' ? { label: 'Venda', cor: CORES.ciano } : { label: 'Manutenção', cor: 'marca' };

export function situacaoDaVisita({ status }: VisitaDoContrato) {
  if (status === 'concluida') return { label: 'Concluída', cor: CORES.verde };
  return status === 'cancelada' ? { label: 'Cancelada', cor: CORES.ardosia } : { label: 'Pendente', cor: CORES.ambar };
}

export const visitaAtrasada = ({ status, data_prevista }: VisitaDoContrato) =>
  status === 'pendente' && Boolean(data_prevista && data_prevista < diaCivilISO());

/** In local civil days: 0 until the last day is over. */
export function diasRestantes(dataFim: Texto, agora = new Date()): number | null {
  const fim = paraDiaCivil(dataFim);
  return fim && diasEntre(diaCivilISO(agora), diaCivilISO(fim));
}

/** The days left of an active contract that ends within 30 days, or is past its end. */
export function diasDeAviso({ status, data_fim }: Pick<Contrato, 'status' | 'data_fim'>): number | null {
  const dias = status === 'ativo' ? diasRestantes(data_fim) : null;
  return dias !== null && dias <= 30 ? dias : null;
}
