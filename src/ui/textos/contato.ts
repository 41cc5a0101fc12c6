import { Platform } from 'react-native';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { linkAppWhatsApp, linkTelefone, linkWhatsApp } from './links';

/** In the app, else on its web page. A browser cannot tell whether the app is there. */
export const abrirWhatsApp = (fone: string, texto?: string) =>
  tentarAbrirLink((Platform.OS === 'web' ? linkWhatsApp : linkAppWhatsApp)(fone, texto))
    .catch(() => tentarAbrirLink(linkWhatsApp(fone, texto)))
    .catch(() => alertar('WhatsApp', 'Não foi possível abrir o WhatsApp.'));

export const ligar = (fone: string) =>
  tentarAbrirLink(linkTelefone(fone)).catch(() => alertar('Ligar', 'Não foi possível abrir o telefone.'));
