/*
 * Shows a row of links to the legal and contact pages and opens the chosen one in the browser.
 * Each address is SERVER_URL followed by the path from the table. `cadastro` adds a line above the
 * links, and a page that fails to open ends in an alert.
 */
import { openBrowserAsync } from 'expo-web-browser';
import { StyleSheet, View } from 'react-native';
import { SERVER_URL } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { noite } from './moldura';

/**
 * Pairs of title and path, shown in this order. Nothing puts a slash between SERVER_URL and the
 * path, so each path brings its own; it is also the React key and must be unique.
 */
const DOCUMENTOS = [
  ['Privacidade', '/privacidade'],
  ['Termos de uso', '/termos-de-uso'],
  ['Contato', '/contato'],
] as const;

/**
 * The press handler does not wait for this promise, so a failure has to be caught here or it would
 * go unhandled. The alert names the domain to give people another way to the page.
 */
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
      <Texto tipo="legenda" cor={noite.segundo} exata centro>
        Antes de criar sua conta, consulte os Termos de uso e a Política de Privacidade.
      </Texto>
    )}
    <View style={estilos.linha}>
      {DOCUMENTOS.map(([titulo, caminho]) => (
        <Toque
          key={caminho}
          role="link"
          rotulo={titulo}
          accessibilityHint="Abre no navegador. Requer internet."
          onPress={() => abrirDocumento(caminho)}
          style={estilos.atalho}
        >
          <Texto cor="branco" style={estilos.titulo}>
            {titulo}
          </Texto>
        </Toque>
      ))}
    </View>
    <Texto tipo="legenda" cor={noite.segundo} exata centro>
      Abre no navegador · Requer internet
    </Texto>
  </View>
);

/**
 * The minimum height of 44 gives each link a tap area taller than its text, and wrapping moves
 * links to a further row when the width runs out.
 */
const estilos = StyleSheet.create({
  bloco: { alignItems: 'center', marginTop: spacing.md },
  linha: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: spacing.sm },
  atalho: { minHeight: 44, justifyContent: 'center', paddingHorizontal: spacing.sm },
  titulo: { textDecorationLine: 'underline' },
});
