import { randomBytes, randomInt } from 'node:crypto';
import type { Armazem } from '@service/base/armazem';
import { type Conta, contaPorEmail, lerAcesso, mudarAcesso, resumo, type Segredo } from '@service/base/contas';
import { enviarEmail } from '@service/base/correio';
import { ErroDoServico, type Site } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';

const emMinutos = (minutos: number) => Date.now() + minutos * 60_000;
const vale = (segredo: Segredo | undefined): segredo is Segredo => !!segredo && segredo.vence > Date.now();

/** Mails a six-digit code; the one sent before is worth nothing from then on. */
export function enviarCodigo(armazem: Armazem, conta: Conta) {
  const numero = String(randomInt(1_000_000)).padStart(6, '0');
  mudarAcesso(armazem, conta.id, { codigo: { resumo: resumo(numero), vence: emMinutos(15), erros: 0 } });
  enviarEmail(armazem, {
    para: conta.email,
    assunto: 'Seu código do Brovela App',
    texto: `Seu código é ${numero}. Ele vale por 15 minutos.`,
  });
}

/** The right code confirms the account's e-mail. After five wrong ones a new code is needed. */
export function confirmarCodigo(armazem: Armazem, conta: Conta | undefined, numero: unknown) {
  const codigo = conta && lerAcesso(armazem, conta.id).codigo;
  if (!conta || !vale(codigo) || codigo.erros >= 5)
    throw new ErroDoServico(422, 'Este código não vale mais. Peça um código novo.');
  if (codigo.resumo !== resumo(String(numero))) {
    mudarAcesso(armazem, conta.id, { codigo: { ...codigo, erros: codigo.erros + 1 } });
    throw new ErroDoServico(422, 'Código incorreto. Confira os números.');
  }
  mudarAcesso(armazem, conta.id, { codigo: undefined, emailPendente: false });
}

const LINKS = {
  '/redefinir-senha': { assunto: 'Redefina sua senha', minutos: 30 },
  '/confirmar-email': { assunto: 'Confirme seu e-mail', minutos: 24 * 60 },
};
type Caminho = keyof typeof LINKS;

/** Mails a link to a page of this site. */
export function enviarLink(armazem: Armazem, conta: Conta, caminho: Caminho, site: Site) {
  const { assunto, minutos } = LINKS[caminho];
  const chave = randomBytes(24).toString('base64url');
  mudarAcesso(armazem, conta.id, { link: { resumo: resumo(caminho + chave), vence: emMinutos(minutos), erros: 0 } });
  const endereco = `${site.endereco}${caminho}?email=${encodeURIComponent(conta.email)}&chave=${chave}`;
  enviarEmail(armazem, { para: conta.email, assunto, texto: `${assunto}: ${endereco}` });
}

/** The account that a mailed link stands for, while the link is good. */
export function contaDoLink(armazem: Armazem, caminho: Caminho, { email = '', chave = '' }: Record<string, string>) {
  const conta = contaPorEmail(armazem, email);
  const link = conta && lerAcesso(armazem, conta.id).link;
  return vale(link) && link.resumo === resumo(caminho + chave) ? conta : undefined;
}

export const linkVencido = pagina('Este link não vale mais', html`<p>Volte ao aplicativo e peça um novo.</p>`);
