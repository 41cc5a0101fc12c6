import NetInfo from '@react-native-community/netinfo';
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { scheduleAutoPush } from '@/core/db/fila';
import { useAppStore } from '@/core/session/estado';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { criarSyncAutomatico } from './agendador';
import { pull } from './chegada/pull';
import { fullSync } from './sincronizar';

const podeEnviar = () => {
  const { isAuthenticated, simulandoEmpresa } = useAppStore.getState();
  return isAuthenticated && !simulandoEmpresa;
};

/** Synchronises while the component is mounted, and at once when the connection comes back. */
export function useSyncAutomatico() {
  useEffect(() => {
    const automatico = criarSyncAutomatico({ sincronizar: fullSync, podeSincronizar: podeEnviar });
    void automatico.tentar();
    const app = AppState.addEventListener('change', (estado) =>
      estado === 'active' ? void automatico.tentar() : automatico.pausar(),
    );
    let conectado = true;
    const soltarRede = NetInfo.addEventListener(({ isConnected, isInternetReachable }) => {
      const agora = isConnected !== false && isInternetReachable !== false;
      if (agora && !conectado) {
        void automatico.aoVoltarOSinal();
        scheduleAutoPush(); // one that began without signal has passed over what it could not send
      }
      conectado = agora;
      if (!agora) useAppStore.getState().setSyncEstado({ semConexao: true });
    });
    return () => {
      app.remove();
      soltarRede();
      automatico.encerrar();
    };
  }, []);
}

/** Synchronises for the whole life of the app, while it is in the foreground. Returns the function that ends it. */
export function iniciarSyncDoApp() {
  const automatico = criarSyncAutomatico({
    sincronizar: fullSync,
    podeSincronizar: () => podeEnviar() && AppState.currentState === 'active',
  });
  void automatico.tentar();
  const app = AppState.addEventListener('change', (estado) =>
    estado === 'active' ? void automatico.tentar() : automatico.pausar(),
  );
  const soltarEstado = useAppStore.subscribe((agora, antes) => {
    if (agora.isAuthenticated === antes.isAuthenticated && agora.simulandoEmpresa === antes.simulandoEmpresa) return;
    automatico.pausar();
    void automatico.tentar();
  });
  return () => {
    automatico.encerrar();
    soltarEstado();
    app.remove();
  };
}

const INTERVALO_DO_FOCO_MS = 20_000;
let ultimoFoco = 0;
aoEncerrarSessao(() => {
  ultimoFoco = 0;
});

/** Brings the others' changes when the screen gains focus, and then calls `recarregar`. */
export function useSilentSync(recarregar: () => void) {
  const atual = useRef(recarregar);
  useEffect(() => {
    atual.current = recarregar;
  }, [recarregar]);
  useFocusEffect(
    useCallback(() => {
      if (Date.now() - ultimoFoco < INTERVALO_DO_FOCO_MS) return;
      ultimoFoco = Date.now();
      pull().then(
        () => atual.current(),
        () => undefined,
      );
    }, []),
  );
}
