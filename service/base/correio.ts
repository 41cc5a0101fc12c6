import type { Armazem } from './armazem';

export type Email = { para: string; assunto: string; texto: string };

/** Takes a company's place for what belongs to the whole platform. */
export const PLATAFORMA = 0;

let aoEnviar: (email: Email) => void = () => {};

/** There is no mail server here: whoever started the service shows the mails instead. */
export const mostrarEmails = (mostrar: (email: Email) => void) => {
  aoEnviar = mostrar;
};

export function enviarEmail(armazem: Armazem, email: Email) {
  armazem.gravar(PLATAFORMA, 'emails', email);
  aoEnviar(email);
}

/** What an address has received, oldest first. */
export const emailsDe = (armazem: Armazem, para: string) =>
  armazem.listar(PLATAFORMA, 'emails').filter((email) => email.para === para) as unknown as readonly Email[];
