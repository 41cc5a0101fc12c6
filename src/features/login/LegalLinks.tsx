import { openBrowserAsync } from 'expo-web-browser';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SERVER_URL } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { fontSize, spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { noite } from './moldura';

const DOCUMENTOS = [
  ['Privacidade', '/privacidade'],
  ['Termos de uso', '/termos-de-uso'],
  ['Contato', '/contato'],
] as const;

const abrirDocumento = (caminho: string) =>
  openBrowserAsync(SERVER_URL + caminho).catch(() =>
    alertar(
      'Não foi possível abrir a página',
      `Confira sua conexão e tente novamente. Você também pode acessar ${APP_CONFIG.domain} no navegador.`,
    ),
  );

/** The service's legal pages; a sign-up asks people to read them first. */
export const LegalLinks = ({ cadastro = false }: { cadastro?: boolean }) => (
  <View style={estilos.bloco}>
    {cadastro && (
      <Text style={estilos.texto}>
        Antes de criar sua conta, consulte os Termos de uso e a Política de Privacidade.
      </Text>
    )}
    <View style={estilos.linha}>
      {DOCUMENTOS.map(([titulo, caminho]) => (
        <Pressable
          key={caminho}
          role="link"
          aria-label={titulo}
          accessibilityHint="Abre no navegador. Requer internet."
          onPress={() => abrirDocumento(caminho)}
          style={estilos.atalho}
        >
          <Text style={estilos.titulo}>{titulo}</Text>
        </Pressable>
      ))}
    </View>
    <Text style={estilos.texto}>Abre no navegador · Requer internet</Text>
  </View>
);

const estilos = StyleSheet.create({
  bloco: { alignItems: 'center', marginTop: spacing.md },
  linha: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: spacing.sm },
  atalho: { minHeight: 44, justifyContent: 'center', paddingHorizontal: spacing.sm },
  titulo: { color: noite.texto, fontSize: fontSize.base, textDecorationLine: 'underline' },
  texto: { color: noite.segundo, fontSize: fontSize.sm, lineHeight: 18, textAlign: 'center' },
});
