import { diasEntre } from '@/core/datas';
import { chaveDoStatus, type FaseDoOrcamento, faseDoOrcamento, STATUS_ORCAMENTO } from '@/registros/status/orcamentos';
import { doStatus } from '@/registros/status/tabela';
import { porExtenso } from '@/ui/textos/formatos';

// How the list reads a quote's status. Its groups are its own.

export type ComPrazo = { status: string | null; validade: string | null };

/** A quote that was stored without a status stands in none of the list's groups. */
export const faseNaLista = (status: string | null) => (status ? faseDoOrcamento(status) : undefined);

const FECHADAS: readonly unknown[] = ['aprovado', 'reprovado', 'cancelado'] satisfies FaseDoOrcamento[];

export const CORES = {
  rascunho: '#f59e0b',
  aguardando: '#38bdf8',
  enviado: '#0891b2',
  aprovado: '#16a34a',
  reprovado: '#dc2626',
  vencido: '#ea580c',
  atencao: '#b45309',
  comOs: '#047857',
  compra: '#f97316',
  telegram: '#229ED9',
};

/** Also one that is overdue. */
export const estaAberto = ({ status }: Pick<ComPrazo, 'status'>) => !FECHADAS.includes(faseNaLista(status));

export const isVencido = (orcamento: ComPrazo, hoje: string) =>
  Boolean(orcamento.validade && orcamento.validade < hoje) && estaAberto(orcamento);

export function getVencimentoLabel(orcamento: ComPrazo, hoje: string): string | null {
  if (!orcamento.validade || !estaAberto(orcamento)) return null;
  const dias = diasEntre(hoje, orcamento.validade);
  if (dias < 0) return 'Prazo expirado';
  return dias <= 7 ? `⏰ Vence em ${dias}d` : null;
}

const aspectoDe = (status: string | null) => doStatus(STATUS_ORCAMENTO, chaveDoStatus(status) || 'rascunho');

export const statusLabel = (status: string | null, vencido: boolean) =>
  vencido ? 'Vencido' : (aspectoDe(status)?.label ?? porExtenso(chaveDoStatus(status)));

export const statusAccent = (status: string | null, vencido: boolean) =>
  vencido ? CORES.vencido : (aspectoDe(status)?.cor ?? CORES.rascunho);

export const TIPOS = [
  { key: 'venda', label: 'Venda', cor: '#16a34a' },
  { key: 'manutencao', label: 'Manutenção', cor: '#f97316' },
  { key: 'instalacao', label: 'Instalação', cor: '#0891b2' },
] as const;

export const tipoInfo = (tipo: string | null) => TIPOS.find(({ key }) => key === tipo?.toLowerCase());
