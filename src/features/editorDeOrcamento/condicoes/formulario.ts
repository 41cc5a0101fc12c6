// A payment condition as its sheet builds it, and the texts that follow from the choices.
import { getTaxaParaParcelas } from '@/features/empresa/taxas/tabelas';
import { emCentavos } from '@/negocio/orcamentos/precoDaOferta';
import { juntar } from '@/ui/textos/formatos';
import { FORMAS_DE_PARCELAS } from '../opcoes';
import { inteiro, numero } from '../textos';
import type { Somas, Totais } from '../totais';
import {
  type BasesDoDocumento,
  brlCond,
  type Condicao,
  CREDITO,
  comForma,
  DEBITO,
  fatorDoRepasse,
  lerCondicao,
  pagaAVista,
  parcelasExatas,
  type TipoDeCondicao,
  textoParcelas,
  totaisAnunciados,
} from './textos';

export type Maquininha = NonNullable<BasesDoDocumento['maquininhas']>[number];
export type ModoDaTaxa = 'repassar' | 'assumir';

export const CONDICAO_NOVA = {
  tipoCondicao: 'avista' as TipoDeCondicao,
  formaAvista: '',
  sinalModo: 'pct' as 'pct' | 'brl',
  sinalPct: '',
  sinalValor: '',
  formaSinal: '',
  restanteModo: 'conclusao' as 'conclusao' | 'parcelas',
  numParcelasRestante: '',
  formaParcelasRestante: '',
  numParcelas: '',
  formaParcelas: '',
  notas: '',
  taxaAplicada: false,
  maquininhaIdx: 0,
  taxaModo: 'repassar' as ModoDaTaxa,
};

export type FormDaCondicao = typeof CONDICAO_NOVA;

/** The quote that a condition is made for. */
export type Precos = { totais: Totais; descontoAvista: boolean; maquininhas: readonly Maquininha[] };

/** The choices that a stored condition was made with. */
export function formDaCondicao(condicao: Condicao, maquininhas: readonly Maquininha[]): FormDaCondicao {
  const { tipo, pct, naConclusao } = lerCondicao(condicao);
  const entrada = condicao.forma_entrada ?? '';
  const vezes = String(condicao.num_parcelas || '');
  const forma = FORMAS_DE_PARCELAS.find((uma) => uma === condicao.forma_parcelas) ?? '';
  const maquina = maquininhas.findIndex(({ nome }) => nome === condicao.taxa_maquininha);
  const comum: FormDaCondicao = {
    ...CONDICAO_NOVA,
    tipoCondicao: tipo,
    notas: condicao.notas ?? '',
    taxaAplicada: Boolean(condicao.taxa_modo) && maquina >= 0,
    maquininhaIdx: Math.max(0, maquina),
    taxaModo: condicao.taxa_modo === 'assumir' ? 'assumir' : 'repassar',
  };
  if (tipo === 'avista') return { ...comum, formaAvista: entrada };
  if (tipo === 'parcelado') return { ...comum, numParcelas: vezes, formaParcelas: forma };
  return {
    ...comum,
    sinalModo: pct ? 'pct' : 'brl',
    sinalPct: pct ?? '',
    sinalValor: String(condicao.valor_entrada || ''),
    formaSinal: entrada,
    restanteModo: naConclusao ? 'conclusao' : 'parcelas',
    numParcelasRestante: vezes,
    formaParcelasRestante: forma,
  };
}

/** The instalments of the chosen kind, as typed; none where it has none. */
export function parcelasDe(form: FormDaCondicao) {
  if (form.tipoCondicao === 'parcelado') return { vezes: form.numParcelas, forma: form.formaParcelas };
  const parcela = form.tipoCondicao === 'sinal' && form.restanteModo === 'parcelas';
  return parcela ? { vezes: form.numParcelasRestante, forma: form.formaParcelasRestante } : null;
}

