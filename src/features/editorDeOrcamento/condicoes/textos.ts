// A payment condition stores its amounts as text. Documents hold that text against the total that they print.

import { lerJson } from '@/core/json';
import { emCentavos } from '@/negocio/orcamentos/precoDaOferta';
import { comMilhares } from '@/ui/textos/formatos';

export const CAMPOS_CONDICAO_PDF =
  'id, titulo, descricao, notas, forma_entrada, valor_entrada, forma_parcelas, num_parcelas, taxa_modo, taxa_maquininha';

export type Condicao = {
  titulo?: string | null;
  descricao?: string | null;
  notas?: string | null;
  forma_entrada?: string | null;
  valor_entrada?: number | null;
  forma_parcelas?: string | null;
  num_parcelas?: number | null;
  taxa_modo?: string | null;
  taxa_maquininha?: string | null;
};

export type TipoDeCondicao = 'avista' | 'sinal' | 'parcelado';

export const CREDITO = 'Cartão de crédito';
export const DEBITO = 'Cartão de débito';
const FORMAS_A_VISTA = ['PIX', 'Dinheiro', DEBITO, 'Transferência bancária'];

/** Whether a condition keeps a discount that holds only for payment in cash. */
export const pagaAVista = (tipo: TipoDeCondicao, forma: string | null | undefined) =>
  tipo === 'avista' && FORMAS_A_VISTA.includes(forma ?? '');

/** Money in stored texts: with an ordinary blank, where screens and documents have a no-break one. */
export function brlCond(valor: number): string {
  const [reais = '', centavos] = emCentavos(valor).toFixed(2).split('.');
  return `R$ ${comMilhares(reais)},${centavos}`;
}

/** Instalments that add up to the cent: the last one takes the rest. */
export function parcelasExatas(total: number, n: number) {
  const centavos = Math.round(emCentavos(total) * 100);
  const base = Math.floor(centavos / n);
  return { base: base / 100, ultima: (centavos - base * (n - 1)) / 100, total: centavos / 100 };
}

export const textoParcelas = (n: number, { base, ultima }: ReturnType<typeof parcelasExatas>, brl = brlCond) =>
  base === ultima || n === 1 ? `${n}× de ${brl(ultima)}` : `${n - 1}× de ${brl(base)} + 1× de ${brl(ultima)}`;

export const comForma = (texto: string, forma: string | null | undefined) => (forma ? `${texto} (${forma})` : texto);

export function tipoDaCondicao({ forma_entrada, num_parcelas }: Condicao): TipoDeCondicao {
  if (!forma_entrada) return 'parcelado';
  return num_parcelas ? 'sinal' : 'avista';
}

const TITULO_DE_SINAL = /^(?:([\d.,]+)% de sinal|(R\$ [\d.,]+) de sinal|Sinal) \+ (restante na conclusão)?/;

/** By its columns, a down payment with the rest on completion looks like a single payment. Its title tells more. */
export function lerCondicao(condicao: Condicao) {
  const titulo = condicao.titulo ?? '';
  const [sinal, pct, emReais, naConclusao] = TITULO_DE_SINAL.exec(titulo) ?? [];
  const aVista = /^À vista( em |$)/.test(titulo) && !condicao.num_parcelas;
  const tipo: TipoDeCondicao = sinal ? 'sinal' : aVista ? 'avista' : tipoDaCondicao(condicao);
  return { tipo, pct: pct?.replace(',', '.'), emReais: Boolean(emReais), naConclusao: Boolean(naConclusao) };
}

/** Of each version, as the text writes them. */
export const totaisAnunciados = (texto: string | null | undefined) =>
  [...(texto ?? '').matchAll(/total:\s*R\$\s*([\d.]+,\d{2})(?!\d)/gi)].flatMap(([, valor]) => valor ?? []);

export function totalAnunciado(texto: string | null | undefined): number | null {
  const [valor] = totaisAnunciados(texto);
  const total = Number(valor?.replaceAll('.', '').replace(',', '.'));
  return Number.isFinite(total) ? total : null;
}

type Anterior = { texto: string; totalAntigo: number };

function pctDaEntrada(condicao: Condicao, { texto, totalAntigo }: Anterior): number | null {
  // The description rounds a percentage that the title has exactly.
  const pct = Number(
    lerCondicao(condicao).pct ??
      /entrada\s+(\d{1,3})\s*%/i.exec(texto)?.[1] ??
      /(\d{1,3})\s*%\s*de\s*sinal/i.exec(condicao.titulo ?? '')?.[1],
  );
  if (!(pct > 0 && pct < 100)) return null;
  const fixa = condicao.valor_entrada;
  if (!fixa) return pct;
  return totalAntigo > 0 && Math.abs((pct / 100) * totalAntigo - fixa) <= totalAntigo * 0.005 + 0.01 ? pct : null;
}

