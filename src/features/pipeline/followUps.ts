import { fmt } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import { primeiroNome } from '@/ui/textos/nomes';
import type { Lead } from './regras';

const DIA_MS = 86_400_000;
const SEM_CONTATO = 3;
const FRIO = 7;

export type FollowUp = Pick<Lead, 'id' | 'numero' | 'cliente_nome' | 'total'> & {
  dias: number;
  nivel: 'frio' | 'morno';
  /** The days for which the quote still holds. */
  validade: number | null;
  tel: string;
  mensagem: string;
};

/** An open quote with the time of its last interaction, and its client's phone. */
export type LeadAberto = Lead & { contato: string | null; telefone: string | null };

/** Days count in UTC here, as the service writes its times. NaN for what is no date. */
const diaDe = (momento: string | null) => Date.parse(`${momento?.slice(0, 10)}T00:00:00Z`) / DIA_MS;

export const venceLogo = (validade: number | null): validade is number =>
  validade !== null && validade >= 0 && validade <= 7;

export const nomeDoOrcamento = ({ id, numero }: Pick<Lead, 'id' | 'numero'>) => numero || `#${id}`;

function escrever(lead: Lead, empresa: string | null | undefined, ultimoDia: number | null) {
  const nome = primeiroNome(lead.cliente_nome);
  const ate = ultimoDia === null ? '' : fmt.date(new Date(ultimoDia * DIA_MS).toISOString().slice(0, 10)).slice(0, 5);
  return [
    `Olá${nome ? `, ${nome}` : ''}! Aqui é da ${empresa || 'nossa equipe'}.`,
    ` Conseguiu ver o orçamento ${nomeDoOrcamento(lead)} de ${fmt.brl(lead.total).replace('\u00a0', ' ')}?`,
    ate && ` Ele vale até ${ate}.`,
    ' Posso tirar alguma dúvida ou ajustar algo para fecharmos?',
  ].join('');
}

/** The open quotes whose clients have not been spoken to for some days, the longest silence first. */
export function calcularFollowUps(abertos: readonly LeadAberto[], empresa?: string | null, agora = Date.now()) {
  const hoje = Math.floor(agora / DIA_MS);
  return abertos
    .flatMap((lead): FollowUp[] => {
      const criado = diaDe(lead.criado_em);
      const dias = hoje - (diaDe(lead.contato) || criado);
      if (!(dias >= SEM_CONTATO)) return [];
      // A quote whose last day was changed still has the days that it was first given.
      const ultimoDia = diaDe(lead.ultimo_dia) || (lead.validade_dias && criado ? criado + lead.validade_dias : null);
      const validade = ultimoDia === null ? null : ultimoDia - hoje;
      const { id, numero, cliente_nome, total } = lead;
      return [
        {
          id,
          numero,
          cliente_nome,
          total,
          dias,
          validade,
          nivel: dias >= FRIO ? 'frio' : 'morno',
          tel: soDigitos(lead.telefone ?? ''),
          mensagem: escrever(lead, empresa, venceLogo(validade) ? ultimoDia : null),
        },
      ];
    })
    .sort((a, b) => b.dias - a.dias || b.total - a.total);
}
