import { Linking } from 'react-native';

/** A web page, a mail, a call or a chat. Other schemes could start any app, or run a script in a browser. */
export const abreFora = (endereco: string) => /^(https?|mailto|tel|whatsapp):/i.test(endereco);

/** Like `abrirLink`, for those who tell the user when the phone has no app for it: then this fails. */
export async function tentarAbrirLink(endereco: string): Promise<void> {
  if (!abreFora(endereco)) throw new Error('Este endereço não pode ser aberto.');
  // Android finds no app for a scheme in capitals.
  await Linking.openURL(endereco.replace(/^\w+/, (esquema) => esquema.toLowerCase()));
}

/** Leaves the app for a call, a chat, a mail or a page. On a phone without an app for it, nothing happens. */
export const abrirLink = (endereco: string) => void tentarAbrirLink(endereco).catch(() => undefined);
