import { useRef } from 'react';
import { Platform } from 'react-native';
import { WebView } from 'react-native-webview';
import type { PropsPaginaRemota } from './paginaRemota.tipos';

export function PaginaRemota({ uri, aplicativo, fundo, filtrar, aoNavegar, aoCarregar, aoFalhar }: PropsPaginaRemota) {
  const web = useRef<WebView>(null);
  const atual = useRef(uri);
  return (
    <WebView
      ref={web}
      source={{ uri }}
      javaScriptEnabled
      domStorageEnabled
      incognito
      mixedContentMode="never"
      setSupportMultipleWindows={false}
      textZoom={100}
      applicationNameForUserAgent={aplicativo}
      // The library itself would hand what is not listed here to other apps.
      originWhitelist={['*']}
      style={{ backgroundColor: fundo }}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) => {
        if (Platform.OS === 'android') return filtrar(url, 'incerto');
        return filtrar(url, isTopFrame ? 'pagina' : 'quadro');
      }}
      // Only the whole page is reported here, and each address several times.
      onNavigationStateChange={({ url }) => {
        const nova = url !== atual.current;
        atual.current = url;
        if (!nova || !/^https?:/i.test(url) || filtrar(url, 'pagina')) return aoNavegar(url);
        web.current?.stopLoading();
        web.current?.goBack();
      }}
      onLoadEnd={aoCarregar}
      onError={() => aoFalhar()}
      onHttpError={({ nativeEvent }) => aoFalhar(nativeEvent.statusCode)}
    />
  );
}
