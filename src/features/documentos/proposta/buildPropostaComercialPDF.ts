import { lerJson } from '@/core/json';
import { doisDigitos } from '@/core/numeros';
import { type Conteudo, type Etapa, PROPOSTA_COMERCIAL_DEFAULT } from '@/features/orcamentos/proposta/conteudo';
import type { composicaoDaVersao } from '@/negocio/orcamentos/totais';
import { ehPercentual } from '@/negocio/orcamentos/totais';
import { numeroDefinitivo } from '@/registros/numeros';
import { html, juntarHtml, type Parte, paginaHtml } from '@/ui/documentos/documento';
import { corSegura, tamanhoSeguro } from '@/ui/documentos/seguro';
import { juntar } from '@/ui/textos/formatos';
import type { Layout } from '../layout/layout';
import { blockCliente, dadosDoCabecalho } from '../modelo/abertura';
import { blockFotos, emFileiras } from '../modelo/anexos';
import { ESTILO_BASE } from '../modelo/estilos';
import { blockAssinaturas } from '../modelo/fecho';
import { lerItem, separarItens } from '../modelo/itens';
import {
  calcValidade,
  clausulasComNumero,
  dataDeEmissao,
  div,
  icon,
  juntos,
  num2,
  paragrafos,
  titulo,
} from '../modelo/textos';
import type { Cliente, Condicao, Empresa, Foto, Item, Orcamento } from '../modelo/tipos';
import { trow } from '../modelo/totais';

type Composicao = ReturnType<typeof composicaoDaVersao>;

const FONTES = new Map([
  ['classica', "'Times New Roman', Times, serif"],
  ['executiva', 'Helvetica, Arial, sans-serif'],
]);

export function estiloDosTitulos(estilo: Partial<Conteudo['estilo']> | undefined) {
  const padrao = PROPOSTA_COMERCIAL_DEFAULT.estilo;
  return {
    fonte: FONTES.get(estilo?.fonte_titulo ?? '') ?? "'DejaVu Sans', sans-serif",
    cor: corSegura(estilo?.cor_titulo, padrao.cor_titulo),
    destaque: corSegura(estilo?.cor_destaque, padrao.cor_destaque),
    tamanho: tamanhoSeguro(estilo?.tamanho_titulo, padrao.tamanho_titulo),
  };
}

const estilos = ({ fonte, cor, destaque, tamanho }: ReturnType<typeof estiloDosTitulos>) => `${ESTILO_BASE}
@page{margin:12mm 9mm 10mm;@bottom-right{padding-right:28px}}
body{--logo:50px;--raio:6px;padding:24px 28px 50px;font:12px/1.3 'DejaVu Sans',Arial,sans-serif}
.section-title,h1{font-family:${fonte};font-size:${tamanho}px;font-weight:900;letter-spacing:.08em;text-transform:uppercase;color:${cor}}
h1{margin:10px 0 2px;font-size:${tamanho + 8}px;letter-spacing:.04em}p{margin:0 0 8px;font-size:11px;line-height:1.55;text-align:justify}.secao{margin-top:22px}
.capa{align-items:flex-start;padding-bottom:16px;border-bottom:2px solid ${destaque};break-inside:avoid}.capa .cresce>.rotulo{font-size:10px;letter-spacing:.16em}.capa .contatos{width:140px;font-size:10px;text-transform:uppercase}.capa .strong+.rotulo{margin-top:9px}
.cliente{padding:10px 14px;border-left:2px solid ${destaque};background:var(--fundo);break-inside:avoid}
.diferencial{height:100%}.emblema{margin-bottom:4px;font-size:22px}.diferencial .fino,.passo .fino{margin-top:2px;line-height:1.45}
td{font-size:11px}.quantidade{width:70px}.unitario{width:80px;text-align:right}.dinheiro{width:85px}
.passo{align-items:stretch;break-inside:avoid}.passo+.passo{margin-top:8px}.ordem{flex:none;width:38px;font-size:28px;font-weight:200;line-height:1.1;color:${destaque};white-space:nowrap}.passo .cresce{padding-left:14px;border-left:1px solid var(--fio)}
.parcelas{margin-top:10px}.parcelas .passo{margin:0;padding:7px 0}.parcelas .passo+.passo{border-top:1px solid var(--fio)}.parcelas .ordem{width:20px;font-size:13px;font-weight:800}.parcelas .cresce{padding:0;border:0}
.totals{width:280px}.val{font-size:11px}.desconto>*{color:#16a34a}.sem-desconto>*{font-size:8px;text-transform:uppercase;color:var(--suave)}.sem-desconto .val{font-size:10px}
.total{border-color:${destaque};color:${cor}}.total .val{font-size:20px}.a-vista{font-weight:400;font-style:italic;color:var(--suave)}.prazo .nome{color:${cor}}.parte{margin-top:12px;font-size:10.5px;line-height:1.45}.parte .rotulo{break-after:avoid}
.pe{margin-top:20px;font-size:8px;text-align:center;color:var(--suave)}@media print{body{padding-top:0}.pe{position:fixed;left:0;right:0;bottom:0;margin:0}.folga{height:26px}}`;

