import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { alterarReciboLocal } from '@/sync-rules/recibos';
import { type Cena, escolher } from './cena';

export const recibos = {
  async novoRecibo(c: Cena) {
    const [cliente, os] = [await escolher(c, 'clientes'), await escolher(c, 'os')];
    const orcamento = await escolher(c, 'orcamentos');
    const recibo = {
      ...{ numero: `REC-PROV-${c.a}`, cliente_id: cliente?.id ?? null, cliente_nome: 'Cliente', valor: 30 },
      ...{ status_recibo: 'recebido', id_os: os?.id ?? null, referencia: c.digitar(cliente?.nome) },
    };
    const pagamentos = [
      { forma: 'PIX', valor: 10, parcelas: 1 },
      { forma: 'Boleto', valor: 20, parcelas: 2 },
    ];
    const ligacao = orcamento?.server_id
      ? { id_orcamento: orcamento.server_id }
      : { orcamento_local_id: orcamento?.id ?? null };
    await c.bd.transacao(async (tx) => {
      const id = await inserir(tx, 'recibos', { ...recibo, id_orcamento: orcamento?.id ?? null, _dirty: 1 });
      for (const { forma: forma_pagamento, valor, parcelas: num_parcelas } of pagamentos)
        await inserir(tx, 'recibo_pagamentos', { recibo_id: id, forma_pagamento, valor, num_parcelas });
      const sync_chave = novaSyncChave('recibo');
      await enqueueSync(tx, 'recibos', id, 'create', { sync_chave, ...recibo, ...ligacao, pagamentos });
    });
  },
  async mudarRecibo(c: Cena) {
    const recibo = await escolher(c, 'recibos');
    const status_recibo = ['recebido', 'a_receber', 'em_atraso'][c.b % 3];
    if (recibo) await alterarReciboLocal(c.bd, recibo.id, { status_recibo });
  },
  async excluirRecibo(c: Cena) {
    const recibo = await escolher(c, 'recibos');
    if (!recibo) return;
    c.esquecer(recibo.referencia);
    await alterarReciboLocal(c.bd, recibo.id, { _deleted: 1 });
  },
};
