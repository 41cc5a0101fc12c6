import { diaCivilISO, diasRestantes } from '@/core/datas';
import type { contratos } from '@/registros/contratos';
import type { LinhaDe } from '@/registros/declaracao';
import { STATUS_CONTRATO, STATUS_PREVENTIVA } from '@/registros/status/contratos';
import { doStatus } from '@/registros/status/tabela';

export type Contrato = LinhaDe<typeof contratos.contratos>;

export type VisitaDoContrato = LinhaDe<typeof contratos.contrato_visitas>;

export const CORES = { verde: '#16a34a', ambar: '#b45309', vermelho: '#dc2626', ardosia: '#64748b', ciano: '#0891b2' };

export const SITUACOES = Object.entries(STATUS_CONTRATO).map(([key, { label }]) => ({ key, label }));

export const situacaoDe = ({ status }: Contrato) => doStatus(STATUS_CONTRATO, status) ?? STATUS_CONTRATO.rascunho;

export const tipoDe = ({ tipo }: Contrato) =>
  tipo === 'venda' ? { label: 'Venda', cor: CORES.ciano } : { label: 'Manutenção', cor: 'marca' };

export const situacaoDaVisita = ({ status }: VisitaDoContrato) =>
  doStatus(STATUS_PREVENTIVA, status) ?? STATUS_PREVENTIVA.pendente;

export const visitaAtrasada = ({ status, data_prevista }: VisitaDoContrato) =>
  status === 'pendente' && Boolean(data_prevista && data_prevista < diaCivilISO());

/** The days left of an active contract that ends within 30 days, or is past its end. */
export function diasDeAviso({ status, data_fim }: Pick<Contrato, 'status' | 'data_fim'>): number | null {
  const dias = status === 'ativo' ? diasRestantes(data_fim) : null;
  return dias !== null && dias <= 30 ? dias : null;
}
