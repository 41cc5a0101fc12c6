import NetInfo from '@react-native-community/netinfo';
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { useAppStore } from '../session/estado';
import { aoEncerrarSessao } from '../session/sessao';
import { pull } from './pull';
import { fullSync } from './sincronizar';

type Relogio = ReturnType<typeof setTimeout>;

type Opcoes = {
  sincronizar: () => Promise<unknown>;
  podeSincronizar: () => boolean;
  agendar?: (acao: () => void, ms: number) => Relogio;
  cancelar?: (relogio: Relogio) => void;
};

const INTERVALO_MS = 120_000;
const ESPERA_MAXIMA_MS = 300_000;

/** Synchronises again and again: every two minutes, and ever more rarely while it fails. */
export function criarSyncAutomatico({
  sincronizar,
  podeSincronizar,
  agendar = setTimeout,
  cancelar = clearTimeout,
}: Opcoes) {
  let relogio: Relogio | undefined;
  let correndo = false;
  let encerrado = false;
  let falhas = 0;

  const pausar = () => {
    if (relogio !== undefined) cancelar(relogio);
    relogio = undefined;
  };
  const tentar = async () => {
    if (encerrado || correndo || !podeSincronizar()) return;
    pausar();
    correndo = true;
    try {
      await sincronizar();
      falhas = 0;
    } catch {
      falhas = Math.min(falhas + 1, 5);
    }
    correndo = false;
    if (encerrado || !podeSincronizar()) return;
    pausar();
    relogio = agendar(tentar, falhas ? Math.min(ESPERA_MAXIMA_MS, 30_000 * 2 ** (falhas - 1)) : INTERVALO_MS);
  };
  const encerrar = () => {
    encerrado = true;
    pausar();
  };
  return { tentar, pausar, encerrar };
}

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
      if (agora && !conectado) void automatico.tentar();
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
