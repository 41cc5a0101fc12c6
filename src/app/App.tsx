import { useNavigationContainerRef } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { iniciarMonitoramento } from '@/core/session/monitoramento';
import { iniciarSyncDoApp } from '@/core/sync/automatico';
import { iniciarNotificacoes } from '@/features/notificacoes/push';
import { Perguntas } from '@/ui/folhas/Perguntas';
import { useEscuro } from '@/ui/tema/tema';
import { ErrorBoundary } from './ErrorBoundary';
import { RootNavigator } from './RootNavigator';
import './partida';

export function App() {
  const navegador = useNavigationContainerRef();
  const escuro = useEscuro();
  useEffect(() => {
    const encerramentos = [iniciarMonitoramento(), iniciarNotificacoes(), iniciarSyncDoApp()];
    return () => {
      for (const encerrar of encerramentos) encerrar();
    };
  }, []);
  return (
    <ErrorBoundary>
      <GestureHandlerRootView style={{ flex: 1 }}>
        <SafeAreaProvider>
          <StatusBar style={escuro ? 'light' : 'dark'} />
          <RootNavigator navegador={navegador} />
          <Perguntas />
        </SafeAreaProvider>
      </GestureHandlerRootView>
    </ErrorBoundary>
  );
}
