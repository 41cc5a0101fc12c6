import type { Armazem } from '@service/base/armazem';
import { recusarPalpite } from '@service/base/palpites';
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

/** Why the client may not approve with this answer, if so. */
export function conferirIdentidade(armazem: Armazem, aberto: Aberto, resposta: unknown) {
  const identidade = perguntaDeIdentidade(armazem, aberto);
  if (!identidade) return undefined;
  return recusarPalpite(armazem, aberto.empresa, `orcamento:${aberto.orcamento.id}`, {
    certo: identidade.respostas.includes(String(resposta)),
    queixa: `Confira os ${identidade.pergunta}.`,
  });
}
