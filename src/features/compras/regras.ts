import { arredondar, lerNumero, numOuNull } from '@/core/numeros';
import { contem } from '@/ui/textos/semAcento';
import type { NomeIcone } from '@/ui/widgets/Ico';

export const COR_DAS_COMPRAS = '#f97316';

export type Pedido = {
  id: number;
  server_id: number | null;
  numero: string | null;
  status: string;
  fornecedor: string | null;
  fornecedor_contato: string | null;
  total: number | null;
  motivo: string | null;
  id_lancamento: number | null;
  obs: string | null;
  data_necessidade: string | null;
  solicitante_nome: string | null;
  aprovador_nome: string | null;
  id_usuario_solicitante: number | null;
  data_aprovacao: string | null;
  data_envio: string | null;
  data_recebimento: string | null;
  data_pagamento: string | null;
  criado_em: string | null;
  _dirty: number | null;
};

/** What is asked for. */
export type LinhaPedida = {
  nome: string;
  unidade: string;
  quantidade: number;
  valor_unitario: number;
  id_item_catalogo?: number | null;
};

export type LinhaDoPedido = LinhaPedida & {
  id: number;
  descricao: string | null;
  total: number | null;
  quantidade_recebida: number | null;
};

type Status = { aba?: string; bg: string; cor: string; icone: NomeIcone };

const RASCUNHO: Status = { aba: 'Rascunho', bg: '#f1f5f9', cor: '#64748b', icone: 'note-edit-outline' };

export const STATUS_PEDIDO_COMPRA: Readonly<Record<string, Status>> = {
  rascunho: RASCUNHO,
  pendente: { aba: 'Pendente', bg: '#fef9c3', cor: '#854d0e', icone: 'timer-sand' },
  aprovado: { aba: 'Aprovado', bg: '#dcfce7', cor: '#15803d', icone: 'check-circle-outline' },
  enviado: { aba: 'Enviado', bg: '#dbeafe', cor: '#1d4ed8', icone: 'package-variant-closed' },
  recebido: { aba: 'Recebido', bg: '#ede9fe', cor: '#7c3aed', icone: 'factory' },
  pago: { aba: 'Pago', bg: '#d1fae5', cor: '#065f46', icone: 'cash' },
  cancelado: { bg: '#fee2e2', cor: '#b91c1c', icone: 'close-circle-outline' },
  atendido_estoque: { bg: '#e0f2fe', cor: '#0369a1', icone: 'inbox-arrow-down' },
};

export const aparenciaDoStatus = (status: string) => STATUS_PEDIDO_COMPRA[status] ?? RASCUNHO;

export const ABAS_COMPRAS = [
  { key: '', label: 'Todos' },
  ...Object.entries(STATUS_PEDIDO_COMPRA).flatMap(([key, { aba }]) => (aba ? [{ key, label: aba }] : [])),
];

export const MOTIVOS_COMPRA: Readonly<Record<string, { longo: string; curto: string }>> = {
  amostra: { longo: 'Amostra de produto', curto: 'Amostra' },
  demonstracao: { longo: 'Kit de demonstração', curto: 'Demonstração' },
  brinde: { longo: 'Brinde para cliente', curto: 'Brinde' },
  item_cliente: { longo: 'Item pedido pelo cliente', curto: 'Pedido do cliente' },
};

export const SEM_NUMERO = 'Aguardando número';
export const RESTRITO = 'Restrito ao setor de compras';

/** A day as it was typed, which may be any text: year-month-day is turned round. */
export const diaDigitado = (texto: string) => texto.slice(0, 10).split('-').reverse().join('/');

/** "1.234,56" and "3 un" are numbers too; what is none counts as 0. */
export const numeroDigitado = (texto: string) => lerNumero(texto) ?? numOuNull(texto) ?? 0;

export const totalDaLinha = ({ quantidade, valor_unitario }: Pick<LinhaPedida, 'quantidade' | 'valor_unitario'>) =>
  arredondar(quantidade * valor_unitario);

export const ehEmail = (contato: string | null) => /\S+@\S+\.\S+/.test(contato ?? '');

/** Whoever is no buyer must not learn a supplier by searching for it. */
export const combina = (pedido: Pedido, busca: string, comprador: boolean) =>
  !busca.trim() ||
  [pedido.numero, pedido.solicitante_nome, comprador ? pedido.fornecedor : ''].some((texto) => contem(texto, busca));

export type Passo = 'submeter' | 'excluir' | 'estoque' | 'aprovar' | 'cancelar' | 'enviar' | 'receber' | 'pagar';

/** What this user may do with the order now, in the order of the buttons. */
export function passosDe(
  pedido: Pedido,
  quem: { comprador: boolean; solicitante: boolean },
  noServico: boolean,
): Passo[] {
  const { status, id_lancamento } = pedido;
  const ehSeu = quem.comprador || quem.solicitante;
  const oferta: [Passo, boolean][] = [
    ['submeter', status === 'rascunho' && ehSeu],
    ['excluir', status === 'rascunho' && ehSeu && !noServico],
    ['estoque', status === 'pendente' && quem.comprador],
    ['aprovar', status === 'pendente' && quem.comprador],
    ['cancelar', status === 'pendente' && ehSeu],
    ['enviar', status === 'aprovado' && quem.comprador],
    ['receber', ['aprovado', 'enviado'].includes(status) && quem.comprador],
    ['pagar', ['aprovado', 'recebido'].includes(status) && quem.comprador && !id_lancamento],
  ];
  return oferta.filter(([, oferecido]) => oferecido).map(([passo]) => passo);
}