export function buildCondTitulo(form: FormDaCondicao): string {
  if (form.tipoCondicao === 'avista') return juntar(['À vista', form.formaAvista], ' em ');
  const { vezes = '', forma = '' } = parcelasDe(form) ?? {};
  if (form.tipoCondicao === 'parcelado') return `${vezes ? `${vezes}×` : 'Parcelado'} ${forma && `no ${forma}`}`;
  const valor = numero(form.sinalValor);
  const emReais = form.sinalValor && `R$ ${Number.isInteger(valor) ? valor : valor.toFixed(2)}`;
  const quanto = form.sinalModo === 'pct' ? form.sinalPct && `${form.sinalPct}%` : emReais;
  const sinal = quanto ? `${quanto.replace('.', ',')} de sinal` : 'Sinal';
  if (form.restanteModo === 'conclusao') return `${sinal} + restante na conclusão`;
  return `${sinal} + ${vezes ? `${vezes}×` : 'parcelas'} ${forma && `em ${forma}`}`;
}

export const condPerdeDesconto = (form: FormDaCondicao, descontoAvista: boolean) =>
  descontoAvista && !pagaAVista(form.tipoCondicao, form.formaAvista);

const totalParaCondicao = (form: FormDaCondicao, somas: Somas, descontoAvista: boolean) =>
  condPerdeDesconto(form, descontoAvista) ? somas.totalSemDesconto : somas.total;

/** The amount that the condition offers: one for each version, or a single one without a name. */
export function basesCondPorVersao(form: FormDaCondicao, { totais, descontoAvista }: Precos) {
  const versoes = totais.versoes.length > 0 ? totais.versoes : [{ ...totais, nome: '' }];
  return versoes.map((versao) => ({ nome: versao.nome, base: totalParaCondicao(form, versao, descontoAvista) }));
}

export function entradaDe(form: FormDaCondicao, base: number): number {
  if (form.tipoCondicao !== 'sinal') return 0;
  return emCentavos(form.sinalModo === 'pct' ? (base * numero(form.sinalPct)) / 100 : numero(form.sinalValor));
}

/** How the card is charged, and its fee; none where the condition is not paid by card. */
export function cartaoDe(form: FormDaCondicao, maquininhas: readonly Maquininha[]) {
  const isDebito = form.tipoCondicao === 'avista' && form.formaAvista === DEBITO;
  const { vezes = '', forma } = parcelasDe(form) ?? {};
  if (!isDebito && !(vezes && forma === CREDITO)) return null;
  const maq = maquininhas[form.maquininhaIdx];
  const parcelas = isDebito ? 1 : inteiro(vezes);
  const taxaPct = maq ? (isDebito ? maq.debito : getTaxaParaParcelas(maq, parcelas)) : 0;
  const repasse = fatorDoRepasse(taxaPct);
  const modo: ModoDaTaxa = repasse === null ? 'assumir' : form.taxaModo;
  return { maq, parcelas, taxaPct, isDebito, repasse, modo };
}

export type Cartao = NonNullable<ReturnType<typeof cartaoDe>>;

/** The fee that is worked into the condition. */
export function getTaxaCtx(form: FormDaCondicao, maquininhas: readonly Maquininha[]) {
  const cartao = form.taxaAplicada ? cartaoDe(form, maquininhas) : null;
  return cartao?.maq && cartao.parcelas > 0 ? cartao : null;
}

