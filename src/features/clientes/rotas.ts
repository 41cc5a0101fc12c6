import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { ClienteCreateScreen } from './ClienteCreateScreen';
import { ClienteDetailScreen } from './ClienteDetailScreen';
import { ClienteEditScreen } from './ClienteEditScreen';
import { ClientesListScreen } from './ClientesListScreen';

/** What a contact of the phone brings into the new-client form; each text may be empty. */
type ContatoEscolhido = { nome: string; celular: string; telefone: string; email: string };

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ClientesList: undefined;
    ClienteDetail: { id: number };
    /** `voltarPara: 'Agenda'` takes the new client there, as `clienteNovoId`. */
    ClienteCreate: { contato?: ContatoEscolhido; voltarPara?: string } | undefined;
    ClienteEdit: { id: number };
  }
}

export const clientes: Funcionalidade = {
  telas: {
    ClientesStack: {
      ClientesList: () => ClientesListScreen,
      ClienteDetail: () => ClienteDetailScreen,
      ClienteCreate: () => ClienteCreateScreen,
      ClienteEdit: () => ClienteEditScreen,
    },
    OrcamentosStack: { ClienteEdit: () => ClienteEditScreen },
  },
};
