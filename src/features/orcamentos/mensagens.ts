import type { OrcamentoCitado } from '@/negocio/orcamentos/tipos';
import { fmt } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';

// What the client reads in WhatsApp. Asterisks are its marks for bold.

type Citado = Pick<OrcamentoCitado, 'numero' | 'cliente_nome' | 'referencia'>;

const emVolta = ({ cliente_nome }: Citado, assunto: readonly string[], link: string) =>
  [
    `Olá *${primeiroNome(cliente_nome)}*, tudo bem? `,
    ...assunto,
    'Para revisar todos os detalhes e confirmar a aprovação, acesse o link abaixo — é rápido e fácil! ',
    link,
    'Qualquer dúvida, pode me chamar aqui mesmo. Aguardo seu retorno!',
  ].join('\n\n');

const preparei = ({ numero }: Citado, valor = '') =>
  `Preparei o orçamento *nº ${numero ?? ''}*${valor} especialmente para você.`;

/** Names the quote's reference, never its price. */
export function mensagemDeAprovacao(orcamento: Citado, link: string) {
  const referencia = orcamento.referencia?.trim();
  return emVolta(orcamento, [preparei(orcamento), ...(referencia ? [`*Referência:* ${referencia}`] : [])], link);
}

/** Names the quote's price, never its reference. */
export const mensagemComValor = (orcamento: Citado, link: string, total: number) =>
  emVolta(orcamento, [preparei(orcamento, total > 0 ? ` no valor de *${fmt.brl(total)}*` : '')], link);

export const mensagemDeRetorno = (numero: string | null) =>
  `Olá! Passando para saber se ficou alguma dúvida sobre o orçamento ${numero ?? ''}.`;
