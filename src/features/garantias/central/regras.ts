import type { Cor } from '@/ui/tema/cores';
import { diaOuTexto } from '@/ui/textos/mascaras';
import type { NomeIcone } from '@/ui/widgets/Ico';

type Texto = string | null;

/** Something that the company answers for, as the service sees it. */
export type LinhaDaCentral = {
  chave: string;
  situacao: string;
  origem: string;
  titulo: string;
  cliente_nome: Texto;
  detalhe: Texto;
  inicio: Texto;
  fim: Texto;
  /** Days left, negative once it is over; null without an end. */
  dias: number | null;
  /** How much of the time is over, in percent. */
  progresso: number | null;
  eventos: readonly { data: string; tipo: string; texto: string }[];
  tel: Texto;
  mensagem: Texto;
};

export type Central = {
  linhas: readonly LinhaDaCentral[];
  resumo: Readonly<Record<string, number | undefined>>;
  agenda: readonly { mes: string; rotulo: string; n: number }[];
};

type Situacao = { rotulo: string; icone: NomeIcone; cor: Cor };

export const SITUACOES: Readonly<Record<string, Situacao | undefined>> = {
  vencida: { rotulo: 'Vencidas', icone: 'alert-octagon-outline', cor: '#DC2626' },
  vencendo: { rotulo: 'Vencem em 30 dias', icone: 'clock-alert-outline', cor: '#D97706' },
  ativa: { rotulo: 'Ativas', icone: 'shield-check-outline', cor: '#0D9488' },
  acionada: { rotulo: 'Acionadas', icone: 'wrench-outline', cor: '#0284C7' },
  sem_prazo: { rotulo: 'Prazo a confirmar', icone: 'help-circle-outline', cor: 'neutro' },
  cancelada: { rotulo: 'Canceladas', icone: 'cancel', cor: 'neutro' },
};

/** A situation that this version of the app does not know shows its key. */
export const situacaoDe = (chave: string): Situacao =>
  SITUACOES[chave] ?? { rotulo: chave, icone: 'shield-outline', cor: 'neutro' };

export const NO_RESUMO = ['vencida', 'vencendo', 'ativa', 'acionada', 'sem_prazo'];

export const ORIGENS: Readonly<Record<string, { rotulo: string; icone: NomeIcone } | undefined>> = {
  os: { rotulo: 'OS concluída', icone: 'clipboard-check-outline' },
  orcamento: { rotulo: 'Orçamento aprovado', icone: 'file-document-check-outline' },
  equipamento: { rotulo: 'Equipamento', icone: 'cctv' },
  contrato: { rotulo: 'Contrato', icone: 'file-sign' },
};
export const origemDe = (chave: string) => ORIGENS[chave] ?? { rotulo: chave, icone: 'shield-outline' as const };

const contar = (dias: number) => `${dias} ${dias === 1 ? 'dia' : 'dias'}`;

/** What remains of a warranty, in words. */
export function quando({ dias, situacao }: Pick<LinhaDaCentral, 'dias' | 'situacao'>): string {
  if (dias === null) return 'Prazo não informado';
  if (situacao === 'acionada') return 'Garantia acionada';
  if (dias < 0) return `Venceu há ${contar(-dias)}`;
  return dias === 0 ? 'Vence hoje' : `Faltam ${contar(dias)}`;
}

export const dataBr = (dia: Texto) => diaOuTexto(dia) || '—';

export const podeAvisar = ({ situacao, tel }: LinhaDaCentral) =>
  Boolean(tel) && ['ativa', 'vencendo', 'vencida'].includes(situacao);
