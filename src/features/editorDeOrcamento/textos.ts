// Texts that a quote stores whole, and the choices that they are made of.
import { diaCivilISO } from '@/core/datas';
import type { ContaBancariaEscolhida } from '@/core/session/estado';
import { flexao, juntar } from '@/ui/textos/formatos';
import { MEIOS_DE_PAGAMENTO } from './opcoes';

/** The decimal number, with a point, at the start of a text; 0 when there is none. */
export function numero(valor: string | number | null | undefined): number {
  const lido = Number.parseFloat(String(valor));
  return Number.isFinite(lido) ? lido : 0;
}

export const inteiro = (texto: string) => Number.parseInt(texto, 10) || 0;

export const buildPayText = (chaves: readonly string[]) =>
  juntar(
    chaves.map((chave) => MEIOS_DE_PAGAMENTO.find(({ key }) => key === chave)?.label),
    ', ',
  );

/** Also recognises what somebody wrote by hand. */
export const parsePaySelected = (texto: string | null): string[] =>
  MEIOS_DE_PAGAMENTO.filter(({ pista }) => pista.test((texto ?? '').toLowerCase())).map(({ key }) => key);

export type UnidadeDeGarantia = 'dias' | 'meses' | 'anos';
export type Garantia = { value: string; unit: UnidadeDeGarantia; terms: string };

const NO_SINGULAR = { dias: 'dia', meses: 'mês', anos: 'ano', horas: 'hora', minutos: 'minuto' };

export function buildWarText(quantidade: string, unidade: UnidadeDeGarantia, termos: string): string {
  const n = inteiro(quantidade);
  return juntar([n > 0 && `${n} ${flexao(n, NO_SINGULAR[unidade], unidade)}`, termos], ' — ');
}

const PRAZO_DA_GARANTIA = /^\s*(\d+)\s*(dias?|m[eê]s|meses|anos?)\b/i;

export function parseWarText(texto: string): Garantia {
  const [cabeca = '', ...resto] = texto.split('—');
  const [, value, palavra = ''] = PRAZO_DA_GARANTIA.exec(cabeca.toLowerCase()) ?? [];
  if (!value) return { value: '', unit: 'dias', terms: texto };
  const unit = palavra.startsWith('m') ? 'meses' : palavra.startsWith('a') ? 'anos' : 'dias';
  return { value, unit, terms: resto.join('—').trim() };
}

/** What the warranty's sheet starts from: the words between the term and the dash join the conditions. */
export function abrirGarantia(texto: string): Garantia {
  const garantia = parseWarText(texto);
  const sobra =
    garantia.value &&
    texto
      .split('—')[0]
      ?.replace(PRAZO_DA_GARANTIA, '')
      .replace(/^[\s,;:–-]+/, '');
  return { ...garantia, terms: juntar([sobra?.trim(), garantia.terms], ' — ') };
}

export type UnidadeDePrazo = 'dias' | 'horas' | 'minutos';

export function parsePrazo(texto: string | null): { num: number; unidade: UnidadeDePrazo } {
  const [, quantos = texto ?? '', palavra = 'dia'] =
    /^(\d+)\s*(dia|hora|min|semana|m[eê]s)/.exec((texto ?? '').toLowerCase()) ?? [];
  const num = Math.max(0, inteiro(quantos));
  if (palavra === 'hora') return { num, unidade: 'horas' };
  if (palavra === 'min') return { num, unidade: 'minutos' };
  return { num: num * (palavra === 'dia' ? 1 : palavra === 'semana' ? 7 : 30), unidade: 'dias' };
}

/** @param guardado The stored text, which stays for as long as it means the same: "5 dias úteis". */
export function textoDoPrazo(num: number, unidade: UnidadeDePrazo, guardado: string | null = null): string {
  const lido = parsePrazo(guardado);
  if (guardado && lido.num === num && lido.unidade === unidade) return guardado;
  return num > 0 ? `${num} ${flexao(num, NO_SINGULAR[unidade], unidade)}` : '';
}

export function parseNumero(texto: string) {
  const [, prefix = texto, year = String(new Date().getFullYear())] = /^(.+)-(\d{4})$/.exec(texto) ?? [];
  return { prefix, year };
}

/** The number with another prefix; none when nothing was typed or changed. */
export function numeroComPrefixo(atual: string, digitado: string): string | null {
  const { prefix, year } = parseNumero(atual);
  const prefixo = digitado.trim().replace(/-\d{4}$/, '');
  return prefixo && prefixo !== prefix ? `${prefixo}-${year}` : null;
}

/** The local day of a stored moment. */
export function diaLocalDe(momento: string): string {
  const texto = momento.trim();
  if (texto.length <= 10) return texto;
  const data = new Date(texto.replace(' ', 'T').replace(/([+-]\d\d)$/, '$1:00'));
  return Number.isNaN(data.getTime()) ? texto.slice(0, 10) : diaCivilISO(data);
}

/** What the quote shows of its account; one that is no more than a PIX key shows that. */
export const rotuloDaConta = ({ apelido, banco_codigo, banco_nome, chave_pix }: ContaBancariaEscolhida) =>
  apelido || juntar([banco_codigo, banco_nome], ' – ') || chave_pix || '';
