import { Component, type ErrorInfo, type ReactNode } from 'react';
import { Platform, ScrollView, StyleSheet, Text, View } from 'react-native';
import { registrarIncidente } from '@/core/session/monitoramento';
import { limparNavegacao } from './navegacaoSalva';

type Estado = { error?: Error };

/** Stands above everything. Once a component has failed while drawing, only a restart leaves the crash screen. */
export class ErrorBoundary extends Component<{ children: ReactNode }, Estado> {
  override state: Estado = {};

  static getDerivedStateFromError(error: Error): Estado {
    return { error };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    // The screen that failed must not open again at the next start.
    void limparNavegacao();
    void registrarIncidente('app_render_erro');
    console.error(`APP CRASH: ${error.message}\n${error.stack}\n${componentStack}`);
  }

  override render() {
    const { error } = this.state;
    if (!error) return this.props.children;
    return (
      <View style={estilos.tela} role="alert" aria-live="polite">
        <Text style={estilos.titulo}>Erro de inicialização</Text>
        <Text style={estilos.mensagem}>{error.message}</Text>
        <ScrollView>
          <Text style={estilos.pilha}>{error.stack}</Text>
        </ScrollView>
      </View>
    );
  }
}

const estilos = StyleSheet.create({
  tela: { flex: 1, gap: 12, paddingHorizontal: 20, paddingVertical: 56, backgroundColor: '#1e1e1e' },
  titulo: { color: '#ff5555', fontSize: 20, fontWeight: '700' },
  mensagem: { color: '#ffaa00', fontSize: 15 },
  pilha: {
    color: '#aaaaaa',
    fontSize: 11,
    fontFamily: Platform.select({ android: 'monospace', default: 'Menlo, monospace' }),
  },
});
