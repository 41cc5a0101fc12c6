import { WebView } from 'react-native-webview';
import { buildHtml, estadoDaMensagem } from './paginaDoYoutube';
import type { PropsDoYoutube } from './youtube.tipos';

/** A player that tells when it plays and when it stops. */
export const Youtube = ({ id, base, aoMudarEstado, aoCarregar }: PropsDoYoutube) => (
  <WebView
    source={{ html: buildHtml(id), baseUrl: base }}
    allowsInlineMediaPlayback
    mediaPlaybackRequiresUserAction={false}
    javaScriptEnabled
    domStorageEnabled
    scrollEnabled={false}
    onLoadEnd={aoCarregar}
    onMessage={({ nativeEvent }) => {
      const estado = estadoDaMensagem(nativeEvent.data);
      if (estado !== undefined) aoMudarEstado(estado);
    }}
    style={{ backgroundColor: 'black' }}
  />
);
