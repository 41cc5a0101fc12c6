import { WebView } from 'react-native-webview';
import type { PropsDoVideo } from './video.tipos';

/** Another site's player. It plays at a tap, also on the whole screen, and opens no windows. */
export const VideoIncorporado = ({ endereco, base, aceita }: PropsDoVideo) => (
  <WebView
    source={{ uri: endereco, headers: { Referer: base } }}
    // What this list leaves out would open in the phone's browser, without `aceita` being asked.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={({ url }) => aceita(url)}
    allowsFullscreenVideo
    mediaPlaybackRequiresUserAction
    setSupportMultipleWindows={false}
    style={{ backgroundColor: 'black' }}
  />
);
