import { registerRootComponent } from 'expo';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { cancelarAutoPush, enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { _pushGenerico } from '@/core/sync/envio/lote';
import type { Trabalho } from '@/core/sync/trabalho';

// The data core alone in a browser, where each statement goes to another thread and back, as on a phone.

const CLIENTES = 5000;

type Enviada = { queue_id: number; temp_id: string; operation: string };

/** Each of these clients got another name, or was made here. */
const MUDANCAS = {
  edicoes: (tx: Banco, id: number) =>
    enqueueSync(tx, 'clientes', id, 'update', { id, nome: 'Ana', _base: { nome: 'Bia' } }),
  async criacoes(tx: Banco) {
    const cliente = { nome: 'Ana', celular: '(31) 98100-1000' };
    await enqueueSync(tx, 'clientes', await inserir(tx, 'clientes', { ...cliente, _dirty: 1 }), 'create', cliente);
  },
};

/** The milliseconds in which this phone takes note that the service has so many changes, from each answer's arrival on. */
async function medirConfirmacoes(quais: keyof typeof MUDANCAS, quantas: number): Promise<number> {
  const bd = await getDb();
  for (const tabela of ['clientes', 'sync_queue']) await bd.execAsync(`DELETE FROM ${tabela}`);
  await bd.runAsync(
    `WITH RECURSIVE n(id) AS (SELECT 1 UNION ALL SELECT id + 1 FROM n WHERE id < ?)
     INSERT INTO clientes (id, server_id, nome, _dirty) SELECT id, id, 'Ana', id <= ? FROM n`,
    [CLIENTES, quantas],
  );
  await bd.transacao(async (tx) => {
    for (let id = 1; id <= quantas; id++) await MUDANCAS[quais](tx, id);
  });
  cancelarAutoPush();
  let chegada = 0;
  const api = {
    post: async (_caminho: string, itens: readonly Enviada[]) => {
      chegada = performance.now();
      const criadas = itens.filter(({ operation }) => operation === 'create');
      return {
        data: {
          synced: itens.map(({ queue_id }) => queue_id),
          id_map: criadas.map(({ queue_id, temp_id }) => ({
            temp_id,
            entity: 'clientes',
            real_id: CLIENTES + queue_id,
          })),
        },
      };
    },
  } as unknown as Trabalho['api'];
  let total = 0;
  while (await bd.getFirstAsync('SELECT 1 FROM sync_queue LIMIT 1')) {
    await _pushGenerico({ bd, api });
    total += performance.now() - chegada;
  }
  return total;
}

Object.assign(globalThis, { medirConfirmacoes });
registerRootComponent(() => null);
