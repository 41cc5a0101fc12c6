// Documents are built from plain data: nothing here opens a file or asks the service.

/** A record's text between tags. */
export const esc = (texto: string | number | null | undefined) =>
  String(texto ?? '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;');

/** A record's text inside a quoted attribute. */
export const escAtributo = (texto: string | number | null | undefined) =>
  esc(texto).replaceAll('"', '&quot;').replaceAll("'", '&#39;');

/** A piece of a document, as `html` makes it. */
export class Html {
  constructor(readonly texto: string) {}
}

/** What may stand in a piece: another one as it is, any text escaped, a list one after the other, nothing for nothing. */
export type Parte = Html | string | number | false | null | undefined | readonly Parte[];

function escrever(parte: Parte): string {
  if (parte instanceof Html) return parte.texto;
  if (typeof parte === 'object' && parte) return parte.map(escrever).join('');
  return parte === false ? '' : escAtributo(parte);
}

/**
 * HTML around values: html`<b title="${titulo}">${nome}</b>`. Whatever is no HTML yet is escaped, between tags and in
 * quoted attributes. Pictures and colours from outside come through `seguro.ts`.
 */
export const html = (molde: TemplateStringsArray, ...valores: readonly Parte[]) =>
  new Html(molde.map((texto, i) => texto + escrever(valores[i])).join(''));

/** The parts that are there, with something between them; nothing when none is. */
export function juntarHtml(partes: readonly Parte[], separador: Parte = ' · '): Html | '' {
  const juntas = partes.map(escrever).filter(Boolean).join(escrever(separador));
  return juntas && new Html(juntas);
}

/** A whole document, shown in a web view and printed to a file. */
export const paginaHtml = (estilo: string, corpo: Html, titulo = '') =>
  `<!DOCTYPE html><html lang="pt-BR"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=3"><title>${esc(titulo)}</title><style>${estilo}</style></head><body>${corpo.texto}</body></html>`;
