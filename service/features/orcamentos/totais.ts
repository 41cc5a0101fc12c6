import type { Registro } from '@service/base/armazem';

// What a quote costs, reckoned in whole cents. The phones work it out by themselves: neither side may copy the other.

/** A line of a quote, as far as money goes. */
export type LinhaDoOrcamento = {
  tipo?: unknown;
  pacote_id?: unknown;
  total?: unknown;
  opcional?: unknown;
  aceito?: unknown;
};

/** Each amount counts as it is printed. Half a cent goes up, as the phones round it. */
const centavos = (...reais: unknown[]) =>
  reais.reduce<number>((soma, valor) => soma + Math.round((Number(valor) || 0) * 100), 0);
const somar = (linhas: readonly LinhaDoOrcamento[]) => centavos(...linhas.map(({ total }) => total));
const emPorcento = (tipo: unknown) => tipo === 'percentual' || tipo === 'percent';

/** What a percentage or an amount takes off a sum, never more than all of it. */
const abater = (tipo: unknown, valor: unknown, soma: number, parte = 1) => {
  const n = Number(valor) || 0;
  return Math.min(soma, centavos(emPorcento(tipo) ? ((soma / 100) * n) / 100 : n * parte));
};

/** Whether the client buys the line: an offer only once it was accepted. */
export const contratada = ({ opcional, aceito }: LinhaDoOrcamento) => !opcional || Boolean(aceito);
/** A line without a version belongs to all of them. */
export const daVersao = ({ pacote_id }: LinhaDoOrcamento, versao?: number) =>
  !versao || !pacote_id || pacote_id === versao;

function porEspecie(linhas: readonly LinhaDoOrcamento[], orcamento: Partial<Registro>) {
  const servicos = somar(linhas.filter(({ tipo }) => tipo === 'servico'));
  const produtos = somar(linhas.filter(({ tipo }) => tipo === 'produto' || tipo === 'material'));
  const { desconto_servico_tipo, desconto_servico_valor, desconto_produto_tipo, desconto_produto_valor } = orcamento;
  const desconto =
    abater(desconto_servico_tipo, desconto_servico_valor, servicos) +
    abater(desconto_produto_tipo, desconto_produto_valor, produtos);
  return { subtotal: servicos + produtos, desconto };
}

/** A discount on the whole quote. An amount is shared among the versions. */
function descontoGeral(orcamento: Partial<Registro>, subtotal: number, parte: number, porEspecieNoutra: boolean) {
  const { desconto_tipo, desconto_valor, desconto } = orcamento;
  if (Number(desconto_valor) > 0) return abater(desconto_tipo, desconto_valor, subtotal, parte);
  // Beside discounts by kind this column is their sum, also for a version that lacks the kind.
  return porEspecieNoutra ? 0 : abater('valor', desconto, subtotal, parte);
}

/** The sums of one version, or of all lines. */
export function valoresDaVersao(linhas: readonly LinhaDoOrcamento[], orcamento: Partial<Registro>, versao?: number) {
  const todas = linhas.filter(contratada);
  const { subtotal, desconto: porTipo } = porEspecie(
    todas.filter((linha) => daVersao(linha, versao)),
    orcamento,
  );
  const tudo = somar(todas);
  const parte = versao && tudo > 0 ? subtotal / tudo : 1;
  const desconto = porTipo || descontoGeral(orcamento, subtotal, parte, porEspecie(todas, orcamento).desconto > 0);
  const taxas = centavos(orcamento.taxa_entrega, orcamento.outras_taxas);
  const total = Math.max(0, subtotal - desconto + taxas);
  return { subtotal: subtotal / 100, desconto: desconto / 100, total: total / 100 };
}

/** The version that stands for the quote: the approved one, else the recommended one, else the first. */
export function versaoQueVale(versoes: readonly Registro[], orcamento: Registro): Registro | undefined {
  if (versoes.length < 2) return undefined;
  const { pacote_aprovado_id: aprovada, pacote_aprovado_nome: nome } = orcamento;
  return (
    versoes.find(({ id }) => id === aprovada) ??
    versoes.find((versao) => nome && versao.nome === nome) ??
    versoes.find(({ recomendado }) => recomendado) ??
    versoes[0]
  );
}
