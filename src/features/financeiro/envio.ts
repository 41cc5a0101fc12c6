import { atualizar, recortar } from '@/core/db/linhas';
import { chaveDe, enviarLinhas } from '@/core/sync/enviarLinhas';
import { nomear } from '@/core/sync/identidade';
import type { Trabalho } from '@/core/sync/trabalho';

const LANCAMENTO = ['tipo', 'categoria', 'descricao', 'valor', 'data', 'forma_pagamento', 'observacoes'];

export async function enviarLancamentos(trabalho: Trabalho): Promise<void> {
  const { api, bd } = trabalho;
  const consulta = 'SELECT * FROM lancamentos WHERE _dirty = 1 AND _deleted = 0 AND server_id IS NULL';
  await enviarLinhas(
    trabalho,
    consulta,
    async (lancamento) => {
      const { data } = await api.post<{ ok?: boolean; id?: number }>(
        '/lancamentos',
        {
          ...recortar(lancamento, LANCAMENTO),
          client_uuid: await chaveDe(bd, 'lancamentos', lancamento.id),
        },
        { leOk: true },
      );
      if (!data.ok || !data.id) return;
      const { id: nome } = data;
      await bd.transacao(async (tx) => {
        await nomear(tx, 'lancamentos', lancamento.id, nome);
        await atualizar(tx, 'lancamentos', lancamento.id, { _dirty: 0 });
      });
    },
    { maximo: 50 },
  );
}
