import type { Funcionalidade } from '../../ui/rotas';
import { EquipamentoFormScreen } from './EquipamentoFormScreen';
import type { Equipamento } from './equipamentos';

declare module '../../ui/rotas' {
  interface Parametros {
    /** Without an `equipamento`, a new one is registered. */
    EquipamentoForm: { clienteId: number; clienteNome: string; equipamento?: Equipamento };
  }
}

export const equipamentos: Funcionalidade = {
  telas: { ClientesStack: { EquipamentoForm: () => EquipamentoFormScreen } },
};
