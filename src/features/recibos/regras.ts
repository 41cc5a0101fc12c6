import { STATUS_RECIBO, type StatusDoRecibo } from '@/registros/status/recibos';
import { doStatus } from '@/registros/status/tabela';
import { fmt, juntar } from '@/ui/textos/formatos';

type Texto = string | null;

export type Recibo = {
  id: number;
  server_id: number | null;
  numero: string;
  cliente_id: number | null;
  cliente_nome: Texto;
  cliente_documento: Texto;
  cliente_telefone: Texto;
  cliente_email: Texto;
  cliente_endereco: Texto;
  valor: number;
  descricao: Texto;
  informacoes_adicionais: Texto;
  observacoes: Texto;
  referencia: Texto;
  forma_pagamento: Texto;
  status_recibo: Texto;
  template_pdf: Texto;
  data_emissao: Texto;
  data_pagamento: Texto;
  data_servico: Texto;
  id_orcamento: number | null;
  id_os: number | null;
  criado_em: Texto;
  assinado_em: Texto;
};

export type Pagamento = { id: number; forma_pagamento: Texto; valor: number; num_parcelas: number | null };

export const SITUACOES = Object.entries(STATUS_RECIBO).map(([key, estado]) => ({
  key: key as StatusDoRecibo,
  ...estado,
}));

export const situacaoDe = (status: Texto) => {
  const key = (doStatus(STATUS_RECIBO, status) ? status : 'recebido') as StatusDoRecibo;
  return { key, ...STATUS_RECIBO[key] };
};

export const MODELOS = [
  {
    key: 'formal',
    label: 'Formal',
    noDetalhe: 'Clássico institucional',
    noDocumento: 'Clássico com logo e assinaturas',
  },
  { key: 'moderno', label: 'Moderno', noDetalhe: 'Design contemporâneo', noDocumento: 'Visual arrojado com cores' },
  { key: 'comprovante', label: 'Comprovante', noDetalhe: 'Estilo cupom POS', noDocumento: 'Compacto, estilo ticket' },
] as const;

export const PROVISORIO = 'REC-PROV-';

/** The number of instalments, where there is more than one. */
export const parcelasDe = ({ num_parcelas }: Pagamento) => (num_parcelas && num_parcelas > 1 ? num_parcelas : null);

/** The payment lines; a receipt without any was paid in one go. */
export const pagamentosOuTotal = (recibo: Recibo, pagamentos: readonly Pagamento[]): readonly Pagamento[] =>
  pagamentos.length > 0
    ? pagamentos
    : [{ id: 0, forma_pagamento: recibo.forma_pagamento, valor: recibo.valor, num_parcelas: 1 }];

/** The receipt as a chat message. */
export function resumoDoRecibo(recibo: Recibo, pagamentos: readonly Pagamento[]): string {
  const linhas = pagamentosOuTotal(recibo, pagamentos).map((linha) => {
    const parcelas = parcelasDe(linha);
    return `• ${linha.forma_pagamento || '—'}${parcelas ? ` (${parcelas}x)` : ''}: ${fmt.brl(linha.valor)}`;
  });
  return juntar(
    [
      `*Recibo #${recibo.numero}*`,
      recibo.cliente_nome || 'Cliente',
      `Total: *${fmt.brl(recibo.valor)}*`,
      situacaoDe(recibo.status_recibo).selo,
      recibo.referencia,
      '\nPagamento:',
      ...linhas,
      recibo.data_emissao && `Emissão: ${fmt.date(recibo.data_emissao)}`,
      recibo.data_pagamento && `Pagamento: ${fmt.date(recibo.data_pagamento)}`,
    ],
    '\n',
  );
}
