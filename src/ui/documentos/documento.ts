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

/** A whole document, shown in a web view and printed to a file. `corpo` is HTML: texts in it are already escaped. */
export const paginaHtml = (estilo: string, corpo: string, titulo = '') =>
  `<!DOCTYPE html><html lang="pt-BR"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=3"><title>${esc(titulo)}</title><style>${estilo}</style></head><body>${corpo}</body></html>`;