const secao = (nome: string, corpo: Parte, classe = '') => corpo && div(`secao ${classe}`, titulo(nome), corpo);
const emParagrafos = (valor: string | null | undefined) =>
  paragrafos(valor).map((paragrafo) => html`<p>${paragrafo}</p>`);
const dinheiro = (valor: number) => `R$ ${num2(valor)}`;
const pct = (valor: number | null | undefined) => num2(valor).replace(/,00$|0$/, '');

/** Steps or payment conditions, each beside its number. */
const numerados = (passos: readonly Etapa[]) =>
  juntos(
    passos.map((passo, i) =>
      div(
        'passo lado',
        div('ordem', doisDigitos(i + 1)),
        div('cresce', div('strong', passo.titulo), div('fino pre', passo.descricao)),
      ),
    ),
  );

function blockCapa(o: Orcamento, empresa: Empresa, validade: string, layout?: Layout) {
  const { logo, cnpj, fone, email, endereco } = dadosDoCabecalho(empresa, layout);
  const contato = fone ? html`${icon('phone')}${fone}` : email && html`${icon('email')}${email}`;
  return div(
    'capa lado',
    logo,
    div(
      'cresce',
      div('rotulo', empresa.nome),
      div('fino', juntarHtml([cnpj && `CNPJ: ${cnpj}`, contato, endereco])),
      html`<h1>PROPOSTA COMERCIAL</h1>`,
      div('fino', `Ref. Orçamento Nº ${numeroDefinitivo(o.numero) || '—'}`),
    ),
    div(
      'contatos',
      div('rotulo', 'Emitida em'),
      div('strong', dataDeEmissao(o)),
      div('rotulo', 'Válida até'),
      div('strong', validade),
    ),
  );
}

function blockAbertura({ abertura }: Conteudo, o: Orcamento, cliente: Cliente | null | undefined) {
  const nome = (o.cliente_nome_snapshot || cliente?.nome || o.cliente_nome)?.trim();
  return div(
    'secao',
    titulo(abertura.titulo?.trim() || 'Sobre esta proposta'),
    nome && html`<p>Prezado(a) <b>${nome}</b>,</p>`,
    emParagrafos(abertura.corpo),
  );
}

const blockDiferenciais = ({ diferenciais }: Conteudo) =>
  secao(
    'Por que nos escolher',
    emFileiras(
      diferenciais.map((d) =>
        div('diferencial caixa', div('emblema', d.icone), div('strong', d.titulo), div('fino', d.descricao)),
      ),
      2,
    ),
  );

function blockItensProposta(nomeDaLista: string, itens: readonly Item[], ehServico: boolean) {
  if (itens.length === 0) return '';
  const linhas = itens.map((item) => {
    const { nome, qtd, unidade, unitario, valor } = lerItem(item, ehServico);
    const prazo = div('fino', ehServico && item.duracao_estimada && `Prazo: ${item.duracao_estimada}`);
    return html`<tr><td><b>${nome}</b>${div('fino pre', item.detalhes)}${prazo}</td><td class="quantidade">${qtd} ${unidade}</td><td class="unitario">${num2(unitario)}</td><td class="dinheiro"><b>${num2(valor)}</b></td></tr>`;
  });
  return secao(
    nomeDaLista,
    html`<table><thead><tr><th>Descrição</th><th class="quantidade">Qtd</th><th class="unitario">Preço Unit. (R$)</th><th class="dinheiro">Total (R$)</th></tr></thead><tbody>${linhas}</tbody></table>`,
  );
}

function blockTotaisProposta(o: Orcamento, c: Composicao) {
  const desconto = (rotulo: string, prefixo: 'desconto' | `desconto_${'servico' | 'produto'}`, valor: number) =>
    valor > 0 &&
    trow(
      ehPercentual(o[`${prefixo}_tipo`]) ? `${rotulo} (${pct(o[`${prefixo}_valor`])}%)` : rotulo,
      `- ${dinheiro(valor)}`,
      'desconto',
    );
  const porTipo = juntos(
    desconto('Desconto serviços', 'desconto_servico', c.descontoServico),
    desconto('Desconto materiais', 'desconto_produto', c.descontoProduto),
  );
  return secao(
    'Composição',
    div(
      'totals',
      trow('Subtotal', dinheiro(c.subtotal)),
      porTipo || desconto('Desconto', 'desconto', c.descontoGlobal),
      c.taxaEntrega > 0 && trow('Taxa de entrega', dinheiro(c.taxaEntrega)),
      c.outrasTaxas > 0 && trow(o.taxa_descricao?.trim() || 'Taxas adicionais', dinheiro(c.outrasTaxas)),
      c.desconto > 0 &&
        trow(
          'Total sem desconto',
          html`<s>${dinheiro(c.subtotal + c.taxaEntrega + c.outrasTaxas)}</s>`,
          'sem-desconto',
        ),
      trow('TOTAL', dinheiro(c.total), 'total'),
      Boolean(o.desconto_somente_avista) && div('a-vista', 'Desconto válido somente para pagamento à vista.'),
    ),
    'inteiro',
  );
}

