import { Html, html, juntarHtml, type Parte } from '@/ui/documentos/documento';
import { ehEnderecoWeb, imagem } from '@/ui/documentos/seguro';
import { linkEmail, linkWhatsApp } from '@/ui/textos/links';
import { digitosDoTelefone } from '@/ui/textos/mascaras';
import { type Layout, ligado } from '../layout/layout';
import type { Template } from '../templates';
import { PONTO } from './fecho';
import { div, icon, juntos, tingido } from './textos';
import type { Empresa } from './tipos';

/** The address of a profile. A point alone does not make an address: "@casa.solar" is a profile. */
export function _socialHref(valor: string | null | undefined, site: string, comArroba = false) {
  const digitado = valor?.trim();
  if (!digitado) return undefined;
  if (ehEnderecoWeb(digitado)) return digitado;
  const minusculo = digitado.toLowerCase();
  if (minusculo.includes('/') || minusculo.startsWith('www.') || minusculo.endsWith(site.replace('https://', '')))
    return `https://${digitado.replace(/^\/+/, '')}`;
  return `${site}/${comArroba ? '@' : ''}${digitado.replace(/^@/, '')}`;
}

function linksDaEmpresa({ email, telefone, instagram, facebook, youtube }: Empresa, comIcones: boolean) {
  const link = (
    destino: string | null | undefined,
    rotulo: string | null | undefined,
    icone?: Parameters<typeof icon>[0],
  ) => destino && html`<a href="${destino}">${comIcones && icone && icon(icone, 'inherit', 8)}${rotulo}</a>`;
  const digitos = digitosDoTelefone(telefone);
  return {
    email: link(email?.trim() && linkEmail(email), email, 'email'),
    whatsapp: link(digitos && linkWhatsApp(digitos), telefone, 'phone'),
    ligar: link(digitos && `tel:+${digitos.length > 11 ? '' : '55'}${digitos}`, telefone),
    instagram: link(_socialHref(instagram, 'https://instagram.com'), instagram, 'instagram'),
    facebook: link(_socialHref(facebook, 'https://facebook.com'), facebook, 'facebook'),
    youtube: link(_socialHref(youtube, 'https://youtube.com', true), youtube, 'youtube'),
  };
}

function conteudoDoRodape(template: Template, empresa: Empresa, layout?: Layout) {
  const completo = layout?.pdf_rodape_modo === 'completo';
  const sobrio = completo && (template === 'compact' || template === 'clean');
  const { email, whatsapp, ligar, instagram, facebook, youtube } = linksDaEmpresa(empresa, !sobrio);
  const nome = html`<b>${empresa.nome || 'Empresa'}</b>`;
  const cnpj = empresa.cnpj && `CNPJ ${empresa.cnpj}`;
  const logo = imagem(empresa.logo_url, html`alt="Logo"`);
  if (!completo)
    return div(
      'basico lado',
      logo,
      div('cresce', juntarHtml([nome, cnpj, email, whatsapp, instagram, facebook, youtube], html`${PONTO}<wbr>`)),
    );

  const emLinha = (...links: Parte[]) => div('', juntarHtml(links, sobrio ? PONTO : html`&nbsp;&nbsp;`));
  const textos = sobrio
    ? div('cresce', juntarHtml([nome, cnpj]), emLinha(email, whatsapp, instagram, facebook))
    : juntos(
        div('cresce', nome, div('', cnpj)),
        div('links', emLinha(email, whatsapp, ligar), emLinha(instagram, facebook, youtube)),
      );
  const marca = ligado(layout, 'pdf_rodape_logo') ? logo : '';
  const ordenado = layout?.pdf_rodape_logo_lado === 'direita' ? [textos, marca] : [marca, textos];
  return tingido(
    `${sobrio ? 'sobrio' : 'completo'} lado`,
    layout,
    template === 'elite' ? '#22d3ee66' : '#e2e8f0',
    ordenado,
  );
}

/** The company at the foot of every page. */
export const blockFooterFixo = (template: Template, empresa: Empresa, layout?: Layout, impressao = false) =>
  layout?.pdf_rodape_modo === 'nenhum'
    ? ''
    : html`<div id="pdf-footer-fixo" class="rodape${impressao ? '' : ' na-tela'}">${conteudoDoRodape(template, empresa, layout)}</div>`;

const LOGO_VAZIO = 'src="data:image/svg+xml,%3Csvg xmlns=%22http://www.w3.org/2000/svg%22/%3E"';

/**
 * The content over a footer that stands at the foot of every printed page, also of a short last one. The print engine
 * repeats both the footer and a table's last rows: these hold an unseen copy, which keeps the room free.
 */
export function emFolhas(conteudo: Parte, rodape: Html | '') {
  const copia = (rodape ? rodape.texto : '').replace(/ id="[^"]*"/, '').replace(/src="[^"]*"/g, LOGO_VAZIO);
  return html`<table id="pdf-folha"><tfoot aria-hidden="true"><tr><td>${new Html(copia)}</td></tr></tfoot><tbody><tr><td>${conteudo}</td></tr></tbody></table>${rodape}`;
}
