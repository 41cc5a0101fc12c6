const VIVO = 'coalesce(_deleted, 0) = 0';
const STATUS = "coalesce(status_recibo, 'recebido')";
/** The receipts that brought money. */
export const PAGO = `${STATUS} = 'recebido' AND ${VIVO}`;
/** The receipts that clients still have to pay. Indexed as it stands here. */
export const A_RECEBER = `${STATUS} <> 'recebido' AND ${VIVO}`;

/**
 * A deposit names the quote alone. Of several orders, the first has it, unless a payment is registered on another: that
 * may hold it already.
 */
const SINAL = `id_os IS NULL AND id_orcamento IN (SELECT o.id FROM orcamentos o
  WHERE (o.id IN (os.orcamento_id, os.id_orcamento) OR o.server_id IN (os.orcamento_id, os.id_orcamento))
    AND NOT EXISTS (SELECT 1 FROM os outra
      WHERE (outra.orcamento_id IN (o.id, o.server_id) OR outra.id_orcamento IN (o.id, o.server_id))
        AND outra.id <> os.id AND coalesce(outra._deleted, 0) = 0 AND outra.status IS NOT 'cancelada'
        AND (outra.valor_recebido > 0 OR coalesce(outra.server_id, outra.id) < coalesce(os.server_id, os.id))))`;

/**
 * What an order of the table `os` has received: as registered on it or by its paid receipts, whichever is more. Who
 * registers a payment on site may not know of a deposit, or of the rest that comes later.
 */
export const RECEBIDO_DA_OS = `max(coalesce(os.valor_recebido, 0),
  (SELECT total(valor) FROM recibos WHERE (id_os = os.id OR ${SINAL}) AND ${PAGO}))`;
