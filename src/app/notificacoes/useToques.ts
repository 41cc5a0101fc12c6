import type { NavigationContainerRefWithCurrent, ParamListBase } from '@react-navigation/native';
import { useCallback, useEffect, useRef } from 'react';
import { useAppStore } from '@/core/session/estado';
import { aoTocar, clearInitialNotification, getInitialNotification } from '@/platform/notificacoes';
import { abrirNotificacao } from './abrir';

export type Navegador = NavigationContainerRefWithCurrent<ParamListBase>;

/**
 * Follows taps on notifications, the one that opened the app included. With nobody signed in they open nothing; only
 * news waits for its reader: call what this returns whenever the navigation has changed.
 *
 * @param iniciado Start-up has ended and the screens are there.
 */
export function useToques(navegador: Navegador, iniciado: boolean) {
  const novidadePendente = useRef(false);

  const abrirNovidadePendente = useCallback(() => {
    const { isAuthenticated, primeiroLogin } = useAppStore.getState();
    if (!novidadePendente.current || !isAuthenticated || primeiroLogin || !navegador.isReady()) return;
    if (!navegador.getRootState()?.routes.some(({ name }) => name === 'Main')) return;
    novidadePendente.current = false;
    clearInitialNotification();
    navegador.navigate('Main', { screen: 'Novidades' });
  }, [navegador]);

  useEffect(() => {
    if (!iniciado) return;
    const seguir = (dados: Record<string, unknown>) => {
      if (dados.tipo === 'plataforma_novidade') {
        novidadePendente.current = true;
        abrirNovidadePendente();
      } else {
        clearInitialNotification();
        abrirNotificacao(navegador, dados).catch(() => undefined); // without its record there is nothing to open
      }
    };
    const queAbriu = getInitialNotification();
    if (queAbriu) seguir(queAbriu);
    return aoTocar(seguir);
  }, [iniciado, navegador, abrirNovidadePendente]);

  return abrirNovidadePendente;
}
