import { useCarga } from '@/ui/tela/useCarga';
import { ALCADA_PERMISSIVA, lerAlcada } from './alcada';

/** The limit to warn of while the user types. A save reads it for itself. */
export function useAlcadaDesconto() {
  const { dados, estado } = useCarga(lerAlcada);
  return { alcada: dados ?? ALCADA_PERMISSIVA, carregada: estado !== 'carregando' };
}
