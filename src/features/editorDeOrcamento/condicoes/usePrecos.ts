import { useTaxasCartao } from '@/features/empresa/taxas/useTaxasCartao';
import { useEstado } from '../estado/contexto';
import type { Precos } from './formulario';

export const usePrecos = (): Precos => ({
  totais: useEstado(({ totais }) => totais),
  descontoAvista: useEstado(({ form }) => form.descontoAvista),
  maquininhas: useTaxasCartao().taxas,
});
