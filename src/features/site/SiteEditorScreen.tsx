/*
 * Opens the service's site editor inside the app. Each time the screen gains focus, or the user
 * retries or refreshes, it asks for a new entry and moves through loading to ready, offline or
 * error. The remote page is mounted only when ready, and a cover hides it until it reports that it
 * has loaded. Navigation inside the page comes back through callbacks, which may send an address
 * to the browser or start the entry again.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { PaginaRemota } from '@/platform/paginaRemota';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Tela } from '@/ui/tela/Tela';
import { useTheme } from '@/ui/tema/tema';
import { destinoDe, type Fase, pedeNovaEntrada, pedirEntrada } from './editor/entrada';

/** The service's own editor of the site, signed in by a link that works once. */
export function SiteEditorScreen({ navigation }: PropsTela<'SiteEditor'>) {
  const tema = useTheme();
  const [estado, setEstado] = useState<Fase>({ fase: 'carregando' });
  // Separate from the phase, because ready means there is an address to load, not that the page
  // has been drawn.
  const [coberta, setCoberta] = useState(true);
  // Numbers the requests so that a late reply can be told from the current one. It is a ref
  // because changing it must not draw the screen again.
  const rodada = useRef(0);
  // The time in milliseconds of the last entry that the page itself provoked; 0 until that
  // happens. Entries started by focus or by a button do not write it.
  const ultimaEntrada = useRef(0);

  // Going back to loading also unmounts the remote page, so the next one starts clean with its new
  // address. For example, if a refresh makes the counter 2 while request 1 is pending, the first
  // reply compares 1 with 2 and is dropped.
  const abrir = useCallback(() => {
    const minha = ++rodada.current;
    setEstado({ fase: 'carregando' });
    setCoberta(true);
    void pedirEntrada().then((fase) => minha === rodada.current && setEstado(fase));
  }, []);
  // The effect runs again on return to the screen, since an entry link works once. The callback
  // must stay stable, or each render would start another request.
  useFocusEffect(abrir);

  const tentar = { iconName: 'wifi-off', actionLabel: 'Tentar de novo', onAction: abrir } as const;

  return (
    <Tela
      titulo="Editor do site"
      subtitulo="As alterações salvam sozinhas"
      barra="marca"
      voltar={() => navigation.navigate('MeuSite')}
      rotuloDoBotao="Voltar ao Meu Site"
      acoes={<BotaoDaBarra icone="refresh" rotulo="Recarregar o editor" onPress={abrir} />}
    >
      {estado.fase === 'offline' && (
        <EmptyState
          {...tentar}
          title="Sem internet"
          description="O editor do site precisa de internet para abrir e salvar. Conecte-se e tente de novo."
        />
      )}
      {estado.fase === 'erro' && <EmptyState {...tentar} title="Editor indisponível" description={estado.mensagem} />}
      {estado.fase === 'pronto' && (
        <PaginaRemota
          uri={estado.uri}
          aplicativo="ZezozorUza"
          fundo={tema.bg}
          filtrar={(endereco, alvo) => {
            // Returning true lets the page load the address itself. A browser destination is
            // opened outside and refused here, so it does not open twice; any other answer is just
            // refused.
            const destino = destinoDe(endereco, alvo);
            if (destino === 'navegador') abrirLink(endereco);
            return destino === 'aqui';
          }}
          aoNavegar={(endereco) => {
            // The time of the last such entry goes into the decision, and it is recorded before
            // abrir runs so that the next navigation is judged against it.
            if (!pedeNovaEntrada(endereco, ultimaEntrada.current)) return;
            ultimaEntrada.current = Date.now();
            abrir();
          }}
          aoCarregar={() => setCoberta(false)}
          aoFalhar={(status) => {
            // A failure without an HTTP status is treated as a lost connection. Status 410 means
            // Gone, and is shown as an expired link whose retry asks for a new one.
            if (status === undefined) setEstado({ fase: 'offline' });
            if (status === 410)
              setEstado({ fase: 'erro', mensagem: 'O link de entrada expirou. Toque em tentar de novo.' });
          }}
        />
      )}
      {(estado.fase === 'carregando' || (estado.fase === 'pronto' && coberta)) && (
        <View style={StyleSheet.absoluteFill}>
          <Loading fullscreen />
        </View>
      )}
    </Tela>
  );
}
