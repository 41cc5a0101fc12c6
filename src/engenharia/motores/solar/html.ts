import { comVirgula } from '@/core/numeros';
import { type Valor, vazio } from '@/engenharia/motores/numeros';

const ENTIDADES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** Text for a cell, an attribute or an SVG text; an absent value is an empty text. */
export const escapar = (v: unknown) => String(v ?? '').replace(/[&<>"]/g, (c) => ENTIDADES[c] ?? c);

const celulas = (valores: readonly unknown[], tag: 'th' | 'td') =>
  `<tr>${valores.map((v) => `<${tag}>${escapar(v)}</${tag}>`).join('')}</tr>`;

export const tabela = (cabeca: readonly string[], linhas: readonly (readonly unknown[])[]) =>
  `<table class="qc"><thead>${celulas(cabeca, 'th')}</thead><tbody>${linhas.map((l) => celulas(l, 'td')).join('')}</tbody></table>`;

export const nota = (texto: string) => `<div class="nota">${escapar(texto)}</div>`;

/** A stored value as it is, or "—". */
export const ou = (v: Valor, ausente = '—') => (vazio(v) ? ausente : v);

/** A stored value shown with a decimal comma, or "—". */
export const guardado = (v: Valor) => comVirgula(ou(v) ?? '');
