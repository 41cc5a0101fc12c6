import type { Armazem } from '@service/base/armazem';
import { listaDe } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Regra } from '@service/sync/regra';

const ASSINADO = 'Recibo assinado não pode ser alterado ou excluído. Emita um novo documento.';

/** Reserves receipt numbers of this year; gives the first and the last. */
export function reservarRecibos(armazem: Armazem, empresa: number, quantidade: number) {
  const ano = new Date().getFullYear();
  const fim = armazem.proximo(`recibos:${empresa}:${ano}`, quantidade);
  return { ano, inicio: fim - quantidade + 1, fim };
}

export function novoNumeroDeRecibo(armazem: Armazem, empresa: number) {
  const { ano, fim } = reservarRecibos(armazem, empresa, 1);
  return `REC-${String(fim).padStart(4, '0')}/${ano}`;
}

export const recibos: Regra = {
  completar({ armazem, empresa }, novo, { antes }) {
    if (antes?.assinado_em) throw new Recusa(ASSINADO);
    const numero = String(antes?.numero ?? novo.numero ?? '');
    const provisorio = !numero || numero.startsWith('REC-PROV-');
    const repetido = !antes && armazem.buscar(empresa, 'recibos', numero).length > 0;
    return { numero: provisorio || repetido ? novoNumeroDeRecibo(armazem, empresa) : numero };
  },
  depois({ armazem, empresa }, recibo, { dados, antes }) {
    const pagamentos = listaDe(dados.pagamentos);
    if (pagamentos) {
      for (const { id } of armazem.filhos(empresa, 'recibo_pagamentos', [recibo.id]))
        armazem.excluir(empresa, 'recibo_pagamentos', id);
      for (const { forma, valor, parcelas } of pagamentos)
        armazem.gravar(empresa, 'recibo_pagamentos', {
          recibo_id: recibo.id,
          forma_pagamento: forma,
          valor,
          num_parcelas: parcelas ?? 1,
        });
    }
    return antes ? undefined : { numero: recibo.numero };
  },
  excluir(_envio, recibo) {
    if (recibo.assinado_em) throw new Recusa(ASSINADO);
  },
};
