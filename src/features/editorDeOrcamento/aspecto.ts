import type { StatusDoOrcamento } from '@/registros/status/orcamentos';
import { doStatus } from '@/registros/status/tabela';

export const CORES = {
  servico: '#10b981',
  produto: '#f97316',
  perda: '#ea580c',
  ciano: '#0891b2',
  violeta: '#7c3aed',
  vermelho: '#ef4444',
  ambar: '#b45309',
  convertido: '#0d9488',
} as const;

const selo = (label: string, color: string) => ({ label, color });

const RASCUNHO = selo('Rascunho', CORES.ambar);
const APROVADO = selo('Aprovado', '#15803d');

/** For the editor, whatever its user may still change is a draft. */
const SELOS: Readonly<Record<StatusDoOrcamento, typeof RASCUNHO>> = {
  rascunho: RASCUNHO,
  enviado: RASCUNHO,
  aguardando_aprovacao: selo('Aguardando aprovação', '#1d4ed8'),
  aguardando: RASCUNHO,
  aprovado: APROVADO,
  aceito: APROVADO,
  reprovado: RASCUNHO,
  rejeitado: RASCUNHO,
  recusado: RASCUNHO,
  cancelado: selo('Cancelado', '#dc2626'),
  vencido: RASCUNHO,
  expirado: selo('Expirado', '#64748b'),
};

/** The badge of the editor's bar. */
export const statusCfg = (status: string) => doStatus(SELOS, status) ?? RASCUNHO;
