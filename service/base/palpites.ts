import type { Armazem } from './armazem';

const PAUSA_MS = 10 * 60_000;

type Erros = { quantos: number; em: number };

/**
 * What to tell a client who answers a question about himself, unless he is right. A few digits are soon guessed: after
 * five wrong answers the question stays closed for ten minutes, also to the right one. Nobody's sign-in suffers from it.
 */
export function recusarPalpite(
  armazem: Armazem,
  empresa: number,
  pergunta: string,
  { certo, queixa }: { certo: boolean; queixa: string },
) {
  const chave = `erros_de_identidade:${pergunta}`;
  const { quantos, em } = armazem.lembrar<Erros>(empresa, chave) ?? { quantos: 0, em: 0 };
  const recentes = Date.now() - em < PAUSA_MS ? quantos : 0;
  if (recentes >= 5) return 'Muitas respostas erradas. Aguarde 10 minutos e tente de novo.';
  if (certo) return undefined;
  armazem.anotar(empresa, chave, { quantos: recentes + 1, em: Date.now() } satisfies Erros);
  return queixa;
}
