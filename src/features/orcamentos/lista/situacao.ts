import { paraMs } from '@/core/datas';
import { porExtenso } from '@/negocio/orcamentos/status';

// How the list reads a quote's status. Its groups are its own.

type ComPrazo = { status: string | null; validade: string | null };

export const APROVADOS = ['aprovado', 'aceito'];
export const REPROVADOS = ['reprovado', 'rejeitado', 'recusado'];
export const FECHADOS = [...APROVADOS, ...REPROVADOS, 'cancelado'];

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

export const minusculo = (status: string | null) => status?.toLowerCase() ?? '';
export const estaAberto = ({ status }: Pick<ComPrazo, 'status'>) => !FECHADOS.includes(minusculo(status));

export const isVencido = (orcamento: ComPrazo, hoje: string) =>
  Boolean(orcamento.validade && orcamento.validade < hoje) && estaAberto(orcamento);

const DIA_MS = 86_400_000;

export function getVencimentoLabel(orcamento: ComPrazo, hoje: string): string | null {
  const [fim, inicio] = [paraMs(orcamento.validade?.slice(0, 10)), paraMs(hoje)];
  if (fim === null || inicio === null || !estaAberto(orcamento)) return null;
  const dias = Math.round((fim - inicio) / DIA_MS);
  if (dias < 0) return 'Prazo expirado';
  return dias <= 7 ? `⏰ Vence em ${dias}d` : null;
}

const ASPECTOS: readonly (readonly [status: readonly string[], rotulo: string, cor: string])[] = [
  [APROVADOS, 'Aprovado', CORES.aprovado],
  [REPROVADOS, 'Reprovado', CORES.reprovado],
  [['cancelado'], 'Cancelado', CORES.reprovado],
  [['aguardando_aprovacao', 'aguardando'], 'Aguardando', 'marca'],
  [['enviado'], 'Enviado', CORES.enviado],
  [['rascunho', ''], 'Rascunho', CORES.rascunho],
];

const aspectoDe = (status: string | null) => ASPECTOS.find(([de]) => de.includes(minusculo(status)));

export const statusLabel = (status: string | null, vencido: boolean) =>
  vencido ? 'Vencido' : (aspectoDe(status)?.[1] ?? porExtenso(minusculo(status)));

export const statusAccent = (status: string | null, vencido: boolean) =>
  vencido ? CORES.vencido : (aspectoDe(status)?.[2] ?? CORES.rascunho);

export const TIPOS = [
  { key: 'venda', label: 'Venda', cor: '#16a34a' },
  { key: 'manutencao', label: 'Manutenção', cor: '#f97316' },
  { key: 'instalacao', label: 'Instalação', cor: '#0891b2' },
] as const;

export const tipoInfo = (tipo: string | null) => TIPOS.find(({ key }) => key === tipo?.toLowerCase());