/** @param fator What a passed-on fee multiplies the amounts paid by card with. */
export function buildCondDescricaoBase(form: FormDaCondicao, base: number, fator = 1): string {
  const total = (valor: number) => `Total: ${brlCond(valor)}`;
  if (form.tipoCondicao === 'avista') return base > 0 ? comForma(total(base * fator), form.formaAvista) : '';
  const parcelas = parcelasDe(form);
  const n = inteiro(parcelas?.vezes ?? '');
  const parcelado = (valor: number) => comForma(textoParcelas(n, parcelasExatas(valor * fator, n)), parcelas?.forma);
  if (form.tipoCondicao === 'parcelado') return n > 0 && base > 0 ? `${parcelado(base)}\n${total(base * fator)}` : '';

  const entrada = entradaDe(form, base);
  const resto = Math.max(0, base - entrada);
  const pct = base > 0 ? Math.round((entrada / base) * 100) : 0;
  const deUmaVez = `${parcelas ? 'Restante' : 'Restante na conclusão'}: ${brlCond(resto)}`;
  const linhas = [
    entrada > 0 && comForma(`Entrada ${pct}%: ${brlCond(entrada)}`, form.formaSinal),
    resto > 0 && (n > 0 ? `Restante em ${parcelado(resto)}` : deUmaVez),
    base > 0 && total(parcelas ? entrada + emCentavos(resto * fator) : base),
  ];
  return juntar(linhas, '\n');
}

export function buildCondDescricao(form: FormDaCondicao, precos: Precos): string {
  const taxa = getTaxaCtx(form, precos.maquininhas);
  const fator = taxa?.modo === 'repassar' ? (taxa.repasse ?? 1) : 1;
  const bases = basesCondPorVersao(form, precos);
  const linhas = bases.map(({ nome, base }) => {
    const texto = buildCondDescricaoBase(form, base, fator);
    return texto && bases.length > 1 ? `${nome}: ${texto.replaceAll('\n', ' · ')}` : texto;
  });
  return juntar(linhas, '\n');
}

/** The columns that the form gives. */
export function registroDaCondicao(form: FormDaCondicao, precos: Precos) {
  const parcelas = parcelasDe(form);
  const taxa = getTaxaCtx(form, precos.maquininhas);
  const emReais = form.tipoCondicao === 'sinal' && form.sinalModo === 'brl';
  return {
    titulo: buildCondTitulo(form),
    forma_entrada: { avista: form.formaAvista, sinal: form.formaSinal, parcelado: null }[form.tipoCondicao],
    valor_entrada: (emReais && numero(form.sinalValor)) || null,
    forma_parcelas: parcelas?.forma ?? null,
    num_parcelas: inteiro(parcelas?.vezes ?? '') || null,
    descricao: buildCondDescricao(form, precos) || null,
    notas: form.notas.trim() || null,
    taxa_modo: taxa?.modo ?? null,
    taxa_maquininha: taxa?.maq?.nome ?? null,
  };
}

/** What the client pays and the company receives of the part of a base that goes through the card. */
export function simular(form: FormDaCondicao, { parcelas, taxaPct, repasse }: Cartao, base: number, modo: ModoDaTaxa) {
  const noCartao = Math.max(0, base - entradaDe(form, base));
  const paga = modo === 'repassar' ? noCartao * (repasse ?? 1) : noCartao;
  const recebe = modo === 'repassar' ? noCartao : noCartao * (1 - taxaPct / 100);
  return { paga, recebe, parcela: parcelas > 0 ? paga / parcelas : 0, perda: noCartao - recebe };
}

/**
 * The text of a stored condition whose amounts are of another price, written anew. Null where it stays, empty where it
 * would need a card fee that this phone does not know.
 */
export function refazerCondicao(guardada: Condicao, precos: Precos): string | null {
  const anunciados = totaisAnunciados(guardada.descricao);
  const form = formDaCondicao(guardada, precos.maquininhas);
  // Where the text alone tells how much the deposit is, a new one would lose it.
  const perdeEntrada = /entrada/i.test(guardada.descricao ?? '') && entradaDe(form, 100) === 0;
  const naoCabe = basesCondPorVersao(form, precos).some(({ base }) => entradaDe(form, base) > base);
  if (anunciados.length === 0 || perdeEntrada || naoCabe) return null;
  if (guardada.taxa_modo === 'repassar' && !form.taxaAplicada) return '';
  const descricao = buildCondDescricao(form, precos);
  // A new quote costs nothing until its lines are stored: without amounts, a condition would never get them back.
  return descricao && String(totaisAnunciados(descricao)) !== String(anunciados) ? descricao : null;
}
