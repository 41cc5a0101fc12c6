import { digitosDoTelefone } from './mascaras';

const comConsulta = (endereco: string, campos: Record<string, string | undefined>) => {
  const consulta = Object.entries(campos)
    .filter(([, valor]) => valor)
    .map(([campo, valor = '']) => `${campo}=${encodeURIComponent(valor)}`)
    .join('&');
  return consulta ? `${endereco}?${consulta}` : endereco;
};

/**
 * A WhatsApp conversation. Up to eleven digits are a Brazilian number with its area code, which may itself be 55;
 * longer ones carry their country. Without a number, WhatsApp lets the user choose the contact.
 */
export const linkWhatsApp = (numero: string, texto?: string) =>
  comConsulta(`https://wa.me/${internacional(numero)}`, { text: texto });

/** The same conversation, straight in the app. */
export const linkAppWhatsApp = (numero: string, texto?: string) =>
  comConsulta('whatsapp://send', { phone: internacional(numero), text: texto });

function internacional(numero: string) {
  const digitos = digitosDoTelefone(numero);
  return digitos && digitos.length <= 11 ? `55${digitos}` : digitos;
}

/** A call. The country code is dialled only as "+55": a bare 55 would be taken for an area code. */
export function linkTelefone(numero: string) {
  const digitos = digitosDoTelefone(numero);
  const comPais = numero.trim().startsWith('+') || (digitos.length > 11 && digitos.startsWith('55'));
  return `tel:${comPais ? '+' : ''}${digitos}`;
}

/** The address is encoded: a "?" or a "," in it would add recipients. */
export const linkEmail = (para: string, assunto?: string, corpo?: string) =>
  comConsulta(`mailto:${encodeURIComponent(para.trim()).replace('%40', '@')}`, { subject: assunto, body: corpo });

/** Driving directions to an address, or to "latitude,longitude"; `navegar` starts the guidance at once. */
export const linkRota = (destino: string, navegar = false) =>
  comConsulta('https://www.google.com/maps/dir/', {
    api: '1',
    destination: destino,
    travelmode: 'driving',
    dir_action: navegar ? 'navigate' : undefined,
  });

/** Shares an address with whomever the user chooses in Telegram. */
export const linkTelegram = (endereco: string, texto: string) =>
  comConsulta('https://t.me/share/url', { url: endereco, text: texto });
