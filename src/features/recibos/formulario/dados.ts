import { diaCivilISO, paraDiaCivil } from '@/core/datas';
import { arredondar } from '@/core/numeros';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import { juntar } from '@/ui/textos/formatos';
import type { OrcamentoEscolhido } from '../consultas';
import type { Pagamento, Recibo } from '../regras';

/** `valor` is decimal text with a point: empty until something is typed, "0" once that is erased. */
export type LinhaDePagamento = { chave: number; forma: string; valor: string; parcelas: number };

export type DadosDoRecibo = {
  status: string;
  emissao: string;
  recebimento: string;
  servico: string;
  orcamento: OrcamentoEscolhido | null;
  cliente: ClienteEscolhido | null;
  /** A receipt may name a client who has no record. */
  nome: string;
  /** An edited receipt whose client is not on this phone: its data stay until another client is chosen. */
  clienteAusente?: Recibo;
  linhas: LinhaDePagamento[];
  referencia: string;
  descricao: string;
  informacoes: string;
  observacoes: string;
};

export const novaLinha = (outras: readonly LinhaDePagamento[] = []): LinhaDePagamento => ({
  chave: Math.max(0, ...outras.map(({ chave }) => chave)) + 1,
  forma: 'PIX',
  valor: '',
  parcelas: 1,
});

export const reciboEmBranco = (): DadosDoRecibo => ({
  status: 'recebido',
  emissao: diaCivilISO(),
  recebimento: diaCivilISO(),
  servico: '',
  orcamento: null,
  cliente: null,
  nome: '',
  linhas: [novaLinha()],
  referencia: '',
  descricao: '',
  informacoes: '',
  observacoes: '',
});

const dia = (guardado: string | null) => {
  const data = paraDiaCivil(guardado);
  return data ? diaCivilISO(data) : '';
};

export function abrirRecibo(
  recibo: Recibo,
  pagamentos: readonly Pagamento[],
  cliente: ClienteEscolhido | null,
  orcamento: OrcamentoEscolhido | undefined,
): DadosDoRecibo {
  const linhas = pagamentos.map((linha, chave) => ({
    chave,
    forma: linha.forma_pagamento || 'PIX',
    valor: String(arredondar(linha.valor)),
    parcelas: linha.num_parcelas || 1,
  }));
  return {
    status: recibo.status_recibo || 'recebido',
    emissao: dia(recibo.data_emissao) || diaCivilISO(),
    recebimento: dia(recibo.data_pagamento) || diaCivilISO(),
    servico: dia(recibo.data_servico),
    orcamento:
      orcamento ?? (recibo.id_orcamento ? { id: recibo.id_orcamento, numero: null, cliente_nome: null } : null),
    cliente,
    nome: recibo.cliente_nome ?? '',
    clienteAusente: cliente ? undefined : recibo,
    linhas: linhas.length > 0 ? linhas : [novaLinha()],
    referencia: recibo.referencia ?? '',
    descricao: recibo.descricao ?? '',
    informacoes: recibo.informacoes_adicionais ?? '',
    observacoes: recibo.observacoes ?? '',
  };
}

/** Clearing a registered client keeps the name; erasing a name that was only typed does not. */
export const comCliente = (antes: DadosDoRecibo, cliente: ClienteEscolhido | null): DadosDoRecibo => ({
  ...antes,
  cliente,
  nome: cliente?.nome ?? (antes.cliente?.id === 0 ? '' : antes.nome),
  clienteAusente: undefined,
});

export const nomeDoCliente = ({ nome, cliente }: DadosDoRecibo) => nome.trim() || cliente?.nome || '';

export const linhasPreenchidas = ({ linhas }: DadosDoRecibo) => linhas.filter(({ valor }) => valor.trim());

export const somarLinhas = (linhas: readonly LinhaDePagamento[]) =>
  linhas.reduce((centavos, { valor }) => centavos + Math.round((Number(valor) || 0) * 100), 0) / 100;

export const enderecoDe = ({ endereco, numero, complemento, bairro, cidade, estado }: ClienteEscolhido) =>
  juntar([endereco, numero, complemento, bairro, cidade, estado], ', ');
