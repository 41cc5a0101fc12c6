/*
 * Turns plain text into the HTML pieces of a memorial and wraps the finished pieces in one styled
 * block. The text helpers escape their argument, so callers hand them raw text, while the wrapper
 * joins `partes` as they come and therefore expects markup.
 */
import { type Celula, tabela } from '@/engenharia/documentos/marcacao';
import { escAtributo as esc } from '@/ui/documentos/documento';

/** A memorial brings its own look, since it is appended to either form of the project's PDF. */
const ESTILO = `
@page memorial{margin:12mm 0}
.memorial{page:memorial;break-before:page;padding:0 12mm;font:10.5px/1.4 Arial,Helvetica,sans-serif;color:#0f172a}
.memorial h1{margin:0 0 8px;padding-bottom:5px;border-bottom:2px solid;font-size:17px}
.memorial h2{margin:14px 0 4px;padding:0;border:0;font-size:13px;font-weight:bold;letter-spacing:0;text-transform:none;color:inherit;break-after:avoid}
.memorial h3{margin:10px 0 2px;font-size:11px;break-after:avoid}
.memorial p{margin:3px 0}
.memorial table{width:100%;margin:4px 0;border-collapse:collapse;font-size:inherit}
.memorial tr,.memorial section{break-inside:avoid}
.memorial th,.memorial td{padding:3px 5px;border:1px solid #cbd5e1;text-align:left}
.memorial th{background:#f1f5f9;color:inherit;font-size:inherit}
.memorial .n{text-align:right}`;

export const paragrafo = (texto: string | null | undefined) => `<p>${esc(texto)}</p>`;
export const topico = (texto: string) => paragrafo(`• ${texto}`);
export const titulo = (texto: string) => `<h2>${esc(texto)}</h2>`;
export const subtitulo = (texto: string) => `<h3>${esc(texto)}</h3>`;
export const quadro = (cabeca: Celula[], linhas: Celula[][]) => tabela(cabeca, linhas, '');

/**
 * The style sits inside the block itself, so it arrives with the memorial whichever body comes
 * before it. Its rules are tied to `.memorial` and to a named page, which keeps them off the
 * surrounding document.
 */
export const memorial = (nome: string, partes: string[]) =>
  `<div class="memorial"><style>${ESTILO}</style><h1>${nome}</h1>${partes.join('')}</div>`;
