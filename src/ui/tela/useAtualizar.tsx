import { fullSync } from '@/core/sync/sincronizar';
import { Puxar } from '@/platform/puxar';
import { useCor } from '@/ui/tema/cores';
import { useAcao } from './useAcao';

type Opcoes = {
  /** What brings the news first: a full synchronisation, unless this says otherwise; false for an online screen. */
  sincronizar?: (() => Promise<unknown>) | false;
};

/**
 * Pull-to-refresh: synchronises, and reloads also when that failed.
 *
 *   const { refreshControl } = useAtualizar(carga.recarregar);
 *   <FlatList refreshControl={refreshControl} />
 */
export function useAtualizar(recarregar: () => unknown, { sincronizar = fullSync }: Opcoes = {}) {
  const cor = useCor('marca');
  const { executar: atualizar, ocupada: atualizando } = useAcao(async () => {
    // Without signal the phone's own data still show; the synchronisation's state tells what went wrong.
    if (sincronizar) await sincronizar().catch(() => undefined);
    await recarregar();
  });
  const refreshControl = <Puxar refreshing={atualizando} onRefresh={atualizar} colors={[cor]} tintColor={cor} />;
  return { atualizar, atualizando, refreshControl };
}
