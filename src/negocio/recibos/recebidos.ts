import type { Banco } from '@/core/db/banco';

const VIVO = 'coalesce(_deleted, 0) = 0';
const STATUS = "coalesce(status_recibo, 'recebido')";
const PAGO = `${STATUS} = 'recebido' AND ${VIVO}`;
/** The receipts that clients still have to pay. Indexed as it stands here. */
export const A_RECEBER = `${STATUS} <> 'recebido' AND ${VIVO}`;
/** The money came on the day of its payment; where none was noted, on that of the receipt. Indexed as it stands here. */
const DIA = "coalesce(nullif(data_pagamento, ''), data_emissao)";

async function somar(bd: Banco, condicao: string, valores: (string | number)[] = []) {
  const soma = await bd.getFirstAsync<{ n: number }>(
    `SELECT total(valor) AS n FROM recibos WHERE ${condicao}`,
    valores,
  );
  return soma?.n ?? 0;
}

/** What the receipts of a quote, of an order or of both name, paid or not. */
export const totalEmitido = (bd: Banco, { id_orcamento = 0, id_os = 0 }) =>
  somar(bd, `(id_orcamento = ? OR id_os = ?) AND ${VIVO}`, [id_orcamento, id_os]);

/** The money that receipts brought from a day on, and up to but without another. */
export const totalRecebido = (bd: Banco, de: string, antesDe = '9999') =>
  somar(bd, `${DIA} >= ? AND ${DIA} < ? AND ${PAGO}`, [de, antesDe]);

/** What clients still owe by their receipts, however old. */
export const totalAReceber = (bd: Banco) => somar(bd, A_RECEBER);

/** A deposit names the quote alone, as its order comes later. */
const DO_ORCAMENTO = `id_os IS NULL AND id_orcamento IN (SELECT id FROM orcamentos
  WHERE id IN (os.orcamento_id, os.id_orcamento) OR server_id IN (os.orcamento_id, os.id_orcamento))`;

/** What an order of the table `os` brought: as registered on it or by its paid receipts, whichever is more. */
export const RECEBIDO_DA_OS = `nullif(max(coalesce(os.valor_recebido, 0),
  (SELECT total(valor) FROM recibos WHERE (id_os = os.id OR ${DO_ORCAMENTO}) AND ${PAGO})), 0)`;
