// What the three layouts say alike.

import { diaCivilISO, paraDiaCivil } from '@/core/datas';
import { arredondar } from '@/core/numeros';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import type { StatusDoRecibo } from '@/registros/status/recibos';
import { type Html, html, juntarHtml, type Parte, paginaHtml } from '@/ui/documentos/documento';
import type { EmpresaPdf } from '@/ui/documentos/empresaPdf';
import { comMilhares, comoUnidade, fmt, formatDatePT, juntar, pontuar } from '@/ui/textos/formatos';
import type { ItemContratado } from '../consultas';
import { enderecoDe } from '../formulario/dados';
import { type Pagamento, parcelasDe, type Recibo, situacaoDe } from '../regras';

export type Entrada = [
  recibo: Recibo,
  pagamentos: readonly Pagamento[],
  cliente: ClienteEscolhido | null,
  empresa: EmpresaPdf,
  itens: readonly ItemContratado[],
];

const CORES_DO_SELO: Readonly<Record<StatusDoRecibo, string>> = {
  recebido: 'color:#15803d;background:#dcfce7',
  a_receber: 'color:#b45309;background:#fef9c3',
  em_atraso: 'color:#b91c1c;background:#fee2e2',
};

const RECEBIDO = {
  titulo: 'Recibo de Pagamento',
  rotuloDoCliente: 'Recebemos de',
  abertura: 'Declaramos que recebemos de',
  rotuloDoTotal: 'Total recebido',
  tituloDaQuitacao: 'Declaração de Quitação',
  quitacao:
    'Por ser verdade, damos plena, geral e irrevogável quitação pelo valor recebido, nada mais tendo a reclamar a qualquer título, presente ou futuro, relacionado a este recibo.',
};

const PENDENTE: typeof RECEBIDO = {
  titulo: 'Documento de Cobrança',
  rotuloDoCliente: 'Cliente',
  abertura: 'Registro de valor a receber de',
  rotuloDoTotal: 'Total a receber',
  tituloDaQuitacao: 'Pagamento pendente',
  quitacao: 'Documento pendente de pagamento. Não comprova recebimento nem concede quitação.',
};

/**
 * The first sheet begins at the paper's edge, as the coloured bands want it; the others where a printer still prints.
 * Only the printer knows how many sheets there are: the page mark in the text (`folha`) is the preview's, which is one.
 */
const ESTILO_COMUM = `
@page{margin:10mm 0 8mm;@bottom-right{content:"Página " counter(page) "/" counter(pages);padding-right:32px;font:10px Arial,sans-serif;color:#5b6672}}
@page:first{margin-top:0}
@media print{html>body{padding-bottom:0}.folha{display:none}}
*{box-sizing:border-box;margin:0;padding:0}
html{-webkit-print-color-adjust:exact;print-color-adjust:exact}
body{background:#fff;color:#17202a;font-size:12.5px;line-height:1.35;overflow-wrap:break-word}
h1{line-height:1.2}h2{break-after:avoid}
tr,.linha,.total,.fecho{break-inside:avoid}
.logo{display:block;flex:none;height:58px;max-width:110px;object-fit:contain;border-radius:8px}
.det{font-size:10.5px;line-height:1.35}
.selo{display:inline-block;margin-top:14px;padding:3px 14px;border:1px solid;border-radius:99px;font:700 11px/1.6 Arial,sans-serif}
.linha{display:flex;align-items:baseline;gap:8px}.linha>span{min-width:0}.linha>b{white-space:nowrap}
.lado{display:flex;gap:12px 36px;flex-wrap:wrap}
small{color:#5b6672;font-size:10.5px}
.assinatura{margin-top:36px;padding-top:5px;border-top:1px solid #17202a;text-align:center}
.assinatura b{display:block}`;

const dinheiro = (valor: number | null) => fmt.brl(valor ?? 0);

/** "2,5" and "1.234": beside its total, a rounded quantity would look like a wrong sum. */
function quantidadeDe(quantidade: number | null) {
  const [inteira = '', decimais] = String(arredondar(quantidade ?? 0, 4)).split('.');
  return juntar([comMilhares(inteira), decimais], ',');
}

export const linhasHtml = (partes: readonly Parte[]) => partes.map((parte) => parte && html`<div>${parte}</div>`);

export const empresaDetHtml = ({ cnpj, endereco, email, telefone }: EmpresaPdf) =>
  linhasHtml([cnpj && `CNPJ: ${cnpj}`, endereco, email, telefone]);

