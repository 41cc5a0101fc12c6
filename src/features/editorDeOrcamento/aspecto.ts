import { ehAprovado } from '@/negocio/orcamentos/status';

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

/** The badge of the editor's bar. */
export function statusCfg(status: string) {
  if (status === 'aguardando_aprovacao') return selo('Aguardando aprovação', '#1d4ed8');
  if (ehAprovado(status)) return selo('Aprovado', '#15803d');
  if (status === 'cancelado') return selo('Cancelado', '#dc2626');
  if (status === 'expirado') return selo('Expirado', '#64748b');
  return selo('Rascunho', CORES.ambar);
}
