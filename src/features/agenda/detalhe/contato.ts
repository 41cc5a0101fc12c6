import { tentarAbrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { linkAppWhatsApp, linkTelefone, linkWhatsApp } from '@/ui/textos/links';

/** In the app, else on its web page. */
export const abrirWhatsApp = (fone: string, texto?: string) =>
  tentarAbrirLink(linkAppWhatsApp(fone, texto))
    .catch(() => tentarAbrirLink(linkWhatsApp(fone, texto)))
    .catch(() => alertar('WhatsApp', 'Não foi possível abrir o WhatsApp.'));

export const ligar = (fone: string) =>
  tentarAbrirLink(linkTelefone(fone)).catch(() => alertar('Ligar', 'Não foi possível abrir o telefone.'));
