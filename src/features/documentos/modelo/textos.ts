import { diaCivilISO, paraDiaCivil, somarDias } from '@/core/datas';
import { numeroDefinitivo } from '@/registros/numeros';
import { STATUS_ORCAMENTO, type StatusDoOrcamento } from '@/registros/status/orcamentos';
import { doStatus } from '@/registros/status/tabela';
import { Html, html, juntarHtml, type Parte } from '@/ui/documentos/documento';
import { corSegura } from '@/ui/documentos/seguro';
import { fmt, formatDatePT, juntar, porExtenso } from '@/ui/textos/formatos';
import type { Layout } from '../layout/layout';
import type { Condicao, Orcamento } from './tipos';

/** The parts that are there, one after the other; nothing when none is. */
export const juntos = (...partes: Parte[]) => juntarHtml(partes, '');

/** An element of these classes around the parts that are there; nothing when none is. */
export function div(classes: string, ...partes: Parte[]) {
  const dentro = juntos(...partes);
  return dentro && html`<div class="${classes}">${dentro}</div>`;
}

/** A block whose styles find the layout's main colour, else `padrao`, in `--c`. */
export const tingido = (classes: string, layout: Layout | undefined, padrao: string, ...partes: Parte[]) =>
  html`<div class="${classes}" style="--c:${corSegura(layout?.cor_primaria, padrao)}">${partes}</div>`;

export const titulo = (nome: string, mais?: Parte) => div('section-title', html`<span>${nome}</span>`, mais);

/** "1.234,50". */
export const num2 = (valor: number | null | undefined) => fmt.brl(valor ?? 0).replace('R$\u00a0', '');
export const brl = (valor: number | null | undefined) => `R$\u00a0${num2(valor)}`;
export { comoQuantidade as fmtQtd } from '@/core/numeros';
export const fmtDate = (valor: string | null | undefined) => fmt.date(valor);
export const today = () => fmt.date(diaCivilISO());

export function dataDeEmissao({ data_emissao, criado_em }: Orcamento) {
  const data = fmtDate(data_emissao || criado_em);
  return data === '—' ? today() : data;
}

export const apoioCond = ({ descricao, notas }: Condicao) => juntar([descricao?.trim(), notas?.trim()], '\n');

/** The last day of validity, written out; "—" when nothing sets one. */
export function calcValidade({ validade, validade_dias, criado_em }: Orcamento, diasPadrao?: number): string {
  const marcada = paraDiaCivil(validade);
  if (marcada) return formatDatePT(diaCivilISO(marcada));
  const dias = Number(validade_dias || diasPadrao);
  return (dias && formatDatePT(somarDias(diaCivilISO(paraDiaCivil(criado_em) ?? undefined), dias))) || '—';
}

/** Puts the quote's number where a clause waits for it, or has the provisional one. */
export const clausulasComNumero = (clausulas: string | null | undefined, numero: string | null | undefined) =>
  (clausulas ?? '').replace(/\{numero\}|RASCUNHO-[A-Z0-9]+/g, (lugar) => numeroDefinitivo(numero) || lugar);

export const paragrafos = (valor: string | null | undefined) =>
  (valor ?? '')
    .split(/\n\s*\n/)
    .map((paragrafo) => paragrafo.trim())
    .filter(Boolean);

/** Whether documents show the state in its colours, or in grey under its stored name. */
const EM_CORES: Readonly<Record<StatusDoOrcamento, boolean>> = {
  rascunho: false,
  enviado: true,
  aguardando_aprovacao: true,
  aguardando: false,
  aprovado: true,
  aceito: true,
  reprovado: true,
  rejeitado: true,
  recusado: false,
  cancelado: false,
  vencido: true,
  expirado: true,
};

export function statusBadgeInfo(status: string) {
  const chave = status.toLowerCase();
  const estado = doStatus(EM_CORES, chave) && doStatus(STATUS_ORCAMENTO, chave);
  if (!estado) return { label: porExtenso(status), fundo: '#f1f5f9', cor: '#475569', naFaixa: '#cbd5e1' };
  const { claro, escuro } = estado.selo;
  return { label: estado.pagina.label, fundo: claro.bg, cor: claro.text, naFaixa: escuro.text };
}

export function statusPill(status: string, sobreFaixa = false) {
  const { label, fundo, cor, naFaixa } = statusBadgeInfo(status);
  const cores = sobreFaixa ? `background:rgba(255,255,255,.16);color:${naFaixa}` : `background:${fundo};color:${cor}`;
  return html`<span class="selo" style="${cores}">${label}</span>`;
}

const DESENHOS = {
  phone: '<path d="M5 3h3.5l2 5-2.5 2a12 12 0 0 0 6 6l2-2.5 5 2V19a2 2 0 0 1-2 2A16 16 0 0 1 3 5a2 2 0 0 1 2-2z"/>',
  email: '<path d="M2 4h20v2l-10 7L2 6zM2 8.5l10 7 10-7V20H2z"/>',
  instagram:
    '<g fill="none" stroke="currentColor" stroke-width="2"><rect x="3" y="3" width="18" height="18" rx="5"/><circle cx="12" cy="12" r="4"/></g><circle cx="17" cy="7" r="1.2"/>',
  facebook: '<path d="M10 22v-8H7v-4h3V7a5 5 0 0 1 5-5h3v4h-3a1 1 0 0 0-1 1v3h4l-1 4h-3v8z"/>',
  youtube: '<rect width="28" height="20" rx="5"/><path fill="#fff" d="M11 5l8 5-8 5z"/>',
  warning: '<path fill-rule="evenodd" d="M12 2l11 19H1zM11 9v6h2V9zM11 17v2h2v-2z"/>',
};

export function icon(nome: keyof typeof DESENHOS, cor = '#64748b', tamanho = 10) {
  const [caixa, largura] = nome === 'youtube' ? ['28 20', tamanho * 1.3] : ['24 24', tamanho];
  return html`<svg class="icone" viewBox="0 0 ${caixa}" width="${largura}" height="${tamanho}" fill="currentColor" style="color:${cor}">${new Html(DESENHOS[nome])}</svg>`;
}
