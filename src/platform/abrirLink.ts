import { Linking } from 'react-native';

/** Leaves the app for a call, a chat, a mail or a page. On a phone without an app for it, nothing happens. */
export const abrirLink = (endereco: string) => void Linking.openURL(endereco).catch(() => undefined);
