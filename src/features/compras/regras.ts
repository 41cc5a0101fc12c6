import { arredondar, lerReais, quantidadeDigitada } from '@/core/numeros';
import { STATUS_PEDIDO_COMPRA, type StatusDaCompra } from '@/registros/status/compras';
import { doStatus } from '@/registros/status/tabela';
import { contem } from '@/ui/textos/semAcento';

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

export const aparenciaDoStatus = (status: string) =>
  doStatus(STATUS_PEDIDO_COMPRA, status) ?? STATUS_PEDIDO_COMPRA.rascunho;

export const ABAS_COMPRAS = [
  { key: '', label: 'Todos' },
  ...Object.entries(STATUS_PEDIDO_COMPRA).flatMap(([key, estado]) =>
    'aba' in estado ? [{ key, label: estado.aba }] : [],
  ),
];

export const MOTIVOS_COMPRA: Readonly<Record<string, { longo: string; curto: string }>> = {
  amostra: { longo: 'Amostra de produto', curto: 'Amostra' },
  demonstracao: { longo: 'Kit de demonstração', curto: 'Demonstração' },
  brinde: { longo: 'Brinde para cliente', curto: 'Brinde' },
  item_cliente: { longo: 'Item pedido pelo cliente', curto: 'Pedido do cliente' },
};

export const SEM_NUMERO = 'Aguardando número';
export const RESTRITO = 'Restrito ao setor de compras';

/** What is no number, or less than nothing, counts as 0. */
export const numeroDigitado = (texto: string) => Math.max(0, quantidadeDigitada(texto) ?? 0);
export const precoDigitado = (texto: string) => lerReais(texto) ?? 0;

export const totalDaLinha = ({ quantidade, valor_unitario }: Pick<LinhaPedida, 'quantidade' | 'valor_unitario'>) =>
  arredondar(quantidade * valor_unitario);

/** The contact holds something shaped like an e-mail address. */
export const ehEmail = (contato: string | null) =>
  (contato ?? '').split(/\s/).some((parte) => /^.[^@]*@.[^.]*\../.test(parte));

/** Whoever is no buyer must not learn a supplier by searching for it. */
export const combina = (pedido: Pedido, busca: string, comprador: boolean) =>
  !busca.trim() ||
  [pedido.numero, pedido.solicitante_nome, comprador ? pedido.fornecedor : ''].some((texto) => contem(texto, busca));

export type Passo = 'submeter' | 'excluir' | 'estoque' | 'aprovar' | 'cancelar' | 'enviar' | 'receber' | 'pagar';

/** What each state lets people do, in the order of the buttons. */
const PASSOS: Readonly<Record<StatusDaCompra, readonly Passo[]>> = {
  rascunho: ['submeter', 'excluir'],
  pendente: ['estoque', 'aprovar', 'cancelar'],
  aprovado: ['enviar', 'receber', 'pagar'],
  enviado: ['receber'],
  recebido: ['pagar'],
  pago: [],
  cancelado: [],
  atendido_estoque: [],
};

/** What this user may do with the order now. */
export function passosDe(
  pedido: Pedido,
  { comprador, solicitante }: { comprador: boolean; solicitante: boolean },
  noServico: boolean,
): readonly Passo[] {
  const ehSeu = comprador || solicitante;
  const pode: Record<Passo, boolean> = {
    submeter: ehSeu,
    excluir: ehSeu && !noServico,
    estoque: comprador,
    aprovar: comprador,
    cancelar: ehSeu,
    enviar: comprador,
    receber: comprador,
    pagar: comprador && !pedido.id_lancamento,
  };
  return (doStatus(PASSOS, pedido.status) ?? []).filter((passo) => pode[passo]);
}
