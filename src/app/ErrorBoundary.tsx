import type { ReactNode } from 'react';
import { Platform, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SeFalhar } from '@/ui/tela/SeFalhar';
import { limparNavegacao } from './navegacaoSalva';

function relatar({ message, stack }: Error, componentes: string) {
  // What failed must not open again at the next start.
  void limparNavegacao();
  console.error(`APP CRASH: ${message}\n${stack}\n${componentes}`);
}

/** Stands above everything, for what fails outside of the screens: only a restart leaves its page. */
export const ErrorBoundary = ({ children }: { children: ReactNode }) => (
  <SeFalhar
    aoFalhar={relatar}
    mostrar={(_, { message, stack }) => (
      <View style={estilos.tela} role="alert" aria-live="polite">
        <Text style={estilos.titulo}>Erro de inicialização</Text>
        <Text style={estilos.mensagem}>{message}</Text>
        <ScrollView>
          <Text style={estilos.pilha}>{stack}</Text>
        </ScrollView>
      </View>
    )}
  >
    {children}
  </SeFalhar>
);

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
