import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
import type { Autor } from './itens';

/** Who works with the catalogue. While the rights load, values count as hidden. */
export function useAutor(): Autor {
  const { loading, podeVerValores } = useModuloAccess();
  const empresaId = useAppStore(({ user }) => user?.empresa_id ?? 0);
  return { empresaId, podeVerValores: !loading && podeVerValores };
}
