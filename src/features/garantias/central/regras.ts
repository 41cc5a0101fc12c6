import { garantiaAcionada, SITUACOES_DA_GARANTIA } from '@/registros/status/garantias';
import { doStatus } from '@/registros/status/tabela';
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

/** A situation that this version of the app does not know shows its key. */
export const situacaoDe = (chave: string): Situacao =>
  doStatus(SITUACOES_DA_GARANTIA, chave) ?? { rotulo: chave, icone: 'shield-outline', cor: 'neutro' };

export const NO_RESUMO = Object.entries(SITUACOES_DA_GARANTIA).flatMap(([chave, { noResumo }]) =>
  noResumo ? [chave] : [],
);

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
  if (garantiaAcionada(situacao)) return 'Garantia acionada';
  if (dias < 0) return `Venceu há ${contar(-dias)}`;
  return dias === 0 ? 'Vence hoje' : `Faltam ${contar(dias)}`;
}

export const dataBr = (dia: Texto) => diaOuTexto(dia) || '—';

export const podeAvisar = ({ situacao, tel }: LinhaDaCentral) =>
  Boolean(tel && doStatus(SITUACOES_DA_GARANTIA, situacao)?.avisavel);
