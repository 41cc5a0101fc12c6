/*
 * Registers the operation screens, CentralOperacoes in the drawer and ConfigOperacao on the root
 * stack, and merges their parameters into the shared Parametros interface so that navigation to
 * them is typed.
 */
import { preencherGanchos } from '@/core/sync/ganchos';
import { aplicarRotaConfigPull } from '@/negocio/operacao/configuracao';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { CentralOperacoesScreen } from './central/CentralOperacoesScreen';
import { ConfigOperacaoScreen } from './config/ConfigOperacaoScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    CentralOperacoes: { aba?: 'atendimentos' } | undefined;
    ConfigOperacao: undefined;
  }
}

export const operacao: Funcionalidade = {
  telas: {
    DrawerNavigator: { CentralOperacoes: () => CentralOperacoesScreen },
    RootStack: { ConfigOperacao: () => ConfigOperacaoScreen },
  },
  // The hook is filled when aoIniciar is called, not when this module is imported.
  aoIniciar: () => preencherGanchos({ aplicarRotaConfigPull }),
};
