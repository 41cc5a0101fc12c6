import { Linking } from 'react-native';

/** Like `abrirLink`, for those who tell the user when the phone has no app for it: then this fails. */
export const tentarAbrirLink = async (endereco: string): Promise<void> => void (await Linking.openURL(endereco));

/** Leaves the app for a call, a chat, a mail or a page. On a phone without an app for it, nothing happens. */
export const abrirLink = (endereco: string) => void tentarAbrirLink(endereco).catch(() => undefined);