/** The steps get their numbers here, though some titles bring them along: "1. Visita técnica". */
const semNumero = (titulo: string | null | undefined, i: number) =>
  titulo?.startsWith(`${i + 1}. `) ? titulo.slice(`${i + 1}. `.length) : titulo;

const blockMetodologia = ({ metodologia }: Conteudo) =>
  secao(
    'Como trabalhamos',
    numerados(metodologia.map((passo, i) => ({ ...passo, titulo: semNumero(passo.titulo, i) }))),
    'inteiro',
  );

const blockTermos = ({ garantia_termos }: Conteudo, validade: string) =>
  secao(
    'Garantia, termos e validade',
    div('caixa', emParagrafos(garantia_termos.texto), html`<b>Esta proposta é válida até ${validade}.</b>`),
    'inteiro',
  );

const textosDe = (valor: unknown): string[] =>
  valor === null ? [] : typeof valor === 'object' ? Object.values(valor).flatMap(textosDe) : [String(valor).trim()];

/** The clauses as plain lines, whether they are stored as a list or as a text. */
export function resolveClausulas(clausulas: Orcamento['clausulas'], numero: Orcamento['numero']) {
  const tudo = clausulasComNumero(clausulas, numero).trim();
  const lista = tudo.startsWith('[') && lerJson(tudo);
  return lista ? juntar(textosDe(lista), '\n') : tudo;
}

function blockCondicoesProposta(o: Orcamento, condicoes: readonly Condicao[], validade: string) {
  const prazo = (rotulo: string, valor: string) => div('prazo', div('rotulo', rotulo), div('nome', valor));
  const parte = (rotulo: string, valor: string | null | undefined) =>
    div('parte', valor && [div('rotulo', rotulo), div('pre', valor)]);
  return juntos(
    div(
      'secao inteiro',
      titulo('Condições Comerciais'),
      div('pares', prazo('Validade da proposta', validade), prazo('Prazo de execução', o.prazo_execucao || '—')),
      div('parcelas', numerados(condicoes)) || parte('Meios de pagamento', o.meios_pagamento?.trim()),
      parte('Garantia', o.garantia?.trim()),
    ),
    parte('Cláusulas e condições gerais', resolveClausulas(o.clausulas, o.numero)),
  );
}

/** A quote as a sales letter: the same page is previewed and printed. */
export function buildPropostaComercialPDF(
  orcamento: Orcamento,
  itens: readonly Item[],
  cliente: Cliente | null | undefined,
  empresa: Empresa,
  conteudo: Conteudo,
  condicoes: readonly Condicao[] = [],
  fotos: readonly Foto[] = [],
  layout: Layout | undefined,
  composicao: Composicao,
  comAssinaturaDaEmpresa = true,
): string {
  const validade = calcValidade(orcamento, conteudo.validade_dias);
  const { servicos, materiais } = separarItens(itens);
  const blocos = [
    blockCapa(orcamento, empresa, validade, layout),
    blockAbertura(conteudo, orcamento, cliente),
    blockCliente('classic', cliente, orcamento, layout),
    blockDiferenciais(conteudo),
    blockItensProposta('Serviços', servicos, true),
    blockItensProposta('Materiais e Produtos', materiais, false),
    blockMetodologia(conteudo),
    blockTotaisProposta(orcamento, composicao),
    blockTermos(conteudo, validade),
    blockCondicoesProposta(orcamento, condicoes, validade),
    blockFotos('classic', fotos),
    blockAssinaturas('classic', orcamento, empresa, layout, null, comAssinaturaDaEmpresa),
  ];
  // The frame's empty foot keeps the footer's room free on every printed page.
  const folha = html`<table id="pdf-folha"><tfoot><tr><td><div class="folga"></div></td></tr></tfoot><tbody><tr><td>${blocos}</td></tr></tbody></table>`;
  const rodape = div(
    'pe',
    `Proposta Comercial Nº ${numeroDefinitivo(orcamento.numero) || '—'} · Válida até ${validade}`,
  );
  return paginaHtml(estilos(estiloDosTitulos(conteudo.estilo)), html`${folha}${rodape}`);
}
