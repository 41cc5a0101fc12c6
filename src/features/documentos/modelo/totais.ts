import { arredondar } from '@/core/numeros';
import { calcDesc, ehPercentual } from '@/negocio/orcamentos/totais';
import { html, type Parte } from '@/ui/documentos/documento';
import { type Layout, ligado } from '../layout/layout';
import type { Template } from '../templates';
import { PICOTE } from './abertura';
import { brl, div, icon, juntos, tingido } from './textos';
import type { Orcamento } from './tipos';

export const trow = (rotulo: string, valor: Parte, classe = '') =>
  div(`trow ${classe}`.trim(), html`<span class="lbl">${rotulo}</span><span class="val">${valor}</span>`);

const abatimento = (rotulo: string, pct: number | false, valor: number) =>
  valor > 0 && trow(pct === false ? rotulo : `${rotulo} (${pct}%)`, `- ${brl(valor)}`, 'desconto');

function linhasDeDesconto(o: Orcamento, servicos: number, materiais: number) {
  const daSecao = (secao: 'servico' | 'produto', rotulo: string, base: number) => {
    const tipo = o[`desconto_${secao}_tipo`];
    const valor = o[`desconto_${secao}_valor`];
    return abatimento(rotulo, ehPercentual(tipo) && arredondar(valor ?? 0), calcDesc(tipo, valor ?? 0, base));
  };
  return (
    juntos(daSecao('servico', 'Desconto serviços', servicos), daSecao('produto', 'Desconto materiais', materiais)) ||
    abatimento('Desconto', (ehPercentual(o.desconto_tipo) && Number(o.desconto_valor)) || false, o.desconto ?? 0)
  );
}

/** How the total is made up. The total itself is the quote's: nothing here works it out. */
export function blockTotais(template: Template, o: Orcamento, servicos: number, materiais: number, layout?: Layout) {
  const total = o.total ?? 0;
  const entrega = o.taxa_entrega ?? 0;
  const outras = o.outras_taxas ?? 0;
  const subtotal = o.subtotal ?? total;
  const ambos = servicos > 0 && materiais > 0;
  const partes = juntos(
    ambos && ligado(layout, 'pdf_servico_mostrar_subtotal') && trow('Serviços', brl(servicos)),
    ambos && ligado(layout, 'pdf_produto_mostrar_subtotal') && trow('Materiais', brl(materiais)),
  );
  const soma = trow('Subtotal', brl(subtotal));
  const descontos = linhasDeDesconto(o, servicos, materiais);
  const taxas = div(
    descontos ? 'taxas' : '',
    entrega > 0 && trow(template === 'classic' ? 'Taxa de entrega' : 'Entrega', brl(entrega)),
    outras > 0 && trow(o.taxa_descricao || 'Taxas adicionais', brl(outras)),
  );
  const composicao = juntos(partes, soma, descontos, taxas);
  const haOQueCompor = Boolean(descontos || taxas || subtotal !== total);

  const bruto = (rotulo = '') => descontos && div('bruto', rotulo, html` <s>${brl(subtotal + entrega + outras)}</s>`);
  const final = (classe: string, rotulo = descontos ? 'Total com desconto' : 'Total') =>
    trow(rotulo, brl(total), `total ${classe}`);
  const nota = (frase: Parte) => Boolean(descontos && o.desconto_somente_avista) && div('a-vista', frase);
  const alerta = icon('warning', '#b45309');
  const notaCurta = html`${alerta}Desconto válido somente à vista`;
  const notaLonga = 'Desconto válido somente para pagamento à vista';
  const emColunas = (cor: string, frase: Parte, tingir?: Layout) =>
    tingido(
      'totais lado',
      tingir,
      cor,
      div('composicao caixa', div('rotulo', 'Composição'), composicao),
      div('cresce', bruto('Total sem desconto'), final('placa'), nota(frase)),
    );

  switch (template) {
    case 'compact':
      return div('totais', PICOTE, descontos && [composicao, bruto(), PICOTE], final('', 'TOTAL'), nota(notaCurta));
    case 'clean':
      return tingido(
        'totais totals',
        layout,
        '#0f172a',
        haOQueCompor && div('composicao', composicao),
        final(''),
        bruto(),
        nota(notaCurta),
      );
    case 'moderno':
      return descontos
        ? emColunas('#0f172a', notaLonga)
        : div('totais totals', div('caixa', composicao), final('placa'));
    case 'catalogo':
      return emColunas('#f97316', notaLonga, layout);
    case 'elite':
      return div(
        'totais totals elite-card',
        partes,
        haOQueCompor && soma,
        descontos,
        taxas,
        div('elite-total-box', final(''), bruto()),
        nota(notaLonga),
      );
    case 'classic':
      return descontos
        ? emColunas('#0f172a', [alerta, notaLonga])
        : div('totais totals totals-box', composicao, final(''));
  }
}
