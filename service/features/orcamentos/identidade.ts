import type { Armazem } from '@service/base/armazem';
import { soDigitos } from '@/ui/textos/mascaras';
import type { Aberto } from './link';
import { lerAjustes } from './valores';

/** What the client confirms before he approves; nothing where it is switched off, or his record offers nothing. */
export function perguntaDeIdentidade(armazem: Armazem, { empresa, orcamento }: Aberto) {
  if (!lerAjustes(armazem, empresa, orcamento).verificacao_identidade) return undefined;
  const cliente = armazem.ler(empresa, 'clientes', Number(orcamento.cliente_id));
  const digitos = (campo: string) => soDigitos(String(cliente?.[campo] ?? ''));
  const telefones = ['celular', 'telefone'].map(digitos).filter(({ length }) => length >= 8);
  if (telefones.length > 0)
    return { pergunta: '4 últimos dígitos do seu telefone', respostas: telefones.map((fone) => fone.slice(-4)) };
  const documento = digitos('cpf_cnpj');
  if (documento.length < 11) return undefined;
  const tipo = documento.length === 11 ? 'CPF' : 'CNPJ';
  return { pergunta: `4 primeiros dígitos do seu ${tipo}`, respostas: [documento.slice(0, 4)] };
}

const PAUSA_MS = 10 * 60_000;

type Erros = { quantos: number; em: number };

/**
 * Why the client may not approve with this answer, if so. Four digits are soon guessed: after five wrong answers the
 * question stays closed for ten minutes, also to the right one. Nobody's sign-in suffers from it.
 */
export function conferirIdentidade(armazem: Armazem, aberto: Aberto, resposta: unknown) {
  const identidade = perguntaDeIdentidade(armazem, aberto);
  if (!identidade) return undefined;
  const chave = `erros_de_identidade:${aberto.orcamento.id}`;
  const { quantos, em } = armazem.lembrar<Erros>(aberto.empresa, chave) ?? { quantos: 0, em: 0 };
  const recentes = Date.now() - em < PAUSA_MS ? quantos : 0;
  if (recentes >= 5) return 'Muitas respostas erradas. Aguarde 10 minutos e tente de novo.';
  if (identidade.respostas.includes(String(resposta))) return undefined;
  armazem.anotar(aberto.empresa, chave, { quantos: recentes + 1, em: Date.now() } satisfies Erros);
  return `Confira os ${identidade.pergunta}.`;
}
