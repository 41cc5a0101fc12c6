import type { Funcionalidade } from '../../ui/rotas';

declare module '../../ui/rotas' {
  interface Parametros {
    ClientesList: undefined;
    ClienteDetail: { id: number };
    ClienteCreate: { contato?: ContatoEscolhido; voltarPara?: string } | undefined;
    ClienteEdit: { id: number };
  }
}

/** What a contact of the phone brings into the new-client form; each text may be empty. */
type ContatoEscolhido = { nome: string; celular: string; telefone: string; email: string };

export const clientes: Funcionalidade = {
  telas: {},
};
