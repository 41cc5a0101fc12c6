import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, type Registro } from '@/core/db/linhas';

/** What may change in an issued receipt, and to which values. */
const ALTERAVEIS: Readonly<Record<string, { valores: readonly unknown[]; recusa: string }>> = {
  status_recibo: { valores: ['recebido', 'a_receber', 'em_atraso'], recusa: 'Situação inválida.' },
  template_pdf: { valores: ['formal', 'moderno', 'comprovante'], recusa: 'Modelo inválido.' },
  _deleted: { valores: [1], recusa: 'Alteração inválida.' },
};

/**
 * Changes the status or the template of a receipt, or deletes it; one that the client has signed stays as it is. The
 * money of a receipt that becomes "recebido" came today.
 */
export async function alterarReciboLocal(bd: Banco, id: number, mudanca: Registro): Promise<void> {
  const campos = Object.entries(mudanca);
  if (campos.length === 0) throw new Error('Alteração inválida.');
  for (const [campo, valor] of campos) {
    const { valores, recusa } = ALTERAVEIS[campo] ?? { valores: [], recusa: 'Alteração inválida.' };
    if (!valores.includes(valor)) throw new Error(recusa);
  }
  await bd.transacao(async (tx) => {
    const recibo = await tx.getFirstAsync<{ assinado_em: string | null; numero: string; situacao: string }>(
      `SELECT assinado_em, numero, coalesce(status_recibo, 'recebido') AS situacao FROM recibos WHERE id = ?`,
      [id],
    );
    if (!recibo) throw new Error('Recibo não encontrado.');
    if (recibo.assinado_em)
      throw new Error('Recibo assinado não pode ser alterado ou excluído. Emita um novo documento.');
    const pagoAgora = mudanca.status_recibo === 'recebido' && recibo.situacao !== 'recebido';
    const novos = pagoAgora ? { ...mudanca, data_pagamento: diaCivilISO() } : mudanca;
    await atualizar(tx, 'recibos', id, { ...novos, _dirty: 1 });
    const identidade = { id, numero: recibo.numero };
    if (mudanca._deleted) await enqueueSync(tx, 'recibos', id, 'delete', identidade);
    else await enqueueSync(tx, 'recibos', id, 'update', { ...identidade, ...novos });
  });
}

export const FORMAS_DE_PAGAMENTO = [
  'PIX',
  'Dinheiro',
  'Cartão de crédito',
  'Cartão de débito',
  'Transferência bancária',
  'Boleto',
  'Cheque',
];

/** `valor` is text with a decimal point. */
export type PagamentoDoRecibo = { forma: string; valor: string; parcelas?: number };

const MAXIMO_EM_CENTAVOS = 999_999_900;

const emCentavos = (valor: string) => (/^\d+(\.\d{1,2})?$/.test(valor.trim()) ? Math.round(Number(valor) * 100) : 0);

/** Refuses payments that the service would refuse. */
export function validarPagamentosRecibo<Pagamento extends PagamentoDoRecibo>(
  pagamentos: readonly Pagamento[],
): readonly Pagamento[] {
  if (pagamentos.length === 0 || pagamentos.length > 100) throw new Error('Informe entre 1 e 100 meios de pagamento.');
  let total = 0;
  for (const { forma, valor, parcelas = 1 } of pagamentos) {
    const centavos = emCentavos(valor);
    const valorValido = centavos > 0 && centavos <= MAXIMO_EM_CENTAVOS;
    const parcelasValidas = Number.isInteger(parcelas) && parcelas >= 1 && parcelas <= 120;
    if (!valorValido || !parcelasValidas || !FORMAS_DE_PAGAMENTO.includes(forma))
      throw new Error('Pagamento inválido: confira forma, valor com até duas casas decimais e parcelas de 1 a 120.');
    total += centavos;
  }
  if (total > MAXIMO_EM_CENTAVOS) throw new Error('Total acima do limite permitido.');
  return pagamentos;
}
