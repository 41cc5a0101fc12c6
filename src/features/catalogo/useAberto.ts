import { useEffect } from 'react';
import type { Banco } from '@/core/db/banco';
import { useAppStore } from '@/core/session/estado';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import type { Pedido } from '@/ui/tela/useLeitura';

/** The record of an editor, which goes back when there is none. It also follows the pulls that its pickers start. */
export function useAberto<T>(abrir: (bd: Banco) => Promise<T | null>, pedido: Pedido) {
  const navegacao = useNavegacao();
  const carga = useCarga(abrir, pedido);
  const recarregar = useEstavel(carga.recarregar);
  useEffect(
    () => useAppStore.subscribe((agora, antes) => agora.lastSyncAt !== antes.lastSyncAt && void recarregar()),
    [recarregar],
  );
  const sumiu = carga.dados === null;
  useEffect(() => {
    if (sumiu && navegacao.isFocused()) navegacao.goBack();
  }, [sumiu, navegacao]);
  return carga;
}