/** A heading over its content; nothing without content. */
export const secao = (titulo: string, conteudo: Parte) =>
  (Array.isArray(conteudo) ? conteudo.length > 0 : conteudo) && html`<section><h2>${titulo}</h2>${conteudo}</section>`;

export const assinatura = (nome: string, papel: string) =>
  html`<div class="assinatura"><b>${nome}</b><small>${papel}</small></div>`;

export const itemImpresso = (item: ItemContratado) => ({
  descricao: item.descricao || '—',
  unidade: comoUnidade(item.unidade) || 'un',
  quantidade: quantidadeDe(item.quantidade),
  unitario: dinheiro(item.preco_unit),
  total: dinheiro(item.total),
});

function pagamentoImpresso(linha: Pagamento) {
  const parcelas = parcelasDe(linha);
  const vezes = parcelas ? `${parcelas}x` : '';
  const nota = parcelas ? `${vezes} ${dinheiro(linha.valor / parcelas)}` : '';
  return { forma: linha.forma_pagamento || '—', vezes, nota, valor: dinheiro(linha.valor) };
}

function gruposDe(itens: readonly ItemContratado[]) {
  const servicos = itens.filter(({ tipo }) => !tipo || tipo === 'servico');
  const materiais = itens.filter(({ tipo }) => tipo === 'produto' || tipo === 'material');
  return [
    { titulo: 'Serviços', itens: servicos.length + materiais.length > 0 ? servicos : itens },
    { titulo: 'Materiais', itens: materiais },
  ].filter((grupo) => grupo.itens.length > 0);
}

export function fatosDe(...[recibo, pagamentos, cadastro, empresa, itens]: Entrada) {
  const recebido = !recibo.status_recibo || recibo.status_recibo === 'recebido';
  const dizeres = recebido ? RECEBIDO : PENDENTE;
  const situacao = situacaoDe(recibo.status_recibo);
  const dia = paraDiaCivil(recibo.data_emissao || recibo.criado_em);
  const emissao = fmt.date(recibo.data_emissao || recibo.criado_em);
  const servico = recibo.data_servico ? fmt.date(recibo.data_servico) : emissao;
  const total = dinheiro(recibo.valor);
  const cliente = {
    nome: recibo.cliente_nome || cadastro?.nome,
    documento: pontuar(recibo.cliente_documento || cadastro?.documento, 'cpfCnpj'),
    telefone: pontuar(recibo.cliente_telefone || cadastro?.telefone, 'phone'),
    email: recibo.cliente_email || cadastro?.email,
    endereco: recibo.cliente_endereco || (cadastro && enderecoDe(cadastro)),
  };
  const declaracao = [
    html`${dizeres.abertura} <b>${cliente.nome || 'cliente'}</b>`,
    cliente.documento && html`CPF/CNPJ <b>${cliente.documento}</b>`,
    cliente.endereco && html`com endereço em <b>${cliente.endereco}</b>`,
    html`a quantia de <b class="quantia">${total}</b>`,
    html`em <b>${servico}</b>`,
    recibo.referencia
      ? html`referente a: <b>${recibo.referencia}</b>.`
      : 'referente aos serviços abaixo discriminados.',
  ];
  // A status that is not known makes the document pending: its tag must not say "Recebido".
  const selo = situacao.key === 'recebido' ? situacaoDe('a_receber') : situacao;
  return {
    ...dizeres,
    cliente,
    total,
    emissao,
    numero: recibo.numero,
    empresa: empresa.nome,
    detalhes: html`<div class="det">${empresaDetHtml(empresa)}</div>`,
    logo: empresa.logo_url && html`<img class="logo" src="${empresa.logo_url}" alt="Logo">`,
    porExtenso: dia ? formatDatePT(diaCivilISO(dia)) : emissao,
    diaDoServico: servico === emissao ? '' : servico,
    diaDoPagamento: recibo.data_pagamento ? fmt.date(recibo.data_pagamento) : emissao,
    forma: recibo.forma_pagamento || '—',
    declaracao: juntarHtml(declaracao, ', '),
    selo: !recebido && html`<div class="selo" style="${CORES_DO_SELO[selo.key]}">${selo.selo}</div>`,
    grupos: gruposDe(itens),
    pagamentos: pagamentos.map(pagamentoImpresso),
    descricao: recibo.descricao,
    observacoes: recibo.observacoes,
    orcamento: recibo.id_orcamento,
    pagina: (estilo: string, corpo: Html) => paginaHtml(ESTILO_COMUM + estilo, corpo, `Recibo ${recibo.numero}`),
  };
}
