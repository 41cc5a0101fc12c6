import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo } from 'react';
import { create } from 'zustand';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { aoSincronizar } from '@/core/sync/eventos';
import { type Direitos, lerDireitos, respostasDeAcesso } from './permissoes';

type Leitura = { usuarioId: number; direitos: Direitos };

/** The newest reading, shared: a screen that opens shows at once what its user may do. */
const useLeitura = create<{ leitura: Leitura | null }>()(() => ({ leitura: null }));
const NADA_SABIDO: Direitos = { usuario: null, acesso: null };

let marcada: ReturnType<typeof setTimeout> | undefined;

/** Once for all that ask at the same time, and after the records of the screen that has just opened. */
function marcarLeitura(usuarioId: number) {
  clearTimeout(marcada);
  marcada = setTimeout(() => relerAcesso(usuarioId).catch(() => undefined)); // the next screen asks again
}

/** A start asks at once, so that its first screen need not wait for its turn. */
export async function relerAcesso(usuarioId: number) {
  const leitura = { usuarioId, direitos: await lerDireitos(await getDb(), usuarioId) };
  const mudou = JSON.stringify(leitura) !== JSON.stringify(useLeitura.getState().leitura);
  if (mudou && useAppStore.getState().user?.id === usuarioId) useLeitura.setState({ leitura });
}

/**
 * What the signed-in user may see and do, read again on focus and after each synchronisation. While `loading`, nothing
 * is known yet: treat money values as hidden.
 */
export function useModuloAccess() {
  const usuarioId = useAppStore((estado) => estado.user?.id);
  const leitura = useLeitura((estado) => estado.leitura);
  const direitos = leitura && leitura.usuarioId === usuarioId ? leitura.direitos : null;

  const atualizar = useCallback(() => {
    if (usuarioId !== undefined) marcarLeitura(usuarioId);
  }, [usuarioId]);
  useFocusEffect(atualizar);
  useEffect(() => aoSincronizar(atualizar), [atualizar]);

  return useMemo(
    () => ({ loading: usuarioId !== undefined && !direitos, ...respostasDeAcesso(direitos ?? NADA_SABIDO) }),
    [usuarioId, direitos],
  );
}
