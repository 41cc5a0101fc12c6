import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { EquipamentoFormScreen } from './EquipamentoFormScreen';
import type { Equipamento } from './equipamentos';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    /** Without an `equipamento`, a new one is registered. */
    EquipamentoForm: { clienteId: number; clienteNome: string; equipamento?: Equipamento };
  }
}

export const equipamentos: Funcionalidade = {
  telas: { ClientesStack: { EquipamentoForm: () => EquipamentoFormScreen } },
};