/** @param fator What a passed-on card fee multiplies the amounts paid by card with. */
function descrever(condicao: Condicao, total: number, fator: number, anterior?: Anterior): string | null {
  if (!(total > 0)) return null;
  const { forma_entrada, forma_parcelas } = condicao;
  const { tipo } = lerCondicao(condicao);
  const n = Number(condicao.num_parcelas) || 0;
  const parcelado = (valor: number) => comForma(textoParcelas(n, parcelasExatas(valor, n)), forma_parcelas);
  const linhaDoTotal = (valor: number) => `Total: ${brlCond(valor)}`;
  if (tipo === 'avista') return comForma(linhaDoTotal(total * fator), forma_entrada);
  if (tipo === 'parcelado') return n > 0 ? `${parcelado(total * fator)}\n${linhaDoTotal(total * fator)}` : null;

  const pct = anterior ? pctDaEntrada(condicao, anterior) : null;
  const entrada = emCentavos(pct === null ? (condicao.valor_entrada ?? 0) : (total * pct) / 100);
  if (entrada <= 0 || entrada >= total) return null;
  const resto = emCentavos((total - entrada) * fator);
  return [
    comForma(`Entrada ${Math.round(pct ?? (entrada / total) * 100)}%: ${brlCond(entrada)}`, forma_entrada),
    n > 0 ? `Restante em ${parcelado(resto)}` : `Restante na conclusão: ${brlCond(resto)}`,
    linhaDoTotal(entrada + resto),
  ].join('\n');
}

/** The description for another total; none where it cannot be worked out, as with a card fee of unknown rate. */
export const descricaoDaCondicao = (condicao: Condicao, total: number, anterior?: Anterior) =>
  condicao.taxa_modo ? null : descrever(condicao, total, 1, anterior);

/** What a document knows beyond its total. With it, each condition is measured by the amount that it offers. */
export type BasesDoDocumento = {
  /** Only where the discount holds for payment in cash alone. */
  totalSemDesconto?: number | null;
  /** The quote's settings, with the fees of its card machine as they were when it was saved. */
  config?: { sim_maquininha?: unknown; sim_taxa_debito?: unknown; sim_taxa_credito?: unknown } | null;
  maquininhas?: readonly { nome: string; debito: number; credito: readonly number[] }[];
};

export function taxasGuardadas({ sim_taxa_debito: debito, sim_taxa_credito }: NonNullable<BasesDoDocumento['config']>) {
  const credito = lerJson(String(sim_taxa_credito));
  return Array.isArray(credito) ? { debito, credito } : undefined; // the machine's table of today serves instead
}

/** None for 100 % and more: no price pays for such a fee. */
export const fatorDoRepasse = (taxaPct: number) => (taxaPct < 100 ? 1 / (1 - taxaPct / 100) : null);

function fatorDaCondicao(condicao: Condicao, { config, maquininhas }: BasesDoDocumento): number | null {
  const { taxa_modo, taxa_maquininha, forma_entrada, forma_parcelas, num_parcelas } = condicao;
  const noDebito = lerCondicao(condicao).tipo === 'avista' && forma_entrada === DEBITO;
  if (taxa_modo !== 'repassar' || !(noDebito || forma_parcelas === CREDITO)) return 1;
  const doOrcamento = config && config.sim_maquininha === taxa_maquininha ? taxasGuardadas(config) : undefined;
  const tabela = doOrcamento ?? maquininhas?.find(({ nome }) => nome === taxa_maquininha);
  const taxa: unknown = noDebito ? tabela?.debito : tabela?.credito[Math.min(num_parcelas || 1, 12) - 1];
  return typeof taxa === 'number' ? fatorDoRepasse(taxa) : null;
}

function refazer(condicao: Condicao, total: number, anterior: Anterior, bases?: BasesDoDocumento) {
  if (!bases) return { nova: descricaoDaCondicao(condicao, total, anterior), esperado: total };
  const { tipo, emReais } = lerCondicao(condicao);
  const base = pagaAVista(tipo, condicao.forma_entrada) ? total : (bases.totalSemDesconto ?? total);
  const fator = fatorDaCondicao(condicao, bases);
  // A down payment that the title promises in reais does not grow with the total.
  const nova = fator === null ? null : descrever(condicao, base, fator, emReais ? undefined : anterior);
  return { nova, esperado: totalAnunciado(nova) ?? base };
}

export function condicaoParaDocumento(condicao: Condicao, descricao: string, total: number, bases?: BasesDoDocumento) {
  const emDia = { descricao, estavaVencida: false, semValores: false };
  const totalAntigo = totalAnunciado(descricao);
  if (totalAntigo === null) return emDia;
  const { nova, esperado } = refazer(condicao, total, { texto: descricao, totalAntigo }, bases);
  if (Math.abs(Math.round(totalAntigo * 100) - Math.round(esperado * 100)) <= 1) return emDia;
  return { descricao: nova ?? '', estavaVencida: true, semValores: !nova };
}

/** A condition names an amount for each version, a line each: those of this one, without its name. */
export function linhasDaVersao(texto: string, versao: string | null | undefined): string {
  if (!versao?.trim()) return texto;
  const prefixo = `${versao.trim().toLowerCase()}:`;
  const linhas = texto.split('\n').map((linha) => linha.trim());
  const proprias = linhas.filter((linha) => linha.toLowerCase().startsWith(prefixo));
  return proprias.length > 0 ? proprias.map((linha) => linha.slice(prefixo.length).trim()).join('\n') : texto;
}

/** The conditions as a document of this total prints them, how many were stale, and how many lost their amounts. */
export function conferirCondicoes<C extends Condicao>(
  condicoes: readonly C[],
  total: number,
  versao?: string | null,
  bases?: BasesDoDocumento,
) {
  const conferidas = condicoes.map((condicao) => ({
    condicao,
    ...condicaoParaDocumento(condicao, linhasDaVersao(condicao.descricao ?? '', versao), total, bases),
  }));
  return {
    lista: conferidas.map(({ condicao, descricao }) => ({ ...condicao, descricao })),
    vencidas: conferidas.filter(({ estavaVencida }) => estavaVencida).length,
    omitidas: conferidas.filter(({ semValores }) => semValores).length,
  };
}
