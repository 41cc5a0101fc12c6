import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';

/** The user's rights. A simulated login is an administrator's, also while the phone has not received its rights. */
export function useAcessoDoInicio(): ReturnType<typeof useModuloAccess> {
  const direitos = useModuloAccess();
  const simulada = useAppStore((estado) => estado.simulandoEmpresa);
  return simulada && !direitos.conhecido ? { ...direitos, isAdmin: true, temAcesso: () => true } : direitos;
}
