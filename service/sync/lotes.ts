import type { Armazem } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';

type Alteracao = { entity: string; operation: string; objeto_id?: unknown; erro?: string };

/** One push, as the platform's operators see it. */
export type Lote = {
  id: number;
  empresa_id: number;
  usuario_id: number;
  created_at: string;
  aceitas: Alteracao[];
  erros: Alteracao[];
};

export const lerLotes = (armazem: Armazem) => (armazem.listar(PLATAFORMA, 'sync_lotes') as Lote[]).reverse();

type Item = { queue_id: number; entity: string; operation: string; entity_id?: unknown };
type Desfecho = { synced: number[]; erros: { queue_id: number; erro: string }[] };

export function anotarLote(armazem: Armazem, conta: Conta, itens: Item[], { synced, erros }: Desfecho) {
  const alteracoes = itens.map(({ queue_id, entity, operation, entity_id }) => ({
    queue_id,
    entity,
    operation,
    objeto_id: entity_id,
    erro: erros.find((recusa) => recusa.queue_id === queue_id)?.erro,
  }));
  armazem.gravar(PLATAFORMA, 'sync_lotes', {
    empresa_id: conta.empresa,
    usuario_id: conta.id,
    created_at: armazem.agora(),
    aceitas: alteracoes.filter(({ queue_id }) => synced.includes(queue_id)),
    erros: alteracoes.filter(({ erro }) => erro),
  });
}
